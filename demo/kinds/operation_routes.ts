import { type Context, Hono } from 'hono'
import type { DemoUser } from '../data/users'
import { findRequestedRecord, getSignedInUser } from '../http'
import type { DemoState } from '../state'
import type { ContentRepository, ContentRecord, ApiOperation } from './content_repository'

/** A request for a course, event or other content item. */
export interface ContentOperationRequest {
  context: Context
  repository: ContentRepository
  user: DemoUser
  /** The requested item. Its id is in the URL. */
  readonly record: ContentRecord
}

/** Handles a request and returns the body of the response. */
type OperationHandler = (request: ContentOperationRequest) => unknown

type Method = 'GET' | 'POST'
/** For example `GET test`, or `POST test submit/` if the URL of the operation is followed by "submit/". */
type OperationRoute = `${Method} ${ApiOperation}` | `${Method} ${ApiOperation} ${string}/`

/** Operations that can complete a course or event. Users get points when they complete it. */
const completingOperations: ApiOperation[] = ['progress', 'game', 'test', 'evaluation']
const isCompleted = ({ repository, record }: ContentOperationRequest) =>
  repository.getProgress(record).result === 'approved'

/** Creates API routes for all content kinds. For example, courses and podcasts share the handler `POST like`. */
export function createContentOperationRoutes(
  state: DemoState,
  handlers: Partial<Record<OperationRoute, OperationHandler>>,
): Hono {
  const app = new Hono()

  function addRoute(
    method: Method,
    url: string,
    operation: ApiOperation,
    repository: ContentRepository,
    handler: OperationHandler,
  ) {
    // Only match numeric ids. Otherwise `presential/:id/` would also match `presential/list_presentials_subscribed/`.
    app.on(method, url.replace(/:\w+/g, '$&{[0-9]+}'), (context) => {
      const user = getSignedInUser(context)
      const request = {
        context,
        repository,
        user,
        get record() {
          return findRequestedRecord(context, repository.getRecords(user.record.id))
        },
      }
      const canCompleteItem = completingOperations.includes(operation) && !isCompleted(request)
      const response = handler(request) ?? {}
      if (canCompleteItem && isCompleted(request)) user.score = (user.score ?? 0) + (request.record.score ?? 0)
      return context.json(response)
    })
  }

  for (const [route, handler] of Object.entries(handlers) as [OperationRoute, OperationHandler][]) {
    const [method, operation, subpath = ''] = route.split(' ') as [Method, ApiOperation, string?]
    for (const repository of Object.values<ContentRepository>(state.contentRepositories)) {
      for (const url of [repository.options.urls[operation] ?? []].flat())
        addRoute(method, url + subpath, operation, repository, handler)
    }
  }
  return app
}
