import type { UserTestResult } from '@/api/activities'
import type { DemoActivity } from '../data/activities'
import { resultStatuses } from '../data/status_codes'
import { createHttpError, findRequestedRecord, getRequestBody } from '../http'
import type { ContentRepository, ContentRecord } from '../kinds/content_repository'
import { createContentOperationRoutes, type ContentOperationRequest } from '../kinds/operation_routes'
import type { DemoState } from '../state'
import {
  createTestQuestionRecords,
  getSelectedAnswers,
  gradeTest,
  isCorrectAnswerId,
  isTestRetakeForbidden,
  type AnswerIdsByQuestionId,
  testResultStatus,
} from '../test_grading'

function findRequestedTest({ context, repository, record }: ContentOperationRequest) {
  const test = repository
    .getContent(record)
    .activities.find(
      ({ type_activity, type_id, event_date_test_id }) =>
        type_activity === 'test' && String(event_date_test_id ?? type_id) === context.req.param('type_id'),
    )
  if (!test) throw createHttpError(404, { detail: 'The test doesn’t exist.' })
  return test
}

/** Converts the questions of a test to the API response. Courses, webinars and classes have different field names. */
const toQuestionsResponse = ({ options }: ContentRepository, test: DemoActivity) =>
  createTestQuestionRecords(test).map(({ answers, ...question }) => ({
    ...question,
    [`${options.testFields!.prefix}_question_answers`]: answers,
  }))

/** Updates the course or event after a test. A failed test can block the course or restart it. */
function applyResult(
  repository: ContentRepository,
  record: ContentRecord,
  test: DemoActivity,
  { status }: UserTestResult,
) {
  if (status === testResultStatus.restarted) return repository.restart(record)
  if (status === testResultStatus.blocked) {
    test.is_blocked = true
    for (const activity of repository.getContent(record).activities) activity.user_approved = resultStatuses.failed
    repository.options.markAsFailed?.(record)
  } else if (status !== testResultStatus.reproved || test.type_slug === 'unevaluated_quiz') {
    repository.updateActivity(record, test, { is_approved: true, date_approved: new Date().toISOString() })
  }
}

/** Ends an attempt: grades the answers, updates the course or event, and returns the result. */
function endAttempt(
  repository: ContentRepository,
  record: ContentRecord,
  test: DemoActivity,
  answers: AnswerIdsByQuestionId,
) {
  const result = gradeTest(test, answers)
  applyResult(repository, record, test, result)
  return result
}

/** An attempt at a test with a time limit. */
interface TimedAttempt {
  answers: AnswerIdsByQuestionId
  endsAt: number
  end: () => UserTestResult
}

/**
 * Tests and quizzes: grades them, counts attempts, blocks users who have no attempts left, and
 * enforces time limits.
 */
export function createTestAndQuizRoutes(state: DemoState) {
  const runningAttempts = new Map<DemoActivity, TimedAttempt>()

  function startTimedAttempt(repository: ContentRepository, record: ContentRecord, test: DemoActivity) {
    const [hours = 0, minutes = 0, seconds = 0] = test.time_to_answer!.split(':').map(Number)
    const milliseconds = ((hours * 60 + minutes) * 60 + seconds) * 1000
    const answers: AnswerIdsByQuestionId = new Map()
    const end = () => {
      clearTimeout(timer)
      runningAttempts.delete(test)
      return endAttempt(repository, record, test, answers)
    }
    // The client ends the attempt when the time is up. If the user has left the page, this timer ends the attempt.
    const timer = setTimeout(end, milliseconds + 5000).unref()
    test.qty_attempted = (test.qty_attempted ?? 0) + 1
    runningAttempts.set(test, { answers, endsAt: Date.now() + milliseconds, end })
  }

  const getRunningAttempt = (test: DemoActivity) => {
    const attempt = runningAttempts.get(test)
    if (!attempt) throw createHttpError(400, { detail: 'The test has no running attempt.' })
    return attempt
  }

  return createContentOperationRoutes(state, {
    'GET test': (request) => {
      const { repository, record } = request
      const test = findRequestedTest(request)
      if (isTestRetakeForbidden(test)) throw createHttpError(403, { detail: 'The user can’t take this test again.' })
      if (test.time_to_answer) startTimedAttempt(repository, record, test)
      return {
        time_to_answer: test.time_to_answer,
        [`${repository.options.testFields!.prefix}_questions`]: toQuestionsResponse(repository, test),
      }
    },
    /** For tests without a time limit. The request contains all answers. */
    'POST test submit/': (request) => {
      const { context, repository, record } = request
      const test = findRequestedTest(request)
      const { answers = [] } = getRequestBody<{ answers: Record<string, number>[] }>(context)
      const selectedAnswers: AnswerIdsByQuestionId = new Map(
        answers.map((answer) => [answer[repository.options.testFields!.questionId]!, answer.answer_id!]),
      )
      const isComplete = createTestQuestionRecords(test).every(({ id }) => selectedAnswers.has(id))
      if (test.time_to_answer || isTestRetakeForbidden(test) || !isComplete)
        throw createHttpError(400, { detail: 'The test can’t be submitted, or answers are missing.' })
      test.qty_attempted = (test.qty_attempted ?? 0) + 1
      return endAttempt(repository, record, test, selectedAnswers)
    },
    /**
     * For tests with a time limit. The request contains the answer to one question. The last
     * response contains the result.
     */
    'POST test submit_question/': (request) => {
      const test = findRequestedTest(request)
      const { question_id, answer_id } = getRequestBody(request.context)
      const { answers, endsAt, end } = getRunningAttempt(test)
      if (Date.now() < endsAt) answers.set(Number(question_id), Number(answer_id))
      return Date.now() >= endsAt || answers.size === createTestQuestionRecords(test).length ? end() : {}
    },
    'GET test set_group_training_test_user_expired/': (request) => {
      const { endsAt, end } = getRunningAttempt(findRequestedTest(request))
      if (Date.now() < endsAt) throw createHttpError(400, { detail: 'The time isn’t up yet.' })
      return end()
    },
    'GET testResult': (request) => {
      const test = findRequestedTest(request)
      const selectedAnswers = getSelectedAnswers(
        findRequestedRecord(request.context, test.user_test_results ?? [], 'result_id'),
      )
      return {
        questions: toQuestionsResponse(request.repository, test).map((question) => {
          const user_answer_id = selectedAnswers?.get(question.id)
          return { ...question, user_answer_id: user_answer_id ?? '', is_correct: isCorrectAnswerId(user_answer_id) }
        }),
      }
    },
  })
}
