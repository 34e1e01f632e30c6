import { ref } from 'vue'
import type { Id } from '@/api/records'
import {
  type NextSurveyQuestion,
  submitSurveyAnswer,
  type SurveyAnswer,
  type SurveyQuestionRecord,
  surveyQuestionTypes,
} from '@/api/surveys'
import { t } from '@/texts'
import { $eventBus } from '@/core/event_bus'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { showNotification } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { useUnsentInput } from '@/session/use_unsent_input'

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

const createEmptyDraft = (): SurveyAnswerDraft => ({ choice: '', choices: [], justification: '', answer: '' })

/** Whether a question has a text field or options. Without them, the user could never finish a mandatory survey. */
const isAnswerable = ({ question_type, survey_question_answers }: SurveyQuestionRecord) =>
  Number(question_type) === surveyQuestionTypes.text || survey_question_answers.length > 0

interface SurveyOptions {
  /** Returns the id of the survey to which answers are sent. By default, this is the question's `survey_id`. */
  getSurveyId?: () => Id
  /** Called when there are no more questions, or when a request has failed. */
  close: () => void
}

/** Loads the questions of a survey one after another, and holds the user's answer to the current question. */
export function useSurveyQuestions({ getSurveyId, close }: SurveyOptions) {
  const question = ref<SurveyQuestionRecord>()
  const draft = useUnsentInput(() => ['survey answer', question.value?.id], createEmptyDraft())

  /** Shows the next question, or closes the dialog if there is none. */
  function showQuestion(next: NextSurveyQuestion) {
    if (next === 'finished') return close()
    if (!isAnswerable(next)) {
      logError(new Error(`The survey question ${next.id} has no options`))
      return close()
    }
    question.value = next
    // The form changes the fields of this object, so each question needs its own.
    draft.value = { ...draft.value }
  }

  /**
   * Sends a request that returns the next question, and shows this question. "postponed" means that the user doesn't have
   * to answer now. Then nothing changes.
   */
  const requestAndShowQuestion = (request: () => Promise<NextSurveyQuestion | 'postponed'>) =>
    withLoadingOverlay(async () => {
      try {
        const next = await request()
        if (next !== 'postponed') showQuestion(next)
      } catch (error) {
        logError(error)
        showNotification('negative', t('an_unexpected_error_has_occurred_try_again'), {
          icon: 'fal fa-exclamation-triangle',
          position: 'top',
        })
        close()
      }
    })

  /** Starts or continues a survey with the question that `readQuestion` returns. */
  function loadQuestion(readQuestion: () => Promise<NextSurveyQuestion | 'postponed'>) {
    question.value = undefined
    return requestAndShowQuestion(readQuestion)
  }

  /** Sends the answer to the current question, and shows the next question. */
  const sendAnswer = ({ id, survey_id }: SurveyQuestionRecord, answer: SurveyAnswer) =>
    requestAndShowQuestion(async () => {
      const next = await submitSurveyAnswer(getSurveyId?.() ?? survey_id, id, answer)
      const isFinished = next === 'finished'
      draft.value = createEmptyDraft()
      showNotification('positive', t('save_data_success'), {
        icon: 'fal fa-save',
        // On phones, the notification covers the next question, so hide it after half a second.
        timeout: isFinished ? undefined : 500,
      })
      if (isFinished) $eventBus.emit('updateUserPoints', [])
      return next
    })

  return { question, draft, loadQuestion, sendAnswer }
}
