import type { SurveyQuestionRecord } from '@/api/surveys'

const options = (...titles: string[]) => titles.map((title) => ({ title }))

/** Two surveys, with all kinds of questions. */
export const surveyQuestions: SurveyQuestionRecord[] = [
  {
    id: 1, survey_id: 1, survey_title: 'How is learning going?', survey_description: '<p>Five short questions. Your answers decide what we build next.</p>',
    title: '<p>How often do you find time to learn at work?</p>', question_type: 1, survey_question_answers: options('Every week', 'Once a month', 'Hardly ever'),
  },
  {
    id: 2, survey_id: 1, survey_title: 'How is learning going?', survey_description: '', title: '<p>Would you recommend our courses to a colleague?</p>',
    question_type: 2, survey_question_answers: options('Yes', 'No'),
  },
  {
    id: 3, survey_id: 1, survey_title: 'How is learning going?', survey_description: '', title: '<p>Where do you learn?</p>', question_type: 3,
    survey_question_answers: options('At my desk', 'On the way to work', 'At home', 'In the store'),
  },
  {
    id: 4, survey_id: 2, survey_title: 'Your next course', survey_description: '<p>The last two questions.</p>', title: '<p>Which topics interest you?</p>',
    question_type: 4, survey_question_answers: options('Leadership', 'Languages', 'Data', 'Health'),
  },
  { id: 5, survey_id: 2, survey_title: 'Your next course', survey_description: '', title: '<p>What should we know?</p>', question_type: 5, survey_question_answers: [] },
]
