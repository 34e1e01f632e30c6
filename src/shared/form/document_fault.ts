import { t } from '@/texts'
import { $mask } from '@/core/helpers/document_masks'
import type { useTakenCheck } from './use_taken_check'

interface Country {
  /** Three letters. */
  code?: string
}

/** What is wrong with an identity document. Nothing is before the server has been asked about it. */
export function documentFault(document: string, check: ReturnType<typeof useTakenCheck>, country: Country | undefined, usesMask = false) {
  if (!check.isChecked(document)) return undefined
  if ($mask.validateDocument(document, country?.code, usesMask)) return t('invalid_document')
  return check.isTaken(document) ? t('document_not_unique') : undefined
}
