import { createAdaptorServer } from '@hono/node-server'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { HTTPException } from 'hono/http-exception'
import type { AddressInfo } from 'node:net'
import { createApiMiddleware } from './http'
import { createAccountRecoveryRoutes } from './routes/account_recovery'
import { createActivityRoutes } from './routes/activities'
import { createAddressSearchRoutes } from './routes/address_search'
import { createLegalDocumentRoutes } from './routes/agreements'
import { createAppStoreRedemptionCodeRoutes } from './routes/app_store_codes'
import { createBannerRoutes } from './routes/banners'
import { createContentRoutes } from './routes/content'
import { createCourseRoutes } from './routes/courses'
import { createDemoPageRoutes } from './routes/demo_page'
import { createEnrolmentRoutes } from './routes/enrolments'
import { createEvaluationRoutes } from './routes/evaluations'
import { createExternalMeetingRoutes } from './routes/external_meetings'
import { createExternalPageRoutes } from './routes/external_pages'
import { createForumRoutes } from './routes/forum'
import { createFaqAndContactFormRoutes } from './routes/help'
import { createHomePageRoutes } from './routes/home'
import { createInboxRoutes } from './routes/messages'
import { createLibraryRoutes } from './routes/library'
import { createLikeRoutes } from './routes/likes'
import { createLiveSessionRoutes } from './routes/live_sessions'
import { createLiveStreamRoutes } from './routes/live_stream'
import { createNewsRoutes } from './routes/news'
import { createNotificationRoutes } from './routes/notifications'
import { createPartnerProgrammeRoutes } from './routes/partner_programme'
import { createPodcastRoutes } from './routes/podcasts'
import { createProfileRoutes } from './routes/profile'
import { createRewardsProgrammeEventRoutes } from './routes/rewards_programme_events'
import { createUserProgressRoutes } from './routes/progress'
import { createPublicCourseCatalogueRoutes } from './routes/public_catalogue'
import { createRankingRoutes } from './routes/ranking'
import { createReviewRoutes } from './routes/reviews'
import { createSalesAndPhotoReportRoutes } from './routes/reward_reports'
import { createRewardRoutes } from './routes/rewards'
import { createSearchRoutes } from './routes/search'
import { createStartupDataRoutes } from './routes/startup_data'
import { createSignInRoutes } from './routes/sign_in'
import { createSurveyRoutes } from './routes/surveys'
import { createTestAndQuizRoutes } from './routes/tests_and_quizzes'
import { createTradePartnerRoutes } from './routes/trade_partners'
import { createLearningTrailRoutes } from './routes/trails'
import { createUploadRoutes } from './routes/uploads'
import { createUserRegistrationRoutes } from './routes/user_registration'
import { createDemoState, type DemoState } from './state'
import { serveFolder, serveMediaFiles } from './static_files'

/** The functions that create the API routes. If several routes match a request, the first one handles it. */
const routeFactories: ((state: DemoState) => Hono)[] = [
  createSignInRoutes,
  createStartupDataRoutes,
  createAccountRecoveryRoutes,
  createUserRegistrationRoutes,
  createTradePartnerRoutes,
  createPartnerProgrammeRoutes,
  createPublicCourseCatalogueRoutes,

  // Routes that have nothing to do with courses, events or other content.
  createLegalDocumentRoutes,
  createAppStoreRedemptionCodeRoutes,
  createBannerRoutes,
  createFaqAndContactFormRoutes,
  createHomePageRoutes,
  createInboxRoutes,
  createNotificationRoutes,
  createLiveStreamRoutes,
  createExternalMeetingRoutes,
  createExternalPageRoutes,
  createAddressSearchRoutes,
  createProfileRoutes,
  createUserProgressRoutes,
  createRankingRoutes,
  createRewardsProgrammeEventRoutes,
  createSalesAndPhotoReportRoutes,
  createRewardRoutes,
  createSearchRoutes,
  createUploadRoutes,
  createSurveyRoutes,

  // The trail routes reject requests for locked content. So they must come before the routes that return content.
  createLearningTrailRoutes,
  createCourseRoutes,
  createForumRoutes,
  createLibraryRoutes,
  createNewsRoutes,
  createPodcastRoutes,

  // Routes that exist for several content kinds, such as courses and webinars.
  createContentRoutes,
  createLikeRoutes,
  createReviewRoutes,
  createEnrolmentRoutes,
  createActivityRoutes,
  createTestAndQuizRoutes,
  createEvaluationRoutes,
  createLiveSessionRoutes,
]

interface ServerOptions {
  /** Lifetime of an access token in seconds. */
  accessTokenSeconds?: number
  /** Folder of the built client. Not needed if Vite serves the client. */
  clientFolder?: string
}

/** Creates a demo server without starting it. The server keeps all data in memory. */
export function createDemoServer({ accessTokenSeconds = 600, clientFolder }: ServerOptions = {}) {
  const state = createDemoState(accessTokenSeconds)
  const app = new Hono()
  // `compress` skips partial responses and files that are already compressed, such as videos.
  app.use(compress())
  app.use('/media/*', serveMediaFiles)
  for (const routes of [...state.serviceRoutes, createDemoPageRoutes(state)]) app.route('/', routes)
  if (clientFolder) app.use(serveFolder(clientFolder))
  app.use(createApiMiddleware(state))
  for (const createRoutes of routeFactories) app.route('/', createRoutes(state))
  app.notFound((context) => context.json({ detail: 'Not found.' }, 404))
  app.onError((error, context) => {
    if (error instanceof HTTPException) return error.getResponse()
    console.error(error)
    return context.json({ detail: String(error) }, 500)
  })
  return Object.assign(state, { app })
}

/** Starts a demo server on localhost. Port 0 means any free port. */
export async function startDemoServer({ port = 0, ...options }: ServerOptions & { port?: number } = {}) {
  const demoServer = createDemoServer(options)
  const httpServer = createAdaptorServer({ fetch: demoServer.app.fetch })
  await new Promise<void>((resolve, reject) => httpServer.once('error', reject).listen(port, 'localhost', resolve))
  return Object.assign(demoServer, {
    url: `http://localhost:${(httpServer.address() as AddressInfo).port}`,
    close: () =>
      new Promise((resolve) => {
        httpServer.close(resolve)
        if ('closeAllConnections' in httpServer) httpServer.closeAllConnections()
      }),
  })
}
