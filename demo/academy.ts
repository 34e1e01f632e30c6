import { createAdaptorServer } from '@hono/node-server'
import { Hono } from 'hono'
import { HTTPException } from 'hono/http-exception'
import type { AddressInfo } from 'node:net'
import { academyPage } from './areas/academy_page'
import { activities } from './areas/activities'
import { assessments } from './areas/assessments'
import { banners } from './areas/banners'
import { courseExtras } from './areas/course_extras'
import { courses } from './areas/courses'
import { files as storedFiles } from './areas/files'
import { forum } from './areas/forum'
import { frame } from './areas/frame'
import { games } from './areas/games'
import { outsidePages } from './areas/outside_pages'
import { recovery } from './areas/recovery'
import { sharedData } from './areas/shared_data'
import { signIn } from './areas/sign_in'
import { trails } from './areas/trails'
import { receive } from './http'
import { type Academy, createState } from './state'
import { media, files } from './static'

/** One function a file: it is given the academy and returns its addresses. */
const areas: ((academy: Academy) => Hono)[] = [
  signIn,
  recovery,
  sharedData,
  frame,
  banners,
  trails,
  courses,
  activities,
  assessments,
  games,
  storedFiles,
  courseExtras,
  forum,
  outsidePages,
]

interface Options {
  /** How long an access token lives. */
  tokenSeconds?: number
  /** Folder of the built client; none when somebody else serves it. */
  client?: string
}

/** A fresh academy, with its state in memory. */
export function createAcademy({ tokenSeconds = 600, client }: Options = {}) {
  const academy = createState(tokenSeconds)
  const app = new Hono()
  app.use('/media/*', media)
  for (const routes of [...academy.ownRoutes, academyPage(academy)]) app.route('/', routes)
  if (client) app.use(files(client))
  app.use(receive(academy))
  for (const area of areas) app.route('/', area(academy))
  app.notFound((context) => context.json({ detail: 'Not found.' }, 404))
  app.onError((error, context) => {
    if (error instanceof HTTPException) return error.getResponse()
    console.error(error)
    return context.json({ detail: String(error) }, 500)
  })
  return Object.assign(academy, { app })
}

/** Opens it at a port of this machine; 0 means any free one. */
export async function openAcademy({ port = 0, ...options }: Options & { port?: number } = {}) {
  const academy = createAcademy(options)
  const server = createAdaptorServer({ fetch: academy.app.fetch })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, 'localhost', resolve))
  return Object.assign(academy, {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    close: () => new Promise((resolve) => {
      server.close(resolve)
      if ('closeAllConnections' in server) server.closeAllConnections()
    }),
  })
}
