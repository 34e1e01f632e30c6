import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useRegistrationNumberCheck } from './use_registration_number_check'

/** The partner's responses that are still pending, by registration number. */
const respond: Record<string, (result: { fullName?: string; error?: string }) => void> = {}
vi.mock('./check_registration_number', () => ({
  checkRegistrationNumber: (_partner: string, number: string) =>
    new Promise((resolve) => {
      respond[number] = resolve
    }),
}))

it('if the response for an earlier registration number arrives last, the name of its owner is ignored', async () => {
  const values = { register: 'Q-100', full_name: '' }
  const { checkNumber } = effectScope().run(() => useRegistrationNumberCheck('academiaquinlock', values))!
  const earlierCheck = checkNumber()
  values.register = 'Q-200'
  const latestCheck = checkNumber()
  respond['Q-200']!({ fullName: 'Rui Campos' })
  await latestCheck
  respond['Q-100']!({ fullName: 'Helena Torres' })
  await earlierCheck
  expect(values.full_name).toBe('Rui Campos')
})

it('a name that the visitor has typed is only replaced after a change of the number', async () => {
  const values = { register: 'Q-100', full_name: '' }
  const { checkNumber } = effectScope().run(() => useRegistrationNumberCheck('academiaquinlock', values))!
  const failedCheck = checkNumber()
  values.full_name = 'Hel'
  respond['Q-100']!({ error: 'No connection' })
  await failedCheck
  const repeatedCheck = checkNumber()
  respond['Q-100']!({ fullName: 'Helena Torres' })
  await repeatedCheck
  expect(values.full_name).toBe('Hel')

  values.register = 'Q-200'
  const checkOfOtherNumber = checkNumber()
  respond['Q-200']!({ fullName: 'Rui Campos' })
  await checkOfOtherNumber
  expect(values.full_name).toBe('Rui Campos')
})
