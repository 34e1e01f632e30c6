import { dirname, relative, resolve, sep } from 'node:path'

/**
 * The folders in `src`. Files may only import from their own folder and from the rows below.
 * Exception: `core` and `texts` may import from each other.
 */
const folderRows = [
  ['screens', 'layouts', 'activity_runtime'],
  ['content'],
  ['shared'],
  ['session'],
  ['api'],
  ['core', 'texts'],
]
const sourceFolder = resolve('src')
const getRow = (folder) => folderRows.findIndex((folders) => folders.includes(folder))

/** Returns an error message if `file` must not import `importedFile`. Both are absolute paths. */
function getImportError(file, importedFile) {
  const [folder, area] = relative(sourceFolder, file).split(sep)
  const [importedFolder, importedArea] = relative(sourceFolder, importedFile).split(sep)
  const isOutsideSource = folder === '..'
  if (isOutsideSource && importedFolder !== '..') return 'The demo server may only import types from src/.'

  const [row, importedRow] = [getRow(folder), getRow(importedFolder)]
  if (row < 0 || importedRow < 0) return undefined
  const isOtherPageFolder = row === 0 && importedRow === 0 && folder !== importedFolder
  if (importedRow < row || isOtherPageFolder)
    return `Files in src/${folder} may only import types from src/${importedFolder}.`
  if (folder === 'screens' && importedFolder === 'screens' && area !== importedArea) {
    return `Files in src/screens/${area} may only import types from src/screens/${importedArea}. Move shared code to src/content or src/shared.`
  }
  return undefined
}

/** ESLint rule for imports between folders. For example, `core` may only import types from `screens`. */
export const allowedImportsRule = {
  create(context) {
    function checkImport(node) {
      const path = node.source?.value
      const isOwnFile = typeof path === 'string' && /^(@\/|\.)/.test(path)
      const isTypeImport = node.importKind === 'type' || node.exportKind === 'type'
      if (!isOwnFile || isTypeImport) return
      const importedFile = path.startsWith('@/')
        ? resolve(sourceFolder, path.slice(2))
        : resolve(dirname(context.filename), path)
      const message = getImportError(context.filename, importedFile)
      if (message) context.report({ node, message })
    }
    return {
      ImportDeclaration: checkImport,
      ExportNamedDeclaration: checkImport,
      ExportAllDeclaration: checkImport,
      ImportExpression: checkImport,
    }
  },
}
