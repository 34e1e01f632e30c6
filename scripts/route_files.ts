import { runnerImport } from 'vite'
import type { RouteGroup } from '../src/routes/route_group'
import { type BuildOutput, getBuiltFiles } from './built_files.ts'

export interface RouteWithFiles {
  name: string
  path: string
  needsSignIn: boolean
  /** The scripts and stylesheets of the page. */
  files: string[]
}

/** Returns all routes of the client, with the built files of each page. */
export async function getRoutesWithFiles(output: BuildOutput): Promise<RouteWithFiles[]> {
  return (await importRouteGroups()).flatMap(({ layout, guard, routes }) =>
    routes.map(({ name, path, screen }) => ({
      name,
      path,
      needsSignIn: guard === undefined,
      files: getBuiltFiles(output, getImportedFile(layout), getImportedFile(screen)),
    })),
  )
}

/** Imports the route table. Replaces the route guards, because they would import the store and most of the client. */
async function importRouteGroups() {
  const emptyGuards =
    'export const allowEveryone = null, guardPublicCatalogue = null, allowVisitorsOnly = null, requireSignIn = null'
  const { module } = await runnerImport<{ routeGroups: RouteGroup[] }>('/src/routes/route_table.ts', {
    configFile: false,
    plugins: [
      { name: 'empty-guards', enforce: 'pre', load: (id) => (id.endsWith('/guards.ts') ? emptyGuards : undefined) },
    ],
  })
  return module.routeGroups
}

/** Returns the path of the file that a function such as `() => import('@/screens/home/Home.vue')` imports. */
function getImportedFile(importComponent: () => unknown) {
  const [, path] = String(importComponent).match(/["']@\/(.+?)["']/) ?? []
  if (!path)
    throw new Error(
      `src/routes: the path of each import must start with "@/", but this one doesn't: ${importComponent}`,
    )
  return `src/${path}`
}
