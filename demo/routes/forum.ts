/*
 * Keeps a course's forum in the shared state and lets users search, write, like, report and delete
 * posts. Requests are resolved from the outside in: the signed-in user's courses, then the topics
 * of the course, then the answers of the topic, with an error as soon as one step finds nothing.
 * Topics and answers share one post type, so the same helpers like, report and delete both.
 * Creating and deleting change the arrays in the state directly, which is why the lookups must
 * hand out the stored arrays and not copies.
 */
import { type Context, Hono } from 'hono'
import type { ForumAnswerRecord, ForumPostRecord, ForumTopicEntry, ForumTopicRecord } from '@/api/forum'
import type { DemoForumPost, ForumAuthor } from '../data/forum'
import { createHttpError, findRequestedRecord, getRequestBody, getSignedInUser, paginate } from '../http'
import type { DemoState } from '../state'

/**
 * `:id` is the course, `:topic_id` the topic and `:answer_id` the answer. The lookups below read
 * the parameters by these names.
 */
const forumUrl = '/zandrel_courses/group_training/:id/group_training_forum'
const topicUrl = `${forumUrl}/:topic_id`
const answerUrl = `${topicUrl}/answer/:answer_id`

/** Routes for the forum of a course. Users can delete their own posts, and like or report posts of other users. */
export function createForumRoutes(state: DemoState): Hono {
  function getTopics(context: Context) {
    // Responds with 404 if the course doesn't exist.
    findRequestedRecord(context, state.courses.getRecords(getSignedInUser(context).record.id))
    // The course lookup above is called only for its check. The topics themselves are stored by
    // the course id as it stands in the URL, a string.
    return state.forum.getTopics(context.req.param('id')!)
  }
  const findRequestedTopic = (context: Context) => findRequestedRecord(context, getTopics(context), 'topic_id')
  // Looks only among the answers of the topic in the URL, so the id of an answer under a different
  // topic isn't found.
  const findRequestedAnswer = (context: Context) =>
    findRequestedRecord(context, findRequestedTopic(context).answers, 'answer_id')

  // Copies the name and image into the post, so a post keeps the author's details from the time of
  // writing.
  const getAuthor = (context: Context): ForumAuthor => {
    const { id, full_name, user_image } = getSignedInUser(context).record
    return { id, name: full_name, author_image: user_image }
  }
  const isOwn = (context: Context, { author }: DemoForumPost) => author.id === getSignedInUser(context).record.id

  /** Returns a text from the request body. Responds with 400 if the text is empty. */
  const getRequiredText = (context: Context, field: string) => {
    const text = getRequestBody(context)[field]
    // Text of spaces only counts as empty, but a valid text is returned untrimmed, with its outer
    // spaces.
    if (!text?.trim()) throw createHttpError(400, { [field]: ['Required.'] })
    return text
  }
  // `likes` holds the ids of the users who like the post. The response reduces it to a count and
  // to whether the current user is among them, so the same post gives different users a different
  // `liked`.
  const toPostResponse = (context: Context, { id, author, created_date, likes }: DemoForumPost): ForumPostRecord => ({
    id,
    author,
    created_date,
    likes: likes.size,
    liked: likes.has(getSignedInUser(context).record.id),
  })

  function toggleLike(context: Context, post: DemoForumPost) {
    if (isOwn(context, post)) throw createHttpError(403, { detail: 'Users can’t like their own posts.' })
    const { id: userId } = getSignedInUser(context).record
    // `delete` returns true if the user's id was in the set, and then the like is gone. Otherwise
    // the id is added. A post with 3 likes goes to 4 at the first request and back to 3 at the
    // second.
    if (!post.likes.delete(userId)) post.likes.add(userId)
    const { likes, liked } = toPostResponse(context, post)
    return context.json({ likes, liked })
  }

  function reportPost(context: Context, post: DemoForumPost) {
    if (isOwn(context, post)) throw createHttpError(403, { detail: 'Users can’t report their own posts.' })
    // A report only becomes a message to the moderators. The post itself stays unchanged and
    // visible.
    state.sentMessages.push({
      to: 'The moderators',
      text: `${getAuthor(context).name} reports what ${post.author.name} wrote:\n${post.text}`,
    })
    return context.json({})
  }

  // `posts` must be the stored array that contains this very `post` object, because the position
  // is found by identity. With an array of copies, `indexOf` would return -1, and `splice` would
  // remove the last post.
  function deletePost<T extends DemoForumPost>(context: Context, post: T, posts: T[]) {
    if (!isOwn(context, post)) throw createHttpError(403, { detail: 'Users can only delete their own posts.' })
    posts.splice(posts.indexOf(post), 1)
    return context.body(null, 204)
  }

  return new Hono()
    .get(`${forumUrl}/list_all_topic/`, (context) => {
      const search = context.req.query('search')?.toLowerCase() ?? ''
      // Only the exact value `true` turns the filter on. It then keeps topics with 0 answers.
      const onlyUnanswered = context.req.query('unanswered') === 'true'
      const topics = getTopics(context).filter(
        ({ title, answers }) => title.toLowerCase().includes(search) && !(onlyUnanswered && answers.length),
      )
      const entries = topics.map(({ id, title, author, updated_date, likes, answers }): ForumTopicEntry => ({
        id,
        title,
        author,
        updated_date,
        likes: likes.size,
        qty_answers: answers.length,
      }))
      // Pages are cut after filtering, so the page numbers refer to the matching topics.
      return context.json(paginate(context, entries, 5))
    })
    .post(`${forumUrl}/create_topic/`, (context) => {
      const title = getRequiredText(context, 'title')
      // Counts the untrimmed title: 256 characters pass, 257 don't.
      if (title.length > 256) throw createHttpError(400, { title: ['At most 256 characters.'] })
      // The question is checked while the arguments are evaluated, before the topic is created. A
      // request with an empty question therefore leaves nothing behind. `unshift` puts the new
      // topic at the top of the list.
      getTopics(context).unshift(
        state.forum.createTopic(getAuthor(context), title, getRequiredText(context, 'question')),
      )
      return context.json({}, 201)
    })

    .get(`${topicUrl}/list_topic_and_answers/`, (context) => {
      const topic = findRequestedTopic(context)
      const answers = topic.answers.map((answer): ForumAnswerRecord => ({
        ...toPostResponse(context, answer),
        answer: answer.text,
      }))
      return context.json({
        ...toPostResponse(context, topic),
        title: topic.title,
        question: topic.text,
        answers,
      } satisfies ForumTopicRecord)
    })
    .post(`${topicUrl}/create_answer/`, (context) => {
      const topic = findRequestedTopic(context)
      const answer = state.forum.createPost(getAuthor(context), getRequiredText(context, 'answer'))
      topic.answers.push(answer)
      // A new answer also counts as an update of the topic, so both carry the same date.
      topic.updated_date = answer.created_date
      return context.json({}, 201)
    })

    .post(`${topicUrl}/set_like_topic/`, (context) => toggleLike(context, findRequestedTopic(context)))
    .post(`${answerUrl}/set_like/`, (context) => toggleLike(context, findRequestedAnswer(context)))
    .post(`${topicUrl}/send_topic_report/`, (context) => reportPost(context, findRequestedTopic(context)))
    .post(`${answerUrl}/send_topic_answer_report/`, (context) => reportPost(context, findRequestedAnswer(context)))

    .delete(`${topicUrl}/delete_topic/`, (context) => {
      const topic = findRequestedTopic(context)
      // Checked before ownership, so a topic with answers gives 409 to everyone, its author
      // included.
      if (topic.answers.length) throw createHttpError(409, { detail: 'Topics with answers can’t be deleted.' })
      return deletePost(context, topic, getTopics(context))
    })
    .delete(`${answerUrl}/`, (context) =>
      deletePost(context, findRequestedAnswer(context), findRequestedTopic(context).answers),
    )
}
