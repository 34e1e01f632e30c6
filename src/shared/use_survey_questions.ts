import { ref } from 'vue'
import {
  type NextSurveyQuestion,
  submitSurveyAnswer,
  type SurveyAnswer,
  type SurveyQuestionRecord,
} from '@/api/surveys'
import type { Id } from '@/api/records'
import { t } from '@/texts'
import { $eventBus } from '@/core/event_bus'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify, showNotification } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { getter } from '@/core/state'
import { createEmptySurveyAnswer, type SurveyAnswerDraft } from './SurveyQuestion.vue'

/**
 * An answer that the user has begun but not sent. It is restored when the same question is
 * displayed again, in any component.
 */
let unsentAnswer: { user: Id; question: Id; draft: SurveyAnswerDraft } | undefined

/** Whether a question has a text field or options. Without them, the user could never finish a mandatory survey. */
const isAnswerable = ({ question_type, survey_question_answers }: SurveyQuestionRecord) =>
  Number(question_type) === 5 || Boolean(survey_question_answers?.length)

interface SurveyOptions {
  /** Returns the id of the survey to which answers are sent. By default, this is the question's `survey_id`. */
  survey?: () => Id
  /** Called when there are no more questions, or when a request has failed. */
  close: () => void
}

/** Loads the questions of a survey one after another, and holds the user's answer to the current question. */
export function useSurveyQuestions({ survey: getSurveyId, close }: SurveyOptions) {
  const question = ref<SurveyQuestionRecord>()
  const draft = ref(createEmptySurveyAnswer())

  function show(next: NextSurveyQuestion) {
    const hasUnsentAnswer = unsentAnswer?.user === getter('common/id') && unsentAnswer.question === next.id
    draft.value = hasUnsentAnswer ? unsentAnswer!.draft : createEmptySurveyAnswer()
    if (hasUnsentAnswer) unsentAnswer = undefined
    if (!next.id) return close()
    if (!isAnswerable(next)) {
      logError(new Error(`The survey question ${next.id} has no options`))
      return close()
    }
    question.value = next
  }

  function keepDraft() {
    if (question.value) unsentAnswer = { user: getter('common/id'), question: question.value.id, draft: draft.value }
  }

  function handleError(error: unknown) {
    logError(error)
    notify('negative', 'an_unexpected_error_has_occurred_try_again', 'fal fa-exclamation-triangle')
    keepDraft()
    close()
  }

  /** Loads the next question with the given request. If there are no more questions, closes the survey. */
  const loadQuestion = (readQuestion: () => Promise<NextSurveyQuestion | undefined>) =>
    withLoadingOverlay(async () => {
      question.value = undefined
      try {
        const next = await readQuestion()
        // The request returns `undefined` if the user doesn't have to answer a question now.
        if (next) show(next)
      } catch (error) {
        handleError(error)
      }
    })

  const send = (answer: SurveyAnswer) =>
    withLoadingOverlay(async () => {
      const { id, survey_id } = question.value!
      try {
        const next = await submitSurveyAnswer(getSurveyId?.() ?? survey_id, id, answer)
        // On phones, the notification covers the next question, so hide it after half a second.
        showNotification('positive', t('save_data_success'), {
          icon: 'fal fa-save',
          timeout: next.id ? 500 : undefined,
        })
        if (!next.id) $eventBus.emit('updateUserPoints', [])
        show(next)
      } catch (error) {
        handleError(error)
      }
    })

  return { question, draft, loadQuestion, send, keepDraft }
}
