import { rm } from 'node:fs/promises'
import { build } from 'vite'

/**
 * Builds the current source code for the browser tests. Each run has its own output folder, so that
 * parallel runs don't conflict.
 */
export default async function buildClient() {
  const outDir = `.cache/client_${process.pid}`
  process.env.CLIENT = outDir
  await build({ mode: 'academy', logLevel: 'warn', build: { outDir } })
  return () => rm(outDir, { recursive: true })
}
