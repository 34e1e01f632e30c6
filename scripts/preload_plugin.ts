import { createHash } from 'node:crypto'
import type { Plugin, Rolldown } from 'vite'
import { locales } from '../src/texts/locales.ts'
import { getBuiltFiles } from './built_files.ts'
import { forgetFailedPreloads, preloadFirstPage, type PreloadTable, type RouteRow } from './preload_script.ts'
import { getRoutesWithFiles } from './route_files.ts'

/** Lists the files that each page needs, except `loadedFiles`, which index.html loads for all pages. */
async function createPreloadTable(bundle: Rolldown.OutputBundle, loadedFiles: string[]): Promise<PreloadTable> {
  const files: string[] = []
  /** Adds the files to the table and returns their indexes. */
  const toIndexes = (names: string[]) =>
    names
      .filter((name) => !loadedFiles.includes(name))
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
  /** The default route comes first. If the URL is unknown, the client opens this route. */
  const createRouteRows = (needsSignIn: boolean, defaultRoute: string) =>
    routes
      .filter((route) => route.needsSignIn === needsSignIn)
      .sort((a, b) => Number(b.name === defaultRoute) - Number(a.name === defaultRoute))
      .map(({ path, files }): RouteRow => [path, ...toIndexes(files)])
  const visitorRoutes = createRouteRows(false, 'login')
  const userRoutes = createRouteRows(true, 'home')
  return { files, translations, icons, visitorRoutes, userRoutes }
}

/**
 * Vite plugin that makes the first page load faster: a script in index.html preloads the files of the page that the user
 * opens.
 *
 * `languageStorageKey` is the key of the user's language in the local storage.
 */
export const createPreloadPlugin = (languageStorageKey: string, apiUrl: string): Plugin => ({
  name: 'preload-first-page',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    async handler(_, { bundle = {} }) {
      const startFiles = getBuiltFiles(bundle, 'src/main.ts')
      const signInFiles = getBuiltFiles(bundle, 'src/screens/open/Login.vue').filter(
        (file) => !startFiles.includes(file),
      )
      const preloadTable = await createPreloadTable(bundle, [...startFiles, ...signInFiles])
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
