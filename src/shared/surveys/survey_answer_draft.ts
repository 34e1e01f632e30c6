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

/** The answers that the user has begun but not sent, by the id of the question. */
const unsentAnswers = new Map<Id, { userId: Id; draft: SurveyAnswerDraft }>()

/** Keeps an unsent answer after its dialog has closed, until any dialog shows the question again. */
export function keepUnsentAnswer(questionId: Id, draft: SurveyAnswerDraft) {
  unsentAnswers.set(questionId, { userId: getter('common/id'), draft })
}

/** Returns the user's unsent answer to this question, if there is one, and forgets it. */
export function takeUnsentAnswer(questionId: Id): SurveyAnswerDraft | undefined {
  const unsentAnswer = unsentAnswers.get(questionId)
  unsentAnswers.delete(questionId)
  return unsentAnswer?.userId === getter('common/id') ? unsentAnswer.draft : undefined
}
