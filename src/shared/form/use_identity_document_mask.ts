import { computed, type Ref, toRaw } from 'vue'
import { $mask } from '@/core/helpers/document_masks'

/**
 * Returns the input mask for the number of an identity document. Use the mask in the `key` of the
 * input field, so that Vue creates a new field for a new mask. An existing field would truncate the
 * number.
 */
export const useIdentityDocumentMask = (
  formValues: { document: string | null },
  country: Ref<{ code?: string } | undefined>,
  isMaskEnabled: Ref<boolean>,
) =>
  computed(() => {
    // `toRaw` prevents the mask from changing while the user types.
    const { document } = toRaw(formValues)
    const code = country.value?.code
    // If the number is invalid for the country, use no mask, because a mask would truncate the number.
    return document && $mask.validateDocument(document, code, isMaskEnabled.value)
      ? undefined
      : $mask.document({ code, config: isMaskEnabled.value })
  })
