import { type App, computed, shallowRef } from 'vue'
import type { MessageKey } from './message_key'
import { type Messages, translate, type Values } from './translate'

export type { MessageKey, Values }
export type Locale = 'pt-BR' | 'en-US' | 'es-ES' | 'fr-FR'

const load: Record<Locale, () => Promise<{ default: Messages }>> = {
  'pt-BR': () => import('./pt-BR'),
  'en-US': () => import('./en-US'),
  'es-ES': () => import('./es-ES'),
  'fr-FR': () => import('./fr-FR'),
}

const shown = shallowRef<{ locale: Locale; messages: Messages }>({ locale: 'pt-BR', messages: {} })
let newestCall = 0

export const currentLocale = computed(() => shown.value.locale)

/** Loads the locale's texts, then shows them everywhere at once. The newest call wins. */
export async function setLocale(locale: Locale) {
  const call = ++newestCall
  const { default: messages } = await load[locale]()
  if (call === newestCall) shown.value = { locale, messages }
}

/** The text of a key in the shown language. */
export const t = (key: MessageKey, values?: Values) => translate(shown.value.messages, key, values)

/** The singular or plural text for a count. The number itself is not part of the text. */
export const tCount = (key: MessageKey, count: number, values?: Values) => t(key, { ...values, count })

/** A text from the server or the firm: where it is a key, its text, else as it was written. */
export const serverText = (text: string | null | undefined, values?: Values) => translate(shown.value.messages, text, values)

/** Makes `t` and `serverText` known to all templates. */
export function installCatalogue(application: App) {
  Object.assign(application.config.globalProperties, { $t: t, $st: serverText })
}

declare module 'vue' {
  interface ComponentCustomProperties {
    $t: typeof t
    $st: typeof serverText
  }
}
