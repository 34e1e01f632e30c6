import type { Rolldown } from 'vite'

export type BuildOutput = Rolldown.OutputBundle | Rolldown.RolldownOutput['output']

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
