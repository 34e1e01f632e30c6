import { Hono } from 'hono'
import type { Learner } from '../data/learners'
import { surveyQuestions } from '../data/surveys'
import { fields, listOf, refuse, signedIn } from '../http'

/** Surveys that have to be answered before anything else. */
export function surveys() {
  const answered = new Map<Learner, number>()
  const nextQuestion = (learner: Learner) => surveyQuestions[answered.get(learner) ?? 0]

  return new Hono()
    .get('/zandrel_surveys/surveys_mandatory/', (context) => context.json(nextQuestion(signedIn(context)) ?? {}))
    .post('/zandrel_surveys/surveys/:survey_id/submit_answer/', (context) => {
      const learner = signedIn(context)
      const question = nextQuestion(learner)
      const { survey_question_id, answers, justification } = fields<Record<string, string | string[]>>(context)
      const isThisOne = question && String(question.id) === survey_question_id && String(question.survey_id) === context.req.param('survey_id')
      const needsReason = question?.question_type === 2 || question?.question_type === 4
      if (!isThisOne || !listOf(answers).length || needsReason !== Boolean(justification)) throw refuse(400, { detail: 'No answer to the question that is due.' })
      answered.set(learner, (answered.get(learner) ?? 0) + 1)
      const next = nextQuestion(learner)
      if (!next) learner.record.has_mandatory_surveys = false
      return context.json(next ?? {})
    })
}
