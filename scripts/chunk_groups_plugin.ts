import type { Plugin } from 'vite'

const includesAny = (moduleId: string, paths: string[]) => paths.some((path) => moduleId.includes(path))

/**
 * Combines hundreds of small chunks into a few large chunks. A chunk contains the files that match
 * `test`, and their imports. With `minShareCount: 2`, a chunk only contains files that at least two
 * pages use.
 */
const chunkGroups = [
  { name: 'start', tags: ['$initial' as const], priority: 2 },
  {
    name: 'sign_in',
    test: (id: string) =>
      includesAny(id, [
        'src/layouts/open/LayoutOpen.vue',
        'src/screens/open/Login.vue',
        'src/shared/password/password_rule',
      ]),
    priority: 1,
  },
  { name: 'signed_in_layout', test: (id: string) => id.includes('src/layouts/closed/LayoutClosed.vue'), priority: 1 },
  {
    name: 'content',
    test: (id: string) =>
      !id.includes('src/content/catalogue') &&
      includesAny(id, [
        'src/content/',
        // The home page needs these small files. If they were in another chunk, the home page would
        // have to load that whole chunk.
        'src/api/library.',
        'src/api/news.',
        'src/api/surveys.',
        'src/core/helpers/strip_html',
        'src/components/page/QPage.',
      ]),
    minShareCount: 2,
  },
  {
    name: 'catalogue',
    test: (id: string) => includesAny(id, ['src/content/catalogue/', 'src/shared/files/']),
    minShareCount: 2,
  },
  { name: 'deferred_parts', test: (id: string) => id.includes('src/layouts/closed/DeferredParts.vue') },
]

/** Vite plugin that combines the source files into a few large chunks, see `chunkGroups`. */
export const createChunkGroupsPlugin = (): Plugin => ({
  name: 'chunk-groups',
  apply: 'build',
  config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups: chunkGroups } } } } }),
  generateBundle(_, bundle) {
    // If a folder was renamed, a chunk may be empty. Stop the build, because pages would load more slowly.
    const builtChunks = Object.values(bundle).map((file) => file.type === 'chunk' && file.name)
    const missingChunks = chunkGroups
      .map(({ name }) => name)
      .filter((name) => name !== 'start' && !builtChunks.includes(name))
    if (missingChunks.length)
      throw new Error(
        `These chunks are empty: ${missingChunks.join(', ')}. If you have renamed or moved files, change their paths in \`chunkGroups\` (scripts/chunk_groups_plugin.ts).`,
      )
  },
})
