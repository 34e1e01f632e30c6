import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'
import { locales } from '../src/texts/locales.ts'
import { getBuiltFiles, getRoutesWithFiles } from './route_files.ts'

/** The path of a route, and the files that the page needs. Each number is an index of `PreloadTable.files`. */
type RouteRow = [path: string, ...files: number[]]

/** Says which files each page needs. index.html contains this table as JSON. */
interface PreloadTable {
  files: string[]
  /** The translation files by language. The sign-in page only needs the first list. All other pages need both lists. */
  translations: Record<string, [allPages: number[], otherPages: number[]]>
  icons: number[]
  /** If the URL is unknown, the client opens the first route in the list. */
  visitorRoutes: RouteRow[]
  userRoutes: RouteRow[]
}

// The build copies the source code of the next two functions into index.html. So they must not use imports or other
// functions.

/**
 * Works around a bug of Safari. If a preloaded file can't be loaded, for example because the connection was lost, Safari
 * never requests the file again, even after a reload of the page. `fetch` makes Safari forget the failure, also if the
 * connection is still lost.
 */
function forgetFailedPreloads() {
  const fetchFailedFile = ({ target }: Event) => {
    if (target instanceof HTMLLinkElement) fetch(target.href).catch(() => {})
  }
  document.addEventListener('error', fetchFailedFile, true)
}

/**
 * Preloads all files of the page that the user opens. Without this function, the browser would find
 * and load the files one after another.
 */
function preloadFirstPage(
  { files, translations, icons, visitorRoutes, userRoutes }: PreloadTable,
  languageStorageKey: string,
) {
  // Only signed-in users have a stored language.
  let storedLanguage: string | null = null
  try {
    storedLanguage = localStorage.getItem(languageStorageKey)
  } catch {
    // If the browser blocks the local storage, nobody can be signed in yet.
  }
  const language = (storedLanguage || navigator.language).slice(0, 2)
  const [translationsOfAllPages, translationsOfOtherPages] = translations[language] ?? translations.pt!

  const currentPath = location.hash.slice(2).split('?', 1)[0]!
  const isCurrentRoute = ([path]: RouteRow) => new RegExp(`^${path.replace(/:\w+/g, '[^/]+')}/?$`).test(currentPath)
  const routes = storedLanguage ? userRoutes : visitorRoutes
  const [, ...pageFiles] = routes.find(isCurrentRoute) ?? routes[0]!

  const preloadFiles = (indexes: number[]) => {
    for (const index of new Set(indexes)) {
      const href = files[index]!
      const isStylesheet = href.endsWith('.css')
      const link = document.createElement('link')
      document.head.append(
        Object.assign(link, {
          rel: isStylesheet ? 'preload' : 'modulepreload',
          as: isStylesheet ? 'style' : 'script',
          fetchPriority: 'low',
          crossOrigin: '',
          href,
        }),
      )
    }
  }
  preloadFiles(translationsOfAllPages)
  // The files that all pages need are more urgent. So wait until the first file has loaded before
  // preloading the other files.
  const preloadOtherFiles = () =>
    preloadFiles([...pageFiles, ...(storedLanguage ? [...translationsOfOtherPages, ...icons] : [])])
  document.addEventListener('load', preloadOtherFiles, { capture: true, once: true })
}

const includesAny = (moduleId: string, paths: string[]) => paths.some((path) => moduleId.includes(path))

/**
 * Combines hundreds of small chunks into a few large chunks. A chunk contains the files that match
 * `test`, and their imports. With `minShareCount: 2`, a chunk only contains files that at least two
 * pages use.
 */
const chunkGroups = [
  { name: 'start', tags: ['$initial' as const], priority: 2 },
  {
    name: 'sign_in',
    test: (id: string) =>
      includesAny(id, [
        'src/layouts/open/LayoutOpen.vue',
        'src/screens/open/Login.vue',
        'src/shared/password/password_rule',
      ]),
    priority: 1,
  },
  { name: 'signed_in_layout', test: (id: string) => id.includes('src/layouts/closed/LayoutClosed.vue'), priority: 1 },
  {
    name: 'content',
    test: (id: string) =>
      !id.includes('src/content/catalogue') &&
      includesAny(id, [
        'src/content/',
        // The home page needs these small files. If they were in another chunk, the home page would
        // have to load that whole chunk.
        'src/api/library.',
        'src/api/news.',
        'src/api/surveys.',
        'src/core/helpers/strip_html',
        'src/components/page/QPage.',
      ]),
    minShareCount: 2,
  },
  {
    name: 'catalogue',
    test: (id: string) => includesAny(id, ['src/content/catalogue/', 'src/shared/files/']),
    minShareCount: 2,
  },
  { name: 'deferred_parts', test: (id: string) => id.includes('src/layouts/closed/DeferredParts.vue') },
]

/**
 * Makes Chrome compile all functions of a file while the file is loading, in another thread. By default, Chrome compiles
 * each function when it is first called, and the page can't respond to clicks in that time. The comment only works in the
 * first line of a file.
 */
const compileHint = '//# allFunctionsCalledOnLoad\n'

/** Large libraries, such as Firebase and hls.js, contain many functions that are never called. */
const isLargeLibrary = ({ code }: { code: string }) => code.length > 400_000

/**
 * Vite plugin that makes the first page load faster. The plugin combines the source files into a few large chunks.
 * A script in index.html preloads the chunks of the page that the user opens.
 *
 * `languageStorageKey` is the key of the user's language in the local storage.
 */
export const createPreloadPlugin = (languageStorageKey: string, apiUrl: string): Plugin => ({
  name: 'preload-first-page',
  apply: 'build',
  config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups: chunkGroups } } } } }),
  generateBundle: {
    // Run this after Vite, because Vite also adds a first line.
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'chunk' || isLargeLibrary(file)) continue
        file.code = compileHint + file.code
        // In a source map, each ";" starts a new line.
        const sourceMap = bundle[`${file.fileName}.map`]
        if (sourceMap?.type === 'asset')
          sourceMap.source = String(sourceMap.source).replace('"mappings":"', '"mappings":";')
      }
    },
  },
  transformIndexHtml: {
    order: 'post',
    async handler(_, { bundle = {} }) {
      // If a folder was renamed, a chunk may be empty. Stop the build, because pages would load more slowly.
      const builtChunks = Object.values(bundle).map((file) => file.type === 'chunk' && file.name)
      const missingChunks = chunkGroups
        .map(({ name }) => name)
        .filter((name) => name !== 'start' && !builtChunks.includes(name))
      if (missingChunks.length)
        throw new Error(
          `These chunks are empty: ${missingChunks.join(', ')}. If you have renamed or moved files, change their paths in \`chunkGroups\` (scripts/preload_plugin.ts).`,
        )

      const startFiles = getBuiltFiles(bundle, 'src/main.ts')
      const signInFiles = getBuiltFiles(bundle, 'src/screens/open/Login.vue').filter(
        (file) => !startFiles.includes(file),
      )

      const files: string[] = []
      /** Adds files to `files` and returns their indexes. Skips files that index.html already loads. */
      const toIndexes = (names: string[]) =>
        names
          .filter((name) => ![...startFiles, ...signInFiles].includes(name))
          .map((name) => {
            if (!files.includes(`/${name}`)) files.push(`/${name}`)
            return files.indexOf(`/${name}`)
          })

      const translations: PreloadTable['translations'] = {}
      for (const [locale, { loadQuasarTexts }] of Object.entries(locales)) {
        const quasarTexts = String(loadQuasarTexts).match(/quasar\/lang\/.+?\.js/g) ?? []
        translations[locale.slice(0, 2)] = [
          toIndexes(getBuiltFiles(bundle, `src/texts/${locale}/first.ts`, ...quasarTexts)),
          toIndexes(getBuiltFiles(bundle, `src/texts/${locale}/rest.ts`)),
        ]
      }
      const icons = toIndexes(getBuiltFiles(bundle, 'virtual:icons/screens'))

      const routes = await getRoutesWithFiles(bundle)
      const toRouteRows = (rows: typeof routes, defaultRoute: string) =>
        [...rows.filter(({ name }) => name === defaultRoute), ...rows.filter(({ name }) => name !== defaultRoute)].map(
          ({ path, files }): RouteRow => [path, ...toIndexes(files)],
        )
      const visitorRoutes = toRouteRows(
        routes.filter(({ needsSignIn }) => !needsSignIn),
        'login',
      )
      const userRoutes = toRouteRows(
        routes.filter(({ needsSignIn }) => needsSignIn),
        'home',
      )

      const preloadTable: PreloadTable = { files, translations, icons, visitorRoutes, userRoutes }
      const script = [
        `(${forgetFailedPreloads})()`,
        `(${preloadFirstPage})(${JSON.stringify(preloadTable)}, ${JSON.stringify(languageStorageKey)})`,
      ].join(';')
      this.info(`For the content security policy: 'sha256-${createHash('sha256').update(script).digest('base64')}'`)
      return [
        // If the API is on another server, connect to it while the scripts load. That saves two or
        // three round trips later.
        ...(apiUrl
          ? [
              {
                tag: 'link',
                attrs: { rel: 'preconnect', crossorigin: true, href: apiUrl },
                injectTo: 'head-prepend' as const,
              },
            ]
          : []),
        // All pages need these files. Links load the files even if a content security policy blocks the script below.
        ...signInFiles.map((file) => ({
          tag: 'link',
          attrs: { rel: file.endsWith('.css') ? 'stylesheet' : 'modulepreload', crossorigin: true, href: `/${file}` },
          injectTo: 'head' as const,
        })),
        { tag: 'script', children: script, injectTo: 'head-prepend' },
      ]
    },
  },
})
