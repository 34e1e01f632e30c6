/*
 * Serves news articles with their comments, and the options for filtering them. Article routes
 * exist under two URLs, alone and inside a learning trail, and both end in the same lookup among
 * the signed-in user's articles. Opening an article changes the state, because it records the
 * reading date. Comments are stored per article in a store that the routes share.
 */
import { type Context, Hono } from 'hono'
import type { FormOption } from '@/api/records'
import { createHttpError, findRequestedRecord, getRequestBody, getSignedInUser, paginate } from '../http'
import type { DemoState } from '../state'

/** Returns two URLs: for an article, and for an article inside a learning trail. */
const createUrls = (path = '') =>
  ['/zandrel_news/news', '/zandrel_trails/trail/:id_trail/news'].map((listUrl) => `${listUrl}/:id{[0-9]+}/${path}`)

/** Routes that only exist for news: filter options, articles and comments. Users complete an article by opening it. */
export function createNewsRoutes(state: DemoState): Hono {
  const { comments } = state.news
  const findRequestedArticle = (context: Context) =>
    findRequestedRecord(context, state.news.getRecords(getSignedInUser(context).record.id))

  return new Hono()
    .get('/zandrel_news/news/news_areas_tags_filters/', (context) => {
      // The result isn't needed. The call makes the request depend on a signed-in user.
      getSignedInUser(context)
      const { country_areas, tags } = state.formOptionLists
      const toFilterOptions = (list: FormOption[]) => list.map(({ id, label }) => ({ id, name: label }))
      return context.json({ areas: toFilterOptions(country_areas), tags: toFilterOptions(tags) })
    })
    .on('GET', createUrls(), (context) => {
      const article = findRequestedArticle(context)
      // Must come before the response is built, so that the first answer already shows the article
      // as read. Later visits keep the first date.
      article.read_date ??= new Date().toISOString()
      return context.json(state.news.toResponse(article))
    })
    .on('GET', createUrls('get_user_comments/'), (context) =>
      context.json(paginate(context, comments.getByArticle(findRequestedArticle(context).id), 5)),
    )
    .on('POST', createUrls('set_user_comment/'), (context) => {
      const { comment } = getRequestBody(context)
      if (!comment) throw createHttpError(400, { comment: ['Required.'] })
      // The article is looked up before `add` runs, so a comment on an unknown article isn't
      // stored.
      comments.add(findRequestedArticle(context).id, getSignedInUser(context), comment)
      return context.json({}, 201)
    })
    .on('DELETE', createUrls('delete_user_comment/'), (context) => {
      const articleComments = comments.getByArticle(findRequestedArticle(context).id)
      const userId = getSignedInUser(context).record.id
      // Both the id and the author must match. Someone else's comment gets the same 404 as one
      // that doesn't exist.
      const index = articleComments.findIndex(
        ({ id, user_id }) => String(id) === context.req.query('comment') && user_id === userId,
      )
      if (index < 0) throw createHttpError(404, { detail: 'The user has no such comment.' })
      // Removes the comment from the store itself, so `getByArticle` must return the stored list.
      articleComments.splice(index, 1)
      return context.json({})
    })
}
