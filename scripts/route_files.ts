import { type Rolldown, runnerImport } from 'vite'
import type { Group } from '../src/routes/table'

export interface RouteFiles {
  name: string
  path: string
  /** Behind the sign-in. */
  isInside: boolean
  /** Scripts and styles that the page can't start without. */
  files: string[]
}

// The route table alone, without the store that its guards need.
const guards = 'export const closedPagesGuard = null, openPagesGuard = null, portfolioPagesGuard = null, allPagesGuard = null'
const readGroups = async () => (await runnerImport<{ groups: Group[] }>('/src/routes/table.ts', {
  configFile: false,
  plugins: [{ name: 'no-guards', enforce: 'pre', load: (id) => (id.endsWith('/guards.ts') ? guards : undefined) }],
})).module.groups

function moduleOf(view: () => unknown) {
  const [, path] = String(view).match(/["']@\/(.+?)["']/) ?? []
  if (!path) throw new Error(`src/routes/table.ts: an import has to begin with "@/": ${view}`)
  return path
}

/** Finds the files of a built module, with those of all that it imports. */
export function fileFinder(bundle: Rolldown.OutputBundle | Rolldown.RolldownOutput['output']) {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')

  function collect({ fileName, imports, viteMetadata }: Rolldown.OutputChunk, found: Set<string>) {
    if (found.has(fileName)) return
    for (const file of [fileName, ...viteMetadata?.importedCss ?? []]) found.add(file)
    for (const name of imports) collect(chunks.find((chunk) => chunk.fileName === name)!, found)
  }

  /** Modules are named by the end of their path. */
  return (...modules: string[]) => {
    const found = new Set<string>()
    for (const name of modules) {
      const chunk = chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith(name)))
      if (!chunk) throw new Error(`Nothing that was built holds ${name}. If it has another name now, scripts/ should know.`)
      collect(chunk, found)
    }
    return [...found]
  }
}

/** What each route of the table loads. */
export async function readRouteFiles(filesOf: ReturnType<typeof fileFinder>): Promise<RouteFiles[]> {
  return (await readGroups()).flatMap(({ layout, guard, rows }) => rows.map(({ name, path, screen }) => (
    { name, path, isInside: guard === undefined, files: filesOf(moduleOf(layout), moduleOf(screen)) }
  )))
}
