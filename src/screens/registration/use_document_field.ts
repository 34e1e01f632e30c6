import { computed, type Ref } from 'vue'
import type { Id } from '@/api/records'
import { stripIdentityNumberPunctuation } from '@/core/helpers/document_masks'
import { useGetter } from '@/core/state'
import { getIdentityDocumentError } from '@/shared/form/identity_document_error'
import { useIdentityDocumentMask } from '@/shared/form/use_identity_document_mask'
import type { UniqueFieldCheck } from '@/shared/form/use_unique_field_check'
import type { RegistrationFormValues } from './registration_request'

/**
 * The field for the number of the visitor's identity document. If the company has turned on input masks, the mask
 * depends on the visitor's country of residence.
 */
export function useDocumentField(
  values: RegistrationFormValues,
  countries: Ref<{ id: Id; code: string }[]>,
  uniqueFields: UniqueFieldCheck,
) {
  const settings = useGetter('params/register')
  const usesMask = computed(() => Boolean(settings.value.use_document_mask))
  const country = computed(() => countries.value.find(({ id }) => id === values.user_country))
  const mask = useIdentityDocumentMask(values, country, usesMask)

  /**
   * If the field had no mask while the visitor typed the number, the number may contain punctuation. In countries
   * without a mask, keep the punctuation, because it may be part of the number.
   */
  function removePunctuation() {
    const isCountryWithoutMask = mask.value === ''
    if (!isCountryWithoutMask) values.document = stripIdentityNumberPunctuation(values.document)
  }

  return {
    mask,
    /** Whether the form has a field for the country. If there is only one country, the form selects it automatically. */
    needsCountryField: computed(() => usesMask.value && countries.value.length > 1),
    /** Whether the visitor has to select a country before typing the number. */
    isWaitingForCountry: computed(() => usesMask.value && !country.value),
    getError: () => getIdentityDocumentError(values.document, uniqueFields, country.value, usesMask.value),
    removePunctuation,
  }
}
