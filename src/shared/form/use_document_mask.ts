import { computed, type Ref, toRaw } from 'vue'
import { $mask } from '@/core/helpers/document_masks'

/**
 * For the field of an identity document. None where the document that stands there is wrong for the country: it would be
 * shown cut. What is typed later changes nothing. With another mask comes another field, by its key: the same one would
 * cut its value, and write that.
 */
export const useDocumentMask = (values: { document: string | null }, country: Ref<{ code?: string } | undefined>, usesMask: Ref<boolean>) =>
  computed(() => {
    const { document } = toRaw(values)
    const code = country.value?.code
    return document && $mask.validateDocument(document, code, usesMask.value) ? undefined : $mask.document({ code, config: usesMask.value })
  })
