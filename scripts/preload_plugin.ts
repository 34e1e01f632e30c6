import { createHash } from 'node:crypto'
import type { Plugin, Rolldown } from 'vite'
import { locales } from '../src/texts/locales.ts'
import { getBuiltFiles } from './built_files.ts'
import { forgetFailedPreloads, preloadFirstPage, type PreloadTable } from './preload_script.ts'
import { getRoutesWithFiles } from './route_files.ts'

/** Lists the files that each page needs, except `loadedFiles`, which index.html loads for all pages. */
async function createPreloadTable(bundle: Rolldown.OutputBundle, loadedFiles: string[]): Promise<PreloadTable> {
  const removeLoadedFiles = (files: string[]) => files.filter((file) => !loadedFiles.includes(file))

  const translations: PreloadTable['translations'] = {}
  for (const [locale, { loadQuasarTexts }] of Object.entries(locales)) {
    const { default: quasarTexts } = await loadQuasarTexts()
    // Quasar names most of its files after this code: "es.js", "pt-BR.js".
    const quasarFile = `quasar/lang/${quasarTexts.isoName}.js`
    translations[locale.slice(0, 2)] = {
      allPages: removeLoadedFiles(getBuiltFiles(bundle, `src/texts/${locale}/first.ts`, quasarFile)),
      otherPages: removeLoadedFiles(getBuiltFiles(bundle, `src/texts/${locale}/rest.ts`)),
    }
  }
  const routes = await getRoutesWithFiles(bundle)
  return {
    translations,
    icons: removeLoadedFiles(getBuiltFiles(bundle, 'virtual:icons/screens')),
    routes: routes.map((route) => ({ ...route, files: removeLoadedFiles(route.files) })),
  }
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
