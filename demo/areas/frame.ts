import { type Context, Hono } from 'hono'
import { html } from 'hono/html'
import { randomUUID } from 'node:crypto'
import type { NotificationEntry } from '@/api/notifications'
import type { GlobalSearchItem, GlobalSearchReply } from '@/api/search'
import { closedBanner, cookiesPolicy, notifications, surveyQuestions, terms, welcomeBanners } from '../data/frame'
import type { Learner } from '../data/learners'
import { fields, listOf, refuse, signedIn } from '../http'
import { isAcceptable } from '../passwords'
import type { Academy } from '../state'

/** Menus, search, notifications, and the gates that a learner may meet after the sign-in. */
export function frame(academy: Academy) {
  const answered = new Map<Learner, number>()
  const seenBanners = new Map<Learner, unknown[]>()
  const codes = new Map<Learner, string[]>()
  let freeCodes = 3

  // --- Notifications: an entry that was read keeps its place ---
  const notificationsOf = ({ record }: Learner) => (academy.realtime.get(`notifications/${record.id}`)?.m ?? []) as NotificationEntry[]
  const setNotifications = ({ record }: Learner, m: NotificationEntry[]) => academy.realtime.set(`notifications/${record.id}`, { m })
  setNotifications(academy.users.ana, notifications)

  // --- Search ---
  const found = ({ record }: Learner, search: string): GlobalSearchReply => {
    const find = (records: Partial<GlobalSearchItem>[]) => records
      .filter(({ title, description }) => `${title} ${description}`.toLowerCase().includes(search.toLowerCase())).slice(0, 5)
      .map((record) => ({ id: record.id!, title: record.title!, code: record.code, description: record.description ?? '', tags__title: record.tags__title ?? [] }))
    return {
      trainings: find(academy.courses.of(record.id).map(({ id, title, code, description }) => ({ id, title, code: code ?? undefined, description }))),
      live_classes: [], events: [], trails: [], webinars: [], podcasts: [], library_files: [], news: [], messages: [],
      faq: find([{ id: 1, title: 'How do I get my certificate?', description: '<p>Finish the course, then open it again: the certificate is at its top.</p>' }]),
    }
  }

  const nextQuestion = (learner: Learner) => surveyQuestions[answered.get(learner) ?? 0]

  function select(context: Context) {
    const { record } = signedIn(context)
    const { client, country, language } = fields(context)
    const firm = record.user_clients.find(({ id }) => String(id) === client)
    const place = firm?.countries.find(({ id }) => String(id) === country)
    const spoken = academy.languages.find(({ id }) => String(id) === language)
    if (!firm || !place || !spoken) throw refuse(400, { detail: 'That is no selection of this learner.' })
    Object.assign(record, { id_user_client_selected: firm.id, id_user_client_country_selected: place.id, id_user_language_selected: spoken.id })
    return context.json({})
  }

  const accept = (context: Context, field: 'accept_terms_and_conditions' | 'accept_cookies_policy') => {
    if (fields(context).accept !== 'true') throw refuse(400, { accept: 'This field is required.' })
    return (signedIn(context).record[field] = new Date().toISOString())
  }

  return new Hono()
    .post('/accounts/set_user_selection/', select)
    .get('/global_search/search/', (context) => context.json(found(signedIn(context), context.req.query('search') ?? '')))
    .get('/zandrel_profile/my_profile/user_score/', (context) => context.json({ score: signedIn(context).score ?? 0 }))
    .get('/zandrel_profile/my_profile/user_statistics/', (context) => context.json({ score: signedIn(context).score ?? 0 }))
    .post('/notifications/notifications/read_notification/', (context) => {
      const learner = signedIn(context)
      const read = Number(fields(context).message_index)
      setNotifications(learner, notificationsOf(learner).map((entry, index) => (index === read ? { ...entry, s: 'empty' } : entry)))
      return context.json({})
    })
    .get('/notifications/notifications/clear_notifications/', (context) => {
      const learner = signedIn(context)
      setNotifications(learner, notificationsOf(learner).map((entry) => ({ ...entry, s: 'empty' })))
      return context.json({})
    })
    .get('/zandrel_login/terms/', (context) => context.json(terms))
    .get('/zandrel_login/cookies_policy/', (context) => context.json(cookiesPolicy))
    .post('/register_user/user_accept_terms_and_conditions/', (context) => context.json({ date_hour_accept: accept(context, 'accept_terms_and_conditions') }))
    .post('/register_user/user_accept_cookies_policy/', (context) => context.json({ accepted_date: accept(context, 'accept_cookies_policy') }))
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
    .get('/zandrel_banners_welcome/banners_welcome/', (context) => {
      const learner = signedIn(context)
      const banners = { welcome: welcomeBanners, closed: [closedBanner], none: [] }
      return context.json(banners[learner.banners ?? 'none'].filter(({ id }) => !seenBanners.get(learner)?.includes(id)))
    })
    .post('/zandrel_banners_welcome/banners_welcome_visualization/user_accept_visualization_of_banner/', (context) => {
      const learner = signedIn(context)
      seenBanners.set(learner, [...(seenBanners.get(learner) ?? []), fields<{ banner_id: number }>(context).banner_id])
      return context.json({})
    })
    .post('/zandrel_profile/my_profile/change_user_password/', (context) => {
      const learner = signedIn(context)
      const { current_password, new_password = '', confirm_password } = fields(context)
      const isGood = isAcceptable(new_password, academy.registration) && new_password === confirm_password
      if (current_password !== learner.password || !isGood) throw refuse(400, { detail: 'Wrong, weak or different passwords.' })
      learner.password = new_password
      return context.json({})
    })
    .get('/admin_import/codes_app/list_user_code/', (context) => context.json((codes.get(signedIn(context)) ?? []).map((code) => ({ code }))))
    .get('/admin_import/codes_app/qty_code/', (context) => context.json({ not_used: freeCodes }))
    .post('/admin_import/apple_code/', (context) => {
      const learner = signedIn(context)
      if (freeCodes === 0) throw refuse(400, { detail: 'No codes are left.' })
      freeCodes--
      codes.set(learner, [...(codes.get(learner) ?? []), randomUUID().slice(0, 12).toUpperCase()])
      return context.json({})
    })
    // Stands in for the control panel, an application of its own.
    .get('/redirect-control-pannel-v2/', (context) => {
      const learner = academy.learnerOf(context.req.query('at') ?? '')
      return context.html(html`<!doctype html><title>Control panel</title><h1>Control panel</h1><p>${learner ? `Signed in as ${learner.record.full_name}.` : 'Please sign in.'}</p>`)
    })
}
