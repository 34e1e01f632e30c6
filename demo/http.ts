import type { Context, MiddlewareHandler } from 'hono'
import { HTTPException } from 'hono/http-exception'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { setTimeout as pause } from 'node:timers/promises'
import type { Learner } from './data/learners'
import type { Academy } from './state'

// What every area needs: who asks, what was sent, and the forms of the answers.

/** A body's fields, whichever way it was written. A field that came several times is a list. */
export type Fields = Record<string, unknown>

/** Who a request comes from: a learner, the client itself before anybody has signed in, or unknown. */
export type Credentials = 'learner' | 'client' | 'none'

declare module 'hono' {
  interface ContextVariableMap {
    learner: Learner | undefined
    credentials: Credentials
    fields: Fields
  }
}

const clientCredentials = `Basic ${btoa('demo-academy-client:demo-academy-secret')}`

/** Ends the request with an error that the client can read. */
export const refuse = (status: ContentfulStatusCode, body: Fields = {}) =>
  new HTTPException(status, { res: Response.json(body, { status }) })

/** The learner who asks; anybody else gets 401. */
export function signedIn(context: Context): Learner {
  const learner = context.get('learner')
  if (!learner) throw refuse(401, { detail: 'Sign in first.' })
  return learner
}

/** Lets learners and the client itself pass. */
export function knownClient(context: Context) {
  if (context.get('credentials') === 'none') throw refuse(401, { detail: 'Unknown client.' })
}

/** The body: `const { username = '' } = fields(context)`. Forms hold texts; for JSON, name the type. */
export const fields = <T = Record<string, string>>(context: Context) => context.get('fields') as Partial<T>

/** A form field that may be missing, or come once or several times. */
export const listOf = <T>(value: T | T[] | undefined): T[] => (value === undefined ? [] : Array.isArray(value) ? value : [value])

/** The record with the id that stands in the path; 404 without one. */
export function find<T extends { id: number | string }>(context: Context, records: T[], parameter = 'id'): T {
  const record = records.find(({ id }) => String(id) === context.req.param(parameter))
  if (!record) throw refuse(404, { detail: 'Not found.' })
  return record
}

/** One page of a list, as the query's `page` and `page_size` ask for. */
export function page<T>(context: Context, list: T[], defaultSize = 10) {
  const number = Number(context.req.query('page') ?? 1)
  const size = Number(context.req.query('page_size')) || defaultSize
  const pages = Math.max(1, Math.ceil(list.length / size))
  if (!(number >= 1 && number <= pages)) throw refuse(404, { detail: 'Invalid page.' })
  const address = (other: number) => {
    if (other < 1 || other > pages) return null
    const url = new URL(context.req.url)
    url.searchParams.set('page', String(other))
    return url.href
  }
  return { count: list.length, next: address(number + 1), previous: address(number - 1), results: list.slice((number - 1) * size, number * size) }
}

async function readFields({ req }: Context): Promise<Fields> {
  const type = req.header('content-type') ?? ''
  if (type.includes('form')) return req.parseBody({ all: true })
  if (!type.includes('json')) return {}
  const text = await req.text()
  return text ? JSON.parse(text) : {}
}

/** Runs before every area: reads body and credentials, keeps a record, and plays the slow or broken server where told to. */
export const receive = (academy: Academy): MiddlewareHandler => async (context, next) => {
  const { req } = context
  const authorization = req.header('authorization')
  const learner = academy.learnerOf(authorization?.replace('Bearer ', '') ?? '')
  const credentials = learner ? 'learner' : authorization === clientCredentials ? 'client' : 'none'
  const body = await readFields(context)
  context.set('learner', learner)
  context.set('credentials', credentials)
  context.set('fields', body)
  academy.received.push({ method: req.method, path: req.path, query: req.query(), body, authorization: credentials })

  await pause(academy.delayOf(req.path))
  const failure = academy.takeFailure(req.path)
  if (failure) throw refuse(failure as ContentfulStatusCode, { detail: 'Told to fail.' })
  if (authorization && credentials === 'none') throw refuse(401, { detail: 'Unknown or expired credentials.' })
  await next()
}
