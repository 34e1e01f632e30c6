import { type Context, Hono } from 'hono'
import type { TestResult } from '@/api/activities'
import { type AcademyActivity, makeContent } from '../data/activities'
import { opinions, paperOf } from '../data/assessments'
import type { AcademyCourse } from '../data/courses'
import { fields, find, refuse, signedIn } from '../http'
import type { Academy } from '../state'
import { complete } from './activities'

const outcome = { approved: 1, reproved: 2, blocked: 3, restarted: 4, improved: 5 }

// --- Papers: questions and answers have ids, the right answer's ends with 0 ---

const questionsOf = (activity: AcademyActivity) => paperOf(activity).map(([title, ...answers], index) => ({
  id: index + 1,
  title,
  answers: answers.map((title, position) => ({ id: (index + 1) * 10 + position, title })).toSorted((one, other) => one.title.localeCompare(other.title)),
}))

const isRight = (answer: number | undefined) => answer !== undefined && answer % 10 === 0

/** The chosen answer's id by the question's. */
type Answers = Map<number, number>

const answersOf = new WeakMap<TestResult, Answers>()

// --- Marks ---

function isUsedUp({ type_slug, is_approved, user_approved, user_test_results = [], maximum_attempts, qty_attempted = 0 }: AcademyActivity) {
  if (type_slug === 'evaluated_quiz') return Boolean(is_approved)
  if (type_slug === 'unevaluated_quiz') return user_test_results.length > 0
  return user_approved === 2 || (Boolean(maximum_attempts) && qty_attempted >= maximum_attempts!)
}

function judge({ type_slug, is_approved, maximum_attempts, qty_attempted = 0 }: AcademyActivity, isPassed: boolean) {
  if (isPassed) return is_approved ? outcome.improved : outcome.approved
  const isLastAttempt = Boolean(maximum_attempts) && qty_attempted >= maximum_attempts! && !is_approved
  if (isLastAttempt && type_slug.startsWith('block')) return outcome.blocked
  if (isLastAttempt && type_slug.startsWith('restart')) return outcome.restarted
  return outcome.reproved
}

let lastResult = 0

/** Marks an attempt that has been counted already, and notes it first in the learner's results. */
function mark(activity: AcademyActivity, answers: Answers): TestResult {
  const total = paperOf(activity).length
  const score = [...answers.values()].filter(isRight).length
  const percent = Math.round((10_000 * score) / total) / 100
  const status = judge(activity, score >= (activity.minimum_score ?? 0))
  const result = { id: ++lastResult, date: new Date().toISOString(), status, score, percent, test_score: Math.round(((activity.score ?? 0) * percent) / 100) }
  answersOf.set(result, answers)
  activity.user_test_results = [result, ...(activity.user_test_results ?? [])]
  activity.user_score = result.test_score
  return result
}

/** Tests, quizzes and evaluations of courses: marks them, counts attempts, shuts learners out and lets time run out. */
export function assessments(academy: Academy) {
  const base = '/zandrel_courses/group_training/:id/group_training_test/:type_id/'

  const ofLearner = (context: Context) => find(context, academy.courses.of(signedIn(context).record.id))
  function open(context: Context) {
    const course = ofLearner(context)
    const activity = academy.courses.contentOf(course).activities.find(({ type_activity, type_id }) => type_activity === 'test' && String(type_id) === context.req.param('type_id'))
    if (!activity) throw refuse(404, { detail: 'No such test.' })
    return { course, activity }
  }

  /** What a mark means for the course. */
  function follow(course: AcademyCourse, activity: AcademyActivity, { status }: TestResult) {
    const content = academy.courses.contentOf(course)
    if (status === outcome.restarted) {
      Object.assign(content, makeContent({ id: course.id, user_progress: 0 }))
      course.user_progress = 0
    } else if (status === outcome.blocked) {
      activity.is_blocked = true
      for (const entry of content.activities) entry.user_approved = 2
      Object.assign(course, { group_training_user_result_status: 2, user_result: 'reproved', group_training_user_result_date: new Date().toISOString() })
    } else if (status !== outcome.reproved || activity.type_slug === 'unevaluated_quiz') {
      complete(academy, course, activity, { is_approved: true, date_approved: new Date().toISOString() })
    }
  }

  // --- Attempts under the clock ---

  interface Attempt {
    answers: Answers
    endsAt: number
    end: () => TestResult
  }
  const running = new Map<AcademyActivity, Attempt>()

  function begin(course: AcademyCourse, activity: AcademyActivity) {
    const [hours = 0, minutes = 0, seconds = 0] = activity.time_to_answer!.split(':').map(Number)
    const milliseconds = ((hours * 60 + minutes) * 60 + seconds) * 1000
    const answers: Answers = new Map()
    const end = () => {
      clearTimeout(timer)
      running.delete(activity)
      const result = mark(activity, answers)
      follow(course, activity, result)
      return result
    }
    // The learner may be gone when the time is over.
    const timer = setTimeout(end, milliseconds + 5000).unref()
    activity.qty_attempted = (activity.qty_attempted ?? 0) + 1
    running.set(activity, { answers, endsAt: Date.now() + milliseconds, end })
  }

  const attemptAt = (activity: AcademyActivity) => {
    const attempt = running.get(activity)
    if (!attempt) throw refuse(400, { detail: 'No attempt is running.' })
    return attempt
  }

  return new Hono()
    .get(base, (context) => {
      const { course, activity } = open(context)
      if (isUsedUp(activity)) throw refuse(403, { detail: 'No attempt is left.' })
      if (activity.time_to_answer) begin(course, activity)
      return context.json({
        time_to_answer: activity.time_to_answer,
        group_training_test_questions: questionsOf(activity).map(({ answers, ...question }) => ({ ...question, group_training_test_question_answers: answers })),
      })
    })
    .post(`${base}submit/`, (context) => {
      const { course, activity } = open(context)
      const { answers = [] } = fields<{ answers: { id: number; answer_id: number }[] }>(context)
      if (activity.time_to_answer || isUsedUp(activity) || answers.length !== paperOf(activity).length) throw refuse(400, { detail: 'Not a valid attempt.' })
      activity.qty_attempted = (activity.qty_attempted ?? 0) + 1
      const result = mark(activity, new Map(answers.map(({ id, answer_id }) => [id, answer_id])))
      follow(course, activity, result)
      return context.json(result)
    })
    .post(`${base}submit_question/`, (context) => {
      const { activity } = open(context)
      const { question_id, answer_id } = fields(context)
      const { answers, endsAt, end } = attemptAt(activity)
      if (Date.now() < endsAt) answers.set(Number(question_id), Number(answer_id))
      const isOver = Date.now() >= endsAt || answers.size === paperOf(activity).length
      return context.json(isOver ? end() : {})
    })
    .get(`${base}set_group_training_test_user_expired/`, (context) => {
      const { endsAt, end } = attemptAt(open(context).activity)
      if (Date.now() < endsAt) throw refuse(400, { detail: 'There is time left.' })
      return context.json(end())
    })
    .get(`${base}group_training_test_user_result/:result_id/`, (context) => {
      const { activity } = open(context)
      const answers = answersOf.get(find(context, activity.user_test_results ?? [], 'result_id'))
      return context.json({
        questions: questionsOf(activity).map(({ answers: choices, ...question }) => {
          const user_answer_id = answers?.get(question.id)
          return { ...question, group_training_test_question_answers: choices, user_answer_id: user_answer_id ?? '', is_correct: isRight(user_answer_id) }
        }),
      })
    })

    .post('/zandrel_courses/group_training/:id/group_training_evaluation/:evaluation_id/submit/', (context) => {
      const course = ofLearner(context)
      const evaluation = find(context, academy.courses.contentOf(course).evaluations, 'evaluation_id')
      const { evaluation_questions: answers = [] } = fields<Pick<ReturnType<typeof opinions>, 'evaluation_questions'>>(context)
      const questions = evaluation.evaluation_questions as ReturnType<typeof opinions>['evaluation_questions']
      const isComplete = questions.every(({ id }) => answers.some((answer) => answer.id === id && answer.group_training_evaluation_user_answer_question))
      if (!evaluation.allowed_to_answer || !isComplete) throw refuse(400, { detail: 'Not a valid answer.' })
      for (const question of questions) Object.assign(question, answers.find(({ id }) => id === question.id))
      complete(academy, course, evaluation, { answered: true })
      return context.json({}, 201)
    })
}
