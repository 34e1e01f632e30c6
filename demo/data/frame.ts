import type { LocalizedBody } from '@/api/agreements'
import type { NotificationEntry } from '@/api/notifications'
import type { SurveyQuestionRecord } from '@/api/surveys'
import type { WelcomeBanner } from '@/api/banners'
import { languageIds } from './platform'

// What stands between a learner and the client, and what the frame around the pages shows.

const texts = (portuguese: string, english: string): LocalizedBody[] => [
  { language: languageIds.portuguese, body: portuguese },
  { language: languageIds.english, body: english },
]

export const terms = texts(
  '<h2>Uso da plataforma</h2><p>Sua conta é pessoal. Não compartilhe sua senha.</p><h2>Seus dados</h2><p>Guardamos o que você conclui para emitir certificados.</p>',
  `<h2>Using the platform</h2><p>Your account is personal. Don't share your password, and sign out on devices that others use.</p>
  <h2>Your data</h2><p>We keep what you have completed, so that you can show your certificates. Your team lead sees <b>which</b> courses you have finished, not your answers.</p>
  <h2>Our content</h2><p>Courses, films and texts are for you. Ask before you pass them on: <a href="https://example.com/contact">contact us</a>.</p>`,
)

export const cookiesPolicy = texts(
  '<p>Cookies lembram seu acesso e seu idioma. <b>Nenhum</b> deles segue você em outros sites.</p>',
  '<p>Cookies remember that you are signed in, and in which language.</p><p><b>None</b> of them follows you to other sites.</p>',
)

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

const period = { start_date: '2024-01-01T00:00:00Z', end_date: '2034-01-01T00:00:00Z' }

export const welcomeBanners: WelcomeBanner[] = [
  {
    id: 1, title: 'Welcome to the academy', content: '<p>New courses every month, made by the people who do the job. <b>Begin with your first ten days.</b></p>',
    banner_welcome_images: [{ name: 'original_desktop', image_url: '/media/news/new_office.webp' }], banner_welcome_type_slug: 'just_confirm', ...period,
  },
  {
    id: 2, title: 'Safety week', content: '<p>Three short films, one question a day. Whoever answers all of them gets 100 points.</p>',
    banner_welcome_images: [], banner_welcome_type_slug: 'just_confirm', ...period,
  },
]

export const closedBanner: WelcomeBanner = {
  id: 3, title: 'Your access has been paused', content: '<p>Your contract has ended. Please talk to your team lead if you need your certificates.</p>',
  banner_welcome_images: [], banner_welcome_type_slug: 'user_logout', ...period,
}

export const notifications: NotificationEntry[] = [
  { mt: 'rgt', i: 3, t: 'A new course is waiting for you: Doing the right thing', s: 'new' },
  { mt: 'np', i: 1, t: 'News: our new office opens its doors', s: 'new' },
  { mt: 'm', i: 1, t: 'You have a message from your team lead', s: 'new' },
]
