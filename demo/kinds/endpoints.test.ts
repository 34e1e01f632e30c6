// @vitest-environment node
import { expect, it } from 'vitest'
import { getEndpointPath } from '@/api/endpoints'
import { createDemoState } from '../state'

const { courses, presentials, webinars, live_classes } = createDemoState(600)
const commonOperations = ['record', 'activities', 'evaluations', 'materials', 'materialDownload'] as const
const eventOperations = [...commonOperations, 'registration', 'certificate'] as const

it.each([
  ['course', courses, [...commonOperations, 'material', 'progress']],
  ['presentials', presentials, [...eventOperations, 'material', 'session']],
  ['webinars', webinars, [...eventOperations, 'chat']],
  ['live_classes', live_classes, eventOperations],
] as const)(
  'the client and the demo server use the same URLs, also inside a trail: %s',
  (kind, repository, operations) => {
    const { urls } = repository.options
    const getClientPath = getEndpointPath as (kind: string, operation: string, ids: object) => string
    for (const operation of operations) {
      const paths = [{}, { id_trail: 1 }].map((ids) => getClientPath(kind, operation, ids))
      expect(paths, operation).toEqual(urls[operation])
    }
  },
)
