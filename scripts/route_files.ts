import { type Rolldown, runnerImport } from 'vite'
import type { RouteGroup } from '../src/routes/route_group'

type BuildOutput = Rolldown.OutputBundle | Rolldown.RolldownOutput['output']

/** Returns the built scripts and stylesheets that contain a source file, such as "src/main.ts", and all its imports. */
export function getBuiltFiles(output: BuildOutput, ...sourceFiles: string[]) {
  const chunks = Object.values(output).filter((file) => file.type === 'chunk')
  const builtFiles = new Set<string>()

  function addChunk({ fileName, imports, viteMetadata }: Rolldown.OutputChunk) {
    if (builtFiles.has(fileName)) return
    for (const file of [fileName, ...(viteMetadata?.importedCss ?? [])]) builtFiles.add(file)
    for (const importedFile of imports) addChunk(chunks.find((chunk) => chunk.fileName === importedFile)!)
  }

  for (const sourceFile of sourceFiles) {
    const chunk = chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith(sourceFile)))
    if (!chunk)
      throw new Error(
        `The build doesn't contain "${sourceFile}". If this file was renamed or moved, change its path in scripts/ too.`,
      )
    addChunk(chunk)
  }
  return [...builtFiles]
}

interface RouteWithFiles {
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
