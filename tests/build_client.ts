import { rm } from 'node:fs/promises'
import { build } from 'vite'

/** Journeys run against the client as it stands now, in a folder of their own: several runs don't disturb each other. */
export default async function buildClient() {
  const outDir = `.cache/client_${process.pid}`
  process.env.CLIENT = outDir
  await build({ mode: 'academy', logLevel: 'warn', build: { outDir } })
  return () => rm(outDir, { recursive: true })
}
