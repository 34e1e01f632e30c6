import { t } from '@/texts'
import { $mask } from '@/core/helpers/document_masks'
import type { useUniqueFields } from './use_unique_fields'

interface Country {
  /** Three letters. */
  code?: string
}

/** What is wrong with an identity document. Nothing is before the server has been asked about it. */
export function documentFault(document: string, unique: ReturnType<typeof useUniqueFields>, country: Country | undefined, usesMask = false) {
  if (!unique.isChecked('document')) return undefined
  if ($mask.validateDocument(document, country?.code, usesMask)) return t('invalid_document')
  return unique.isTaken('document') ? t('document_not_unique') : undefined
}
