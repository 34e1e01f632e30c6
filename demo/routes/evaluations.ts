import type { EvaluationQuestion } from '../data/assessments'
import { createHttpError, findRequestedRecord, getRequestBody } from '../http'
import { createContentOperationRoutes } from '../kinds/operation_routes'
import type { DemoState } from '../state'

/** Saves a user's answers to the evaluation at the end of a course or event. */
export const createEvaluationRoutes = (state: DemoState) =>
  createContentOperationRoutes(state, {
    'POST evaluation': ({ context, repository, record }) => {
      const { prefix, answers: answersField } = repository.options.evaluationFields!
      const evaluation = findRequestedRecord(context, repository.getContent(record).evaluations, 'evaluation_id')
      const submittedAnswers =
        getRequestBody<Record<string, Record<string, EvaluationQuestion['answer']>[]>>(context)[answersField] ?? []
      const answers = evaluation.questions.map(
        ({ id }) => submittedAnswers.find((answer) => answer.id === id)?.[`${prefix}_user_answer_question`],
      )
      if (!evaluation.allowed_to_answer || !answers.every(Boolean))
        throw createHttpError(400, { detail: 'The evaluation is closed, or answers are missing.' })
      for (const [index, question] of evaluation.questions.entries()) question.answer = answers[index]!
      repository.updateActivity(record, evaluation, { answered: true })
    },
  })
