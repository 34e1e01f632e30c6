import { expect, it } from 'vitest'
import { nextTick, reactive } from 'vue'
import type { RegistrationSettings } from '@/api/records'
import { dispatch } from '@/core/state'
import type { ProfileFormValues } from './profile_values'
import { useDocumentField } from './use_document_field'

it('on a platform with only one country, users can enter their document, and it belongs to this country', async () => {
  dispatch('params/SET_PARAMS', [[], [], { use_document_mask: true } as RegistrationSettings, [], [], 0, []])
  dispatch('site_lists/SET_LISTS', [{ countries: [{ value: 7, label: 'brazil', code: 'BRA' }] } as never])
  const values = reactive({ document: null, country_of_residence: null }) as unknown as ProfileFormValues
  const { needsCountryField, isWaitingForCountry } = useDocumentField(values, {} as never)
  expect([needsCountryField.value, isWaitingForCountry.value]).toEqual([false, false])
  values.document = '935.411.347-80'
  await nextTick()
  expect(values.country_of_residence).toBe(7)
})

it('if a company doesn’t use input masks, users can enter their document without selecting a country', () => {
  dispatch('params/SET_PARAMS', [[], [], { use_document_mask: false } as RegistrationSettings, [], [], 0, []])
  dispatch('site_lists/SET_LISTS', [{ countries: [{ value: 7 }, { value: 8 }] } as never])
  const values = reactive({ document: null, country_of_residence: null }) as unknown as ProfileFormValues
  const { needsCountryField, isWaitingForCountry } = useDocumentField(values, {} as never)
  expect([needsCountryField.value, isWaitingForCountry.value]).toEqual([false, false])
})
