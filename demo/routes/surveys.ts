/*
 * Serves surveys one question at a time. The stored progress is a set of answered question ids for
 * each user, from which `findNextQuestion` derives the next question and whether a survey is
 * finished. The answers themselves are checked but not kept. Finishing an optional survey adds its
 * points to the user's score, and finishing the mandatory questions clears a flag in the user's
 * record.
 */
import { Hono } from 'hono'
import type { Id } from '@/api/records'
import type { SurveyQuestionRecord } from '@/api/surveys'
import { mandatorySurveyQuestions, optionalSurveys } from '../data/surveys'
import type { DemoUser } from '../data/users'
import { createHttpError, findRequestedRecord, getRequestBody, getSignedInUser, toArray } from '../http'

/**
 * Surveys. Users have to answer mandatory surveys before they can continue. Optional surveys are
 * offered on the home page.
 */
export function createSurveyRoutes(): Hono {
  // One set covers all surveys, so question ids have to be unique across them.
  const answeredQuestionIds = new Map<DemoUser, Set<Id>>()
  // Returns the first question for a user without answers, and `undefined` once all questions are
  // answered.
  const findNextQuestion = (user: DemoUser, questions: SurveyQuestionRecord[]) =>
    questions.find(({ id }) => !answeredQuestionIds.get(user)?.has(id))

  return new Hono()
    .get('/zandrel_surveys/surveys_mandatory/', (context) =>
      context.json(findNextQuestion(getSignedInUser(context), mandatorySurveyQuestions) ?? {}),
    )
    .get('/zandrel_surveys/surveys/', (context) => {
      const user = getSignedInUser(context)
      return context.json(optionalSurveys.filter(({ survey_questions }) => findNextQuestion(user, survey_questions)))
    })
    .get('/zandrel_surveys/surveys/:id/', (context) => {
      const user = getSignedInUser(context)
      return context.json(findNextQuestion(user, findRequestedRecord(context, optionalSurveys).survey_questions) ?? {})
    })
    .post('/zandrel_surveys/surveys/:survey_id/submit_answer/', (context) => {
      const user = getSignedInUser(context)
      const surveyId = context.req.param('survey_id')
      const optionalSurvey = optionalSurveys.find(({ id }) => String(id) === surveyId)
      // An id that matches no optional survey selects the mandatory questions. The check of
      // `survey_id` below then refuses ids that don't belong to the next question.
      const questions = optionalSurvey?.survey_questions ?? mandatorySurveyQuestions
      const question = findNextQuestion(user, questions)
      const { survey_question_id, answers, justification } = getRequestBody<Record<string, string | string[]>>(context)
      // After the last answer there is no next question, so a finished survey can't be sent again
      // for more points.
      const isNextQuestion =
        question && String(question.id) === survey_question_id && String(question.survey_id) === surveyId
      const needsJustification = question?.question_type === 2 || question?.question_type === 4
      // The justification has to be present for question types 2 and 4, and absent for the others.
      if (!isNextQuestion || !toArray(answers).length || needsJustification !== Boolean(justification)) {
        throw createHttpError(400, { detail: 'This isn’t the next question, or the answer is incomplete.' })
      }
      answeredQuestionIds.set(user, (answeredQuestionIds.get(user) ?? new Set()).add(question.id))
      const nextQuestion = findNextQuestion(user, questions)
      if (!nextQuestion && optionalSurvey) user.score = (user.score ?? 0) + (optionalSurvey.score ?? 0)
      // The mandatory questions form one list, whatever their `survey_id`, so the flag is cleared
      // only after the last of them.
      if (!nextQuestion && !optionalSurvey) user.record.has_mandatory_surveys = false
      return context.json(nextQuestion ?? {})
    })
}
