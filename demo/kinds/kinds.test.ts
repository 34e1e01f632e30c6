// @vitest-environment node
import { Hono } from 'hono'
import { expect, test } from 'vitest'
import { createActivities, createEvaluationForm } from '../data/activities'
import { createTestOrQuiz } from '../data/assessments'
import { createApiMiddleware } from '../http'
import { createContentRoutes } from '../routes/content'
import { createEnrolmentRoutes } from '../routes/enrolments'
import { createEvaluationRoutes } from '../routes/evaluations'
import { createTestAndQuizRoutes } from '../routes/tests_and_quizzes'
import { createDemoState } from '../state'
import { isCorrectAnswerId } from '../test_grading'
import { createContentRepository } from './content_repository'

/** Creates a repository with two events. The URLs and field names are made up, to test that none are hard-coded. */
const createWorkshopRepository = () =>
  createContentRepository({
    createRecords: () => [
      { id: 1, title: 'Knots', seats: 1, is_expected: false, status: 2 },
      { id: 2, title: 'Ropes', seats: 0, is_expected: false, status: 8 },
    ],
    urls: {
      list: '/workshops/',
      registrations: '/workshops/mine/',
      record: '/workshops/:id/',
      registration: ['/workshops/:id/join/', '/trail/:id_trail/workshops/:id/join/'],
      evaluations: '/workshops/:id/opinions/',
      evaluation: '/workshops/:id/opinions/:evaluation_id/submit/',
      test: '/workshops/:id/test/:type_id/',
    },
    eventRegistration: { isRegistered: 'is_expected', freeSeats: 'seats' },
    testFields: { prefix: 'workshop_test', questionId: 'question_id' },
    evaluationFields: { prefix: 'workshop_opinion', questions: 'workshop_opinions', answers: 'opinions' },
    createContent: () => ({
      activities: createActivities(1, [createTestOrQuiz('conventional_test', 'Open or closed?', { minimum_score: 2 })]),
      evaluations: [{ ...createEvaluationForm(1, 'How was it?'), allowed_to_answer: true }],
    }),
  })

test('the shared routes work for a new content kind without changes', async () => {
  const state = createDemoState(600)
  const workshops = createWorkshopRepository()
  Object.assign(state.contentRepositories, { workshops: workshops })
  const app = new Hono().use(createApiMiddleware(state))
  for (const createRoutes of [
    createContentRoutes,
    createEnrolmentRoutes,
    createTestAndQuizRoutes,
    createEvaluationRoutes,
  ])
    app.route('/', createRoutes(state))
  const headers = {
    authorization: `Bearer ${state.startSession(state.users.ana).access_token}`,
    'content-type': 'application/json',
  }
  const sendRequest = async (path: string, body?: object) => {
    const response = await app.request(
      path,
      body ? { method: 'POST', body: JSON.stringify(body), headers } : { headers },
    )
    return response.json()
  }

  expect(await sendRequest('/workshops/?page=1&search=&status=8')).toMatchObject({
    count: 1,
    results: [{ title: 'Ropes' }],
  })
  expect(await sendRequest('/workshops/2/join/', { receive_notifications: 'true' })).toEqual({
    orientation: 'no_vacancy',
  })
  expect(await sendRequest('/trail/5/workshops/1/join/', { receive_notifications: 'true' })).toEqual({
    orientation: 'subscribed',
  })
  expect(await sendRequest('/workshops/mine/')).toMatchObject([{ id: 1, seats: 0 }])
  expect(await sendRequest('/workshops/1/join/', { receive_notifications: 'false' })).toEqual({
    orientation: 'unsubscribed',
  })

  const { workshop_test_questions: questions } = await sendRequest('/workshops/1/test/101/')
  const answers = questions.map(
    ({ id, workshop_test_question_answers: answers }: Record<string, { id: number }[]>) => ({
      question_id: id,
      answer_id: answers!.find((answer) => isCorrectAnswerId(answer.id))!.id,
    }),
  )
  expect(await sendRequest('/workshops/1/test/101/submit/', { answers })).toMatchObject({ status: 1, score: 2 })
  expect(workshops.getContent(workshops.find(1)).activities[0]!.is_approved).toBe(true)

  const [{ id: evaluationId, workshop_opinions: evaluationQuestions }] = await sendRequest('/workshops/1/opinions/')
  await sendRequest(`/workshops/1/opinions/${evaluationId}/submit/`, {
    opinions: evaluationQuestions.map(({ id }: { id: number }) => ({ id, workshop_opinion_user_answer_question: 9 })),
  })
  expect(workshops.getContent(workshops.find(1)).evaluations[0]).toMatchObject({
    answered: true,
    questions: [{ answer: 9 }, { answer: 9 }, { answer: 9 }],
  })
})
