import { expect, test } from 'vitest'
import { certificatesOf } from './learning_modules'
import { bestAndOwn, rank } from './ranking'

const users = [['A', 10], ['B', 30], ['C', 20], ['D', 30], ['E (sales)', undefined], ['F', 5]].map(([n, s], index) => ({ i: index + 1, n: String(n), s: s as number | undefined }))

test('equal scores keep their order, and the learner’s own row follows from place 6 on', () => {
  const rows = rank(users, () => '')
  expect(rows.map(({ name, place }) => `${place}${name}`)).toEqual(['1B', '2D', '3C', '4A', '5F', '6E'])
  expect([5, 6, 99].map((own) => bestAndOwn(rows, own).map(({ place }) => place))).toEqual([[1, 2, 3, 4, 5, 6], [1, 2, 3, 4, 5], [1, 2, 3, 4, 5]])
})

test('certificates of all kinds: the newest first, among equal dates webinars before courses', () => {
  const entry = (stem: string, id: number, result_date: string) => ({ [`${stem}_id`]: id, [`${stem}_title`]: `${stem} ${id}`, result_date })
  const certificates = certificatesOf({
    group_trainings: [entry('group_training', 1, '2025-01-02T00:00:00Z'), entry('group_training', 2, '2025-03-01T00:00:00Z')],
    webcasts: [entry('webcast', 1, '2025-01-02T00:00:00Z')],
    presential_events: [entry('presential_event', 1, '2025-01-02T00:00:00Z')],
  })
  expect(certificates.map(({ title }) => title)).toEqual(['group_training 2', 'webcast 1', 'presential_event 1', 'group_training 1'])
})
