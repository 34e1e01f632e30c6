import { type App, computed, shallowRef } from 'vue'
import type { Locale } from './locales'
import type { MessageKey } from './message_key'
import { type Messages, translate, type Values } from './translate'

export type { Locale, MessageKey, Values }

// Every locale comes in two parts, since the sign-in page has to be light: it needs only the first.
type Part = () => Promise<{ default: Record<string, Messages> }>
const firstParts = import.meta.glob('./*/first.ts') as Record<string, Part>
const otherParts = import.meta.glob('./*/rest.ts') as Record<string, Part>

const noTexts: Messages = {}
const shown = shallowRef<{ locale: Locale; messages: Messages; isWhole: boolean }>({ locale: 'pt-BR', messages: noTexts, isWhole: false })
let newest: { locale: Locale; isWhole: boolean } = shown.value

async function load(locale: Locale, isWhole: boolean) {
  const call = newest = { locale, isWhole }
  const { locale: shownLocale, isWhole: isWholeShown, messages } = shown.value
  // A new table of the same texts would draw every view again.
  if (messages !== noTexts && locale === shownLocale && isWhole === isWholeShown) return
  try {
    const parts = [firstParts[`./${locale}/first.ts`]!()]
    if (isWhole) parts.push(otherParts[`./${locale}/rest.ts`]!())
    // No key stands in two namespaces, so their order doesn't matter.
    const namespaces = (await Promise.all(parts)).flatMap((part) => Object.values(part.default))
    if (call === newest) shown.value = { ...call, messages: Object.assign({}, ...namespaces) }
  } catch (error) {
    // The next page must not ask for the lost language again.
    if (call === newest) newest = shown.value
    throw error
  }
}

export const currentLocale = computed(() => shown.value.locale)

/** Loads the locale's texts, then shows them everywhere at once. The newest call wins. */
export const setLocale = (locale: Locale) => load(locale, newest.isWhole)

let wholeLoad: Promise<void> | undefined

async function loadUntilWhole() {
  // Another language may be chosen meanwhile.
  while (!shown.value.isWhole) await load(newest.locale, true)
}

/** Loads what the sign-in page does without. Every other page waits for it. All callers share one load: two would go on outdating each other. */
export const loadAllTexts = () => (wholeLoad ??= loadUntilWhole().finally(() => { wholeLoad = undefined }))

/** The text of a key in the shown language. */
export const t = (key: MessageKey, values?: Values) => translate(shown.value.messages, key, values)

/** The singular or plural text for a count. The number itself is not part of the text. */
export const tCount = (key: MessageKey, count: number, values?: Values) => t(key, { ...values, count })

/** A text from the server or the firm: where it is a key, its text, else as it was written. */
export const serverText = (text: string | null | undefined, values?: Values) => translate(shown.value.messages, text, values)

/** Makes `t` and `serverText` known to all templates. */
export function installTexts(application: App) {
  Object.assign(application.config.globalProperties, { $t: t, $st: serverText })
}

declare module 'vue' {
  interface ComponentCustomProperties {
    $t: typeof t
    $st: typeof serverText
  }
}
