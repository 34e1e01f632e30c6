import { expect, it } from 'vitest'
import { loadAllTexts, setLocale } from '@/texts'
import { lockReason } from './lock'

const before = { is_hierarchy_blocked: true, parent_title: 'Safe on the shop floor' }
const later = { availability_date_block: true, availability_date: '2031-03-01T23:30:00Z' }

it.each([
  ['enrolment comes first', {}, { ...before, ...later }, true, 'You need to enroll'],
  ['then what has to be finished', { is_subscribed: true }, { ...before, ...later }, true, 'Safe on the shop floor'],
  ['then the date, in the trail’s own day', { is_self_subscribed: true }, later, true, '03-01-2031'],
  ['who must take it needs no enrolment', { is_mandatory: true }, {}, true, undefined],
  ['some firms know no enrolment', {}, {}, false, undefined],
])('%s', async (_, trail, content, usesSubscription, reason) => {
  await setLocale('en-US')
  await loadAllTexts()
  const shown = lockReason(trail, content, usesSubscription)
  if (reason) expect(shown).toContain(reason)
  else expect(shown).toBeUndefined()
})
