import { expect, it } from 'vitest'
import { effectScope, reactive, ref } from 'vue'
import type { RegistrationSettings } from '@/api/records'
import { dispatch } from '@/core/state'
import { createRegistrationFormValues, toRegistrationRequest, type Workplace } from './registration_request'
import { useRegistrationFields } from './use_registration_fields'

const workplace: Workplace = { country: 1, regionals: [], chain: null, store: null, profiles: {} }

it('employees without an e-mail address register with their document, and get the company’s default password', () => {
  // This company doesn't use input masks. So visitors can enter their document before they have selected a country.
  const fields = { name: true, name_mandatory: true, document: true, document_mandatory: true }
  const settings: Partial<RegistrationSettings> = { fields, use_document_mask: false }
  dispatch('params/SET_PARAMS', [[], [], settings as RegistrationSettings, [], [], 0, []])
  const values = reactive(createRegistrationFormValues())
  const { getErrors } = effectScope().run(() => useRegistrationFields(values, ref({})))!
  const getInvalidFields = () => Object.entries(getErrors()).flatMap(([name, error]) => (error ? [name] : []))
  expect(getInvalidFields()).toEqual(['full_name', 'document'])
  Object.assign(values, { full_name: 'Rui Campos', document: '93541134780' })
  expect(getInvalidFields()).toEqual([])
  // With an empty password, the server would reject the request.
  expect(toRegistrationRequest(values, workplace, settings, 1)).not.toHaveProperty('password')
})

it('a company can give all new users the same role, with or without a store', () => {
  const settings = { fields: { company: true }, use_default_profile: true, default_profile_id: 9 }
  const getUserClients = (changes: Partial<Workplace>) =>
    toRegistrationRequest(createRegistrationFormValues(), { ...workplace, ...changes }, settings, 1).user_clients
  expect(getUserClients({})).toEqual([{ country: 1, profile: 9 }])
  const clients = [5, 6].map((id) => ({ id, name: `Company ${id}` }))
  expect(getUserClients({ store: { id: 3, name: 'Aurora Rio', clients }, profiles: { 5: 2 } })).toEqual([
    { client: 5, country: 1, profile: 9 },
    { client: 6, country: 1, profile: 9 },
  ])
})
