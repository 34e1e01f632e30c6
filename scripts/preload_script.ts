import type { RouteName } from '../src/routes/route_table'
import type { RouteWithFiles } from './route_files.ts'

// The script in index.html that preloads the first page. The build copies the source code of each function into
// index.html. So the functions must not use each other, and may only import types.

/** Says which files each page needs. index.html contains this table as JSON. */
export interface PreloadTable {
  /** The translation files by language. The sign-in page only needs the first list. All other pages need both lists. */
  translations: Record<string, { allPages: string[]; otherPages: string[] }>
  icons: string[]
  routes: RouteWithFiles[]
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
export function preloadFirstPage({ translations, icons, routes }: PreloadTable, languageStorageKey: string) {
  // Only signed-in users have a stored language.
  let storedLanguage: string | null = null
  try {
    storedLanguage = localStorage.getItem(languageStorageKey)
  } catch {
    // If the browser blocks the local storage, nobody can be signed in yet.
  }
  const isSignedIn = Boolean(storedLanguage)
  const language = (storedLanguage || navigator.language).slice(0, 2)
  const { allPages, otherPages } = translations[language] ?? translations.pt!

  const currentPath = location.hash.slice(2).split('?', 1)[0]!
  const isCurrentRoute = ({ path }: RouteWithFiles) =>
    new RegExp(`^${path.replace(/:\w+/g, '[^/]+')}/?$`).test(currentPath)
  const allowedRoutes = routes.filter(({ needsSignIn }) => needsSignIn === isSignedIn)
  // If the URL is unknown, the client opens the home page or the sign-in page.
  const defaultRoute: RouteName = isSignedIn ? 'home' : 'login'
  const route = allowedRoutes.find(isCurrentRoute) ?? allowedRoutes.find(({ name }) => name === defaultRoute)!

  const preloadFiles = (files: string[]) => {
    for (const file of new Set(files)) {
      const isStylesheet = file.endsWith('.css')
      const link = document.createElement('link')
      document.head.append(
        Object.assign(link, {
          rel: isStylesheet ? 'preload' : 'modulepreload',
          as: isStylesheet ? 'style' : 'script',
          fetchPriority: 'low',
          crossOrigin: '',
          href: `/${file}`,
        }),
      )
    }
  }
  preloadFiles(allPages)
  // The files that all pages need are more urgent. So wait until the first file has loaded before
  // preloading the other files.
  const preloadOtherFiles = () => preloadFiles([...route.files, ...(isSignedIn ? [...otherPages, ...icons] : [])])
  document.addEventListener('load', preloadOtherFiles, { capture: true, once: true })
}
