import { computed, type Ref, toRaw } from 'vue'
import { $mask } from '@/core/helpers/document_masks'

/**
 * Returns the input mask for the number of an identity document. Use the mask in the `key` of the
 * input field, so that Vue creates a new field for a new mask. An existing field would truncate the
 * number.
 */
export function useIdentityDocumentMask(
  formValues: { document: string | null },
  country: Ref<{ code?: string } | undefined>,
  isMaskEnabled: Ref<boolean>,
) {
  return computed(() => {
    // The mask must not change while the user types. `toRaw` reads the number without making the mask depend on it.
    const documentNumber = toRaw(formValues).document
    const countryCode = country.value?.code
    // `validateDocument` returns `true` for an invalid number.
    const isInvalid =
      Boolean(documentNumber) && $mask.validateDocument(documentNumber, countryCode, isMaskEnabled.value)
    // A mask would truncate an invalid number, such as one of another country.
    return isInvalid ? undefined : $mask.document({ code: countryCode, config: isMaskEnabled.value })
  })
}
