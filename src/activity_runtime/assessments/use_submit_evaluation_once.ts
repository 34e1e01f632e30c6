import type { Ref } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { type EvaluationQuestion, getAnsweredEvaluationQuestions, submitEvaluation } from '@/api/assessments'
import { getActivityKey } from '@/content/activities/activity_list'
import { useAssessmentContext } from './use_assessment_context'
import { useSubmitAnswersOnce } from './use_submit_answers_once'

/**
 * Returns a function that submits the answers to an evaluation, but never twice. If a response was lost, the activity
 * list shows whether the server has saved the answers.
 */
export function useSubmitEvaluationOnce(evaluation: ActivityRecord, questions: Ref<EvaluationQuestion[]>) {
  const { context, assessmentIds } = useAssessmentContext(evaluation)
  const submitOnce = useSubmitAnswersOnce(areAnswersSaved)

  function areAnswersSaved(activitiesBefore: ActivityRecord[], activitiesNow: ActivityRecord[]) {
    const savedEvaluation = findEvaluation(activitiesNow)
    if (!savedEvaluation?.answered) return false
    const wasAnsweredBefore = findEvaluation(activitiesBefore)?.answered
    if (!wasAnsweredBefore) return true
    // The user has answered the evaluation again. So check whether the server has the new answers or still the old ones.
    return hasSameAnswers(getAnsweredEvaluationQuestions(context, savedEvaluation), questions.value)
  }

  const findEvaluation = (activities: ActivityRecord[]) =>
    activities.find((activity) => getActivityKey(activity) === getActivityKey(evaluation))

  return () => submitOnce(() => submitEvaluation(context, assessmentIds, questions.value))
}

/** Ignores spaces around the answers, because the server may remove them. */
function hasSameAnswers(savedQuestions: EvaluationQuestion[], submittedQuestions: EvaluationQuestion[]) {
  const joinAnswers = (questions: EvaluationQuestion[]) =>
    questions.map(({ answer }) => String(answer).trim()).join('\n')
  return joinAnswers(savedQuestions) === joinAnswers(submittedQuestions)
}
