import { computed, watch } from 'vue'
import { $mask } from '@/core/helpers/document_masks'
import { useGetter } from '@/core/state'
import { useIdentityDocumentMask } from '@/shared/form/use_identity_document_mask'
import type { ProfileFormValues } from './profile_values'

/**
 * The field for the number of the user's identity document. If the tenant has turned on input masks,
 * the mask depends on the user's country of residence.
 */
export function useDocumentField(values: ProfileFormValues) {
  const countries = useGetter('site_lists/countries')
  const registrationSettings = useGetter('params/register')
  const usesMask = computed(() => Boolean(registrationSettings.value.use_document_mask))

  const onlyCountry = computed(() => (countries.value.length === 1 ? countries.value[0] : undefined))
  const selectedCountry = computed(() =>
    countries.value.find(({ value }) => String(value) === String(values.country_of_residence)),
  )
  const country = computed(() => onlyCountry.value ?? selectedCountry.value)
  // If there is only one country, the form has no country field. So set that country when the user
  // changes the document number.
  watch(
    () => values.document,
    () => {
      if (onlyCountry.value) values.country_of_residence = onlyCountry.value.value!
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
    country,
    usesMask,
    mask: useIdentityDocumentMask(values, country, usesMask),
    needsCountryField: computed(() => usesMask.value && countries.value.length > 1),
    isWaitingForCountry: computed(() => usesMask.value && !country.value),
    formatDocument,
  }
}
