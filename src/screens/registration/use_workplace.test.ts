import { expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import type { RegistrationSettings } from '@/api/records'
import { dispatch } from '@/core/state'
import { useWorkplace } from './use_workplace'

const store = { id: 5, name: 'Norte Tijuca' }
vi.mock('@/api/registration', () => ({
  readChains: () => [{ id: 2, name: 'Norte group' }],
  readStoresOfChain: () => [store],
  readStore: () => ({ ...store, clients: [{ id: 9, name: 'Norte', profiles: [{ value: 1, label: 'Sales' }] }] }),
}))

it('the only chain, its only store and the only profile are selected, because their fields are disabled', async () => {
  const settings: Partial<RegistrationSettings> = { fields: { company: true } }
  dispatch('params/SET_PARAMS', [[], [], settings as RegistrationSettings, [], [], 0, []])
  const { values, loadChainsAndRegionals } = effectScope().run(() => useWorkplace(ref([])))!
  await loadChainsAndRegionals()
  expect(values).toMatchObject({ chain: 2, store, profiles: { 9: 1 } })
})
