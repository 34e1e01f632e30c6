import type { Plugin } from 'vite'

/**
 * Makes Chrome compile all functions of a file while the file is loading, in another thread. By default, Chrome compiles
 * each function when it is first called, and the page can't respond to clicks in that time. The comment only works in the
 * first line of a file.
 */
const compileHint = '//# allFunctionsCalledOnLoad\n'

/** Large libraries, such as Firebase and hls.js, contain many functions that are never called. */
const isLargeLibrary = ({ code }: { code: string }) => code.length > 400_000

/** Vite plugin that adds the compile hint to all scripts except large libraries. */
export const createCompileHintPlugin = (): Plugin => ({
  name: 'compile-hint',
  apply: 'build',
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
})
