// The script in index.html that preloads the first page. The build copies the source code of each function into
// index.html. So the functions must not use imports or each other.

/** The path of a route, and the files that the page needs. Each number is an index of `PreloadTable.files`. */
export type RouteRow = [path: string, ...files: number[]]

/** Says which files each page needs. index.html contains this table as JSON. */
export interface PreloadTable {
  files: string[]
  /** The translation files by language. The sign-in page only needs the first list. All other pages need both lists. */
  translations: Record<string, [allPages: number[], otherPages: number[]]>
  icons: number[]
  /** If the URL is unknown, the client opens the first route in the list. */
  visitorRoutes: RouteRow[]
  userRoutes: RouteRow[]
}

/**
 * Works around a bug of Safari. If a preloaded file can't be loaded, for example because the connection was lost, Safari
 * never requests the file again, even after a reload of the page. `fetch` makes Safari forget the failure, also if the
 * connection is still lost.
 */
export function forgetFailedPreloads() {
  const fetchFailedFile = ({ target }: Event) => {
    if (target instanceof HTMLLinkElement) fetch(target.href).catch(() => {})
  }
  document.addEventListener('error', fetchFailedFile, true)
}

/**
 * Preloads all files of the page that the user opens. Without this function, the browser would find
 * and load the files one after another.
 */
export function preloadFirstPage(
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
