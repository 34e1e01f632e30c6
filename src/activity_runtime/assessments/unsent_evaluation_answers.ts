import type { EvaluationQuestion } from '@/api/assessments'

/** Evaluations that the user has begun but not submitted. The key contains the user's id. */
const unsentEvaluations = new Map<string, EvaluationQuestion[]>()

/** Keeps the answers after the user has left the evaluation, until it is started again. */
export const keepUnsentAnswers = (key: string, questions: EvaluationQuestion[]) => unsentEvaluations.set(key, questions)

/** Returns the questions with the user's unsent answers, if there are any, and forgets these answers. */
export function restoreUnsentAnswers(key: string, questions: EvaluationQuestion[]) {
  const unsentQuestions = unsentEvaluations.get(key) ?? []
  unsentEvaluations.delete(key)
  return questions.map((question) => {
    const unsent = unsentQuestions.find(({ id, type }) => id === question.id && type === question.type)
    return unsent ? { ...question, answer: unsent.answer } : question
  })
}
