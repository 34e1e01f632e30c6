import { computed, watch } from 'vue'
import { $mask } from '@/core/helpers/document_masks'
import { useGetter } from '@/core/state'
import { getIdentityDocumentError } from '@/shared/form/identity_document_error'
import { useIdentityDocumentMask } from '@/shared/form/use_identity_document_mask'
import type { UniqueFieldCheck } from '@/shared/form/use_unique_field_check'
import type { ProfileFormValues } from './profile_values'

/**
 * The field for the number of the user's identity document. If the tenant has turned on input masks,
 * the mask depends on the user's country of residence.
 */
export function useDocumentField(values: ProfileFormValues, uniqueFields: UniqueFieldCheck) {
  const registrationSettings = useGetter('params/register')
  const usesMask = computed(() => Boolean(registrationSettings.value.use_document_mask))

  const countries = useGetter('site_lists/countries')
  const hasOnlyOneCountry = computed(() => countries.value.length === 1)
  const country = computed(() => {
    if (hasOnlyOneCountry.value) return countries.value[0]
    return countries.value.find(({ value }) => String(value) === String(values.country_of_residence))
  })
  watch(
    () => values.document,
    () => {
      // If there is only one country, the form has no field for it. So the country is set together with the document.
      if (hasOnlyOneCountry.value) values.country_of_residence = country.value!.value!
    },
  )

  /**
   * Formats the document number. The field may have had no mask while the user typed the number,
   * because the user selected the country later.
   */
  function formatDocument() {
    if (usesMask.value && values.document) values.document = $mask.write(values.document, country.value?.code)
  }

  return {
    mask: useIdentityDocumentMask(values, country, usesMask),
    /** Whether the form shows the field in which the user selects the country. */
    needsCountryField: computed(() => usesMask.value && countries.value.length > 1),
    /** Whether the user has to select a country before typing the number. */
    isWaitingForCountry: computed(() => usesMask.value && !country.value),
    getError: () => getIdentityDocumentError(values.document ?? '', uniqueFields, country.value, usesMask.value),
    formatDocument,
  }
}
