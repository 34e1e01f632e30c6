import type { RealtimeDocumentFields } from './service'

// The connection to the demo server's realtime documents. The server keeps one response open and sends a JSON object per
// line: first the user's id and all documents that the user may read, then each change.

export const realtimeUrl = '/academy/realtime/'
export const waitForRetry = () => new Promise((resolve) => setTimeout(resolve, 500))

/** The fields of each document, by its path. `null` means that the document has been deleted. */
export type Documents = Record<string, RealtimeDocumentFields | null>

export interface Message {
  /** Only in the first message, which contains all documents. Later messages contain only the changed documents. */
  userId?: string
  documents: Documents
}

/** Aborts the request when the user signs out, and also when the device goes offline: browsers keep an open response then. */
function createRequestSignal(signOutSignal: AbortSignal) {
  // `AbortSignal.any` would be shorter, but older versions of Safari don't have it.
  const request = new AbortController()
  const abort = () => request.abort()
  signOutSignal.addEventListener('abort', abort, { once: true })
  window.addEventListener('offline', abort, { once: true })
  return request.signal
}

/** Returns the messages of one response, until the connection is lost. */
async function* readMessages(token: string, signal: AbortSignal): AsyncGenerator<Message> {
  const response = await fetch(realtimeUrl, { headers: { authorization: `Bearer ${token}` }, signal })
  if (!response.ok)
    throw new Error(`The demo server has rejected the connection for realtime documents: ${response.status}`)
  const reader = response.body!.getReader()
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

/**
 * Receives messages until `signOutSignal` is aborted. Reconnects if the connection is lost. Throws only if the first
 * attempt fails, for example because the server has rejected the token.
 */
export async function receiveMessages(
  token: string,
  signOutSignal: AbortSignal,
  onMessage: (message: Message) => void,
  onConnectionLost: () => void,
) {
  let hasReceivedMessage = false
  while (!signOutSignal.aborted) {
    try {
      for await (const message of readMessages(token, createRequestSignal(signOutSignal))) {
        hasReceivedMessage = true
        onMessage(message)
      }
    } catch (error) {
      if (!hasReceivedMessage) throw error
    }
    if (signOutSignal.aborted) return
    onConnectionLost()
    await waitForRetry()
  }
}
