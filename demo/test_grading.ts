import type { UserTestResult } from '@/api/activities'
import type { DemoActivity } from './data/activities'
import { getTestQuestions } from './data/assessments'
import { resultStatuses } from './data/status_codes'

/** The API's codes for the result of a test. */
export const testResultStatus = { approved: 1, reproved: 2, blocked: 3, restarted: 4, improved: 5 }

/** The ids of the selected answers, by question id. */
export type AnswerIdsByQuestionId = Map<number, number>

/** Returns the questions of a test with their answers in alphabetical order. The ids of correct answers end with 0. */
export const createTestQuestionRecords = (test: DemoActivity) =>
  getTestQuestions(test).map(([title, ...answers], questionIndex) => ({
    id: questionIndex + 1,
    title,
    answers: answers
      .map((title, answerIndex) => ({ id: (questionIndex + 1) * 10 + answerIndex, title }))
      .toSorted((a, b) => a.title.localeCompare(b.title)),
  }))

export const isCorrectAnswerId = (answerId: number | undefined) => answerId !== undefined && answerId % 10 === 0

const hasNoAttemptsLeft = ({ maximum_attempts, qty_attempted = 0 }: DemoActivity) =>
  Boolean(maximum_attempts) && qty_attempted >= maximum_attempts!

/** Whether the user can't take the test again. This is the case if the user has passed, or has no attempts left. */
export function isTestRetakeForbidden(test: DemoActivity) {
  if (test.type_slug === 'evaluated_quiz') return Boolean(test.is_approved)
  if (test.type_slug === 'unevaluated_quiz') return Boolean(test.user_test_results?.length)
  return test.user_approved === resultStatuses.failed || hasNoAttemptsLeft(test)
}

function getResultStatus(test: DemoActivity, isPassed: boolean) {
  if (isPassed) return test.is_approved ? testResultStatus.improved : testResultStatus.approved
  const isLastAttempt = hasNoAttemptsLeft(test) && !test.is_approved
  if (isLastAttempt && test.type_slug.startsWith('block')) return testResultStatus.blocked
  if (isLastAttempt && test.type_slug.startsWith('restart')) return testResultStatus.restarted
  return testResultStatus.reproved
}

let lastResultId = 0
const answersByResult = new WeakMap<UserTestResult, AnswerIdsByQuestionId>()

/** Returns the answers that the user selected in an attempt. */
export const getSelectedAnswers = (result: UserTestResult) => answersByResult.get(result)

/** Grades an attempt and adds the result to the test. Increase `qty_attempted` before you call this function. */
export function gradeTest(test: DemoActivity, answers: AnswerIdsByQuestionId): UserTestResult {
  const questionCount = getTestQuestions(test).length
  const correctCount = [...answers.values()].filter(isCorrectAnswerId).length
  const percent = Math.round((10_000 * correctCount) / questionCount) / 100
  const result = {
    id: ++lastResultId,
    date: new Date().toISOString(),
    status: getResultStatus(test, correctCount >= (test.minimum_score ?? 0)),
    score: correctCount,
    percent,
    test_score: Math.round(((test.score ?? 0) * percent) / 100),
  }
  answersByResult.set(result, answers)
  test.user_test_results = [result, ...(test.user_test_results ?? [])]
  test.user_score = result.test_score
  return result
}
