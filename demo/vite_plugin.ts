import { getRequestListener } from '@hono/node-server'
import type { Plugin } from 'vite'

/** Everything that isn't the client's own: its addresses end with a slash, pictures excepted. */
const isAcademys = (address: string) => /^\/media\/|^\/[^?]+\/(\?|$)/.test(address)

/** Puts the demo academy into the development server. A change of its files starts it afresh. */
export const demoAcademy = (): Plugin => ({
  name: 'demo-academy',
  apply: 'serve',
  configureServer(server) {
    let running: { createAcademy: unknown; listener: ReturnType<typeof getRequestListener> } | undefined

    async function currentListener() {
      const { createAcademy } = (await server.ssrLoadModule('/demo/academy.ts')) as typeof import('./academy')
      if (running?.createAcademy !== createAcademy) running = { createAcademy, listener: getRequestListener(createAcademy().app.fetch) }
      return running.listener
    }

    const { printUrls } = server
    server.printUrls = () => {
      printUrls()
      server.config.logger.info(`  ➜  Learners: ${server.resolvedUrls?.local[0]}academy/`)
    }

    server.middlewares.use((request, response, next) => {
      if (!isAcademys(request.url ?? '')) return next()
      currentListener().then((listener) => listener(request, response)).catch(next)
    })
  },
})
