import { ref, shallowRef, watch } from 'vue'
import { type Fields, type RealtimeService, withServerTime } from './service'

// The demo academy sends all documents that the user may read over one open line, and then each change:
// every line of text is a JSON object. The first one names the user.

const address = '/academy/realtime/'
const pause = () => new Promise((resolve) => setTimeout(resolve, 500))

/** Null stands for a document that has gone. */
type Documents = Record<string, Fields | null>

interface Message {
  userId?: string
  documents: Documents
}

async function* readMessages(token: string, signal: AbortSignal): AsyncGenerator<Message> {
  const answer = await fetch(address, { headers: { authorization: `Bearer ${token}` }, signal })
  if (!answer.ok) throw new Error(`The academy refuses live documents: ${answer.status}`)
  const reader = answer.body!.getReader()
  const decoder = new TextDecoder()
  let text = ''
  for (;;) {
    const { done, value } = await reader.read()
    if (done) return
    const lines = (text + decoder.decode(value, { stream: true })).split('\n')
    text = lines.pop()!
    for (const line of lines) yield JSON.parse(line)
  }
}

export async function connect(): Promise<RealtimeService> {
  const documents = shallowRef<Documents>({})
  const isConnected = ref(false)
  let line = new AbortController()
  let token = ''
  let lastWrite: Promise<unknown> = Promise.resolve()

  /** Fails only when the first try does; a line that breaks later is opened again. */
  async function keepLine({ signal }: AbortController, onUser: (id: string) => void) {
    let isSignedIn = false
    while (!signal.aborted) {
      try {
        const outage = new AbortController()
        window.addEventListener('offline', () => outage.abort(), { once: true })
        for await (const { userId, documents: changed } of readMessages(token, AbortSignal.any([signal, outage.signal]))) {
          documents.value = userId ? changed : { ...documents.value, ...changed }
          if (!userId) continue
          isSignedIn = isConnected.value = true
          onUser(userId)
        }
      } catch (error) {
        if (!isSignedIn) throw error
      }
      if (signal.aborted) return
      isConnected.value = false
      await pause()
    }
  }

  async function signOut() {
    line.abort()
    isConnected.value = false
    documents.value = {}
  }

  async function signIn(given: string) {
    await signOut()
    token = given
    line = new AbortController()
    return new Promise<string>((resolve, reject) => void keepLine(line, resolve).catch(reject))
  }

  /** One after another, so that what was written last also stands last. Without a connection all wait for it. */
  function send(path: string, fields: Fields, isNew: boolean) {
    const headers = { authorization: `Bearer ${token}`, 'content-type': 'application/json' }
    const body = JSON.stringify({ path, fields: withServerTime(fields, { serverTime: true }), isNew })
    const sending = lastWrite.then(async () => {
      let answer: Response | undefined
      while (!(answer = await fetch(address, { method: 'POST', headers, body }).catch(() => undefined))) await pause()
      if (!answer.ok) throw new Error(`The academy refuses to write a live document: ${answer.status}`)
    })
    lastWrite = sending.catch(() => {})
    return sending
  }

  function inCollection(path: string, by: string, direction: number) {
    const value = (fields: Fields) => fields[by] as string | number
    return Object.entries(documents.value)
      .flatMap(([name, fields]) => (fields && name.slice(0, name.lastIndexOf('/')) === path && by in fields ? [fields] : []))
      .sort((a, b) => (value(a) < value(b) ? -direction : direction))
  }

  const always = { immediate: true, flush: 'sync' } as const

  return {
    signIn,
    resume: signIn,
    signOut,
    watchDocument: (path, handler) => watch(() => documents.value[path] ?? undefined, (fields) => handler(fields), always),
    watchCollection: (path, { by, descending }, handler) => watch(() => inCollection(path, by, descending ? -1 : 1), (found) => handler(found), always),
    watchConnection: (handler) => watch(isConnected, (is) => handler(is), always),
    write: (path, fields) => send(path, fields, false),
    add: (path, fields) => send(path, fields, true),
  }
}
