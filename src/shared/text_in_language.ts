import type { LocalizedText } from '@/api/agreements'
import type { Id } from '@/api/records'

/**
 * Returns the text in the given language, even if this text is empty. If there is none, returns the
 * first text with content.
 */
export function getTextInLanguage(texts: LocalizedText[], languageId: Id) {
  const textInLanguage = texts.find(({ language, body }) => String(language) === String(languageId) && body !== null)
  const firstText = texts.find(({ body }) => body)
  return (textInLanguage ?? firstText)?.body ?? ''
}
