import type { CompanyProfile } from '@/api/registration'
import type { Id, NamedRecord } from '@/api/records'
import type { SelectOption } from '@/shared/form/select_options'

// Conversions between the server's records and the options of select fields.

export const toSelectOption = <T extends NamedRecord>(record: T): T & SelectOption => ({
  ...record,
  value: record.id,
  label: record.name,
})

/** Returns the name of a profile (a role) in the user's language, or its general name if there is no translation. */
export function getProfileLabel(
  { label, translations }: Pick<CompanyProfile, 'label' | 'translations'>,
  languageId: Id | null | undefined,
) {
  const translation = translations?.find(({ language_id }) => String(language_id) === String(languageId))
  return translation?.name ?? label
}

/** Returns the only item of a list. If the list has several items, the visitor has to choose. */
export const getOnlyItem = <Item>(items: Item[] | null | undefined) => (items?.length === 1 ? items[0] : undefined)
