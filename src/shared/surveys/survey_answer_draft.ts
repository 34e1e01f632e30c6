import type { Id } from '@/api/records'
import { getter } from '@/core/state'

/** The values of the fields in which the user answers a survey question. Each question only uses some of them. */
export interface SurveyAnswerDraft {
  /** The chosen option, if the question allows only one. */
  choice: string
  /** The chosen options, if the question allows several. */
  choices: string[]
  /** The reason for the chosen options. */
  justification: string
  /** The answer to a question without options. */
  answer: string
}

export const createEmptyDraft = (): SurveyAnswerDraft => ({ choice: '', choices: [], justification: '', answer: '' })

/** The answers that users have begun but not sent. */
const unsentAnswers = new Map<string, SurveyAnswerDraft>()
const getAnswerKey = (questionId: Id) => `${getter('common/id')} ${questionId}`

/** Keeps an unsent answer after its dialog has closed, until any dialog shows the question again. */
export function keepUnsentAnswer(questionId: Id, draft: SurveyAnswerDraft) {
  unsentAnswers.set(getAnswerKey(questionId), draft)
}

/** Returns the user's unsent answer to this question, if there is one, and forgets it. */
export function takeUnsentAnswer(questionId: Id): SurveyAnswerDraft | undefined {
  const key = getAnswerKey(questionId)
  const draft = unsentAnswers.get(key)
  unsentAnswers.delete(key)
  return draft
}
