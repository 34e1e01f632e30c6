import { type Context, Hono } from 'hono'
import type { NewReview } from '@/api/reviews'
import { type AcademyCourse, type AcademyReview, averageStars, makeReviews } from '../data/courses'
import { fields, find, page, refuse, signedIn } from '../http'
import { type Listed, listPage } from '../list_page'
import type { Academy } from '../state'

/** How far the learner is, in the words of the filters. */
const progressOf = ({ user_progress, group_training_user_result_date }: AcademyCourse) =>
  (group_training_user_result_date ? 'finished' : user_progress > 0 ? 'in-progress' : 'to-do')

const facts = (course: AcademyCourse): Listed => ({
  ...course,
  isBookmarked: course.favorited,
  isMandatory: course.is_mandatory,
  isEnrolled: course.is_subscribed || course.is_self_subscribed,
  progress: progressOf(course),
})

/** The catalogue of online courses, with likes, bookmarks and reviews. */
export function courses(academy: Academy) {
  const ofLearner = (context: Context) => academy.courses.of(signedIn(context).record.id)
  const reviews = new Map<number, AcademyReview[]>()
  const reviewsOf = ({ id }: AcademyCourse) => {
    if (!reviews.has(id)) reviews.set(id, makeReviews(id))
    return reviews.get(id)!
  }

  return new Hono()
    .get('/zandrel_courses/group_trainings/', (context) => listPage(context, ofLearner(context), facts))
    .get('/zandrel_courses/group_trainings/group_training_keep_watching/', (context) =>
      context.json(ofLearner(context).filter((course) => course.keep_watching && progressOf(course) === 'in-progress')))

    .post('/zandrel_courses/group_training/:id/like_group_training/', (context) => {
      const course = find(context, ofLearner(context))
      course.liked = !course.liked
      course.likes = (course.likes ?? 0) + (course.liked ? 1 : -1)
      return context.json({ liked: course.liked, likes: course.likes })
    })
    .post('/zandrel_courses/group_training/:id/set_group_training_user_favorite/', (context) => {
      const course = find(context, ofLearner(context))
      course.favorited = !course.favorited
      return context.json({ favorited: course.favorited })
    })

    .get('/zandrel_courses/group_training/:id/get_group_training_user_stars/', async (context) => {
      const list = reviewsOf(find(context, ofLearner(context)))
      const shown = await page(context, list, 5).json() as { results: AcademyReview[] }
      const own = list.find(({ user_id }) => user_id === signedIn(context).record.id)
      return context.json({ ...shown, results: { group_training_user_stars: shown.results, group_training_user_starred: own ?? {} } })
    })
    .post('/zandrel_courses/group_training/:id/set_group_training_user_star/', (context) => {
      const course = find(context, ofLearner(context))
      const { id, full_name, user_image } = signedIn(context).record
      const { stars = 0, comment = '' } = fields<NewReview>(context)
      const list = reviewsOf(course)
      if (!(stars >= 1 && stars <= 5) || list.some(({ user_id }) => user_id === id)) throw refuse(400, { detail: 'Not a valid review.' })
      list.unshift({ user_id: id, user_name: full_name, user_image, stars, comment, evaluate_date: new Date().toISOString() })
      course.starred = true
      course.avg_stars = averageStars(list)
      return context.json({}, 201)
    })
}
