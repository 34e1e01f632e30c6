import { type Context, Hono } from 'hono'
import { aboutPageText, cookiesPolicy, privacyPolicy, termsAndConditions } from '../data/agreements'
import { createHttpError, getRequestBody, getSignedInUser } from '../http'

/** Saves and returns the date on which the user accepted the terms or the cookie policy. */
const acceptDocument = (context: Context, field: 'accept_terms_and_conditions' | 'accept_cookies_policy') => {
  if (getRequestBody(context).accept !== 'true') throw createHttpError(400, { accept: 'This field is required.' })
  return (getSignedInUser(context).record[field] = new Date().toISOString())
}

/** The page about the company, and its legal documents. Users have to accept the terms and the cookie policy once. */
export const createLegalDocumentRoutes = () =>
  new Hono()
    .get('/zandrel_login/about/', (context) => context.json(aboutPageText))
    .get('/zandrel_login/privacy/', (context) => context.json(privacyPolicy))
    .get('/zandrel_login/terms/', (context) => context.json(termsAndConditions))
    .get('/zandrel_login/cookies_policy/', (context) => context.json(cookiesPolicy))
    .post('/register_user/user_accept_terms_and_conditions/', (context) =>
      context.json({ date_hour_accept: acceptDocument(context, 'accept_terms_and_conditions') }),
    )
    .post('/register_user/user_accept_cookies_policy/', (context) =>
      context.json({ accepted_date: acceptDocument(context, 'accept_cookies_policy') }),
    )
