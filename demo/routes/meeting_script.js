/** Simulates the script of the meeting service (Jitsi). Contains only the methods that the client calls. */
window.JitsiMeetExternalAPI = class {
  constructor(host, { parentNode, roomName, configOverwrite }) {
    this.handlers = {}
    this.frame = document.createElement('iframe')
    Object.assign(this.frame, {
      title: configOverwrite.subject ?? 'Meeting',
      allow: 'camera; microphone; fullscreen',
      style: 'border: 0; height: 100%; width: 100%',
    })
    // The room is a page on this server, so `host` isn't used.
    this.frame.src =
      '/academy/meeting/room/?' + new URLSearchParams({ room: roomName, title: configOverwrite.subject ?? '' })
    // Holds commands until the page in the frame reports `ready`, since messages sent earlier
    // would be lost. After that it is `undefined`, which tells `executeCommand` to send directly.
    this.queuedCommands = []
    this.onMessage = ({ source, data }) => {
      // The window receives messages from other frames too, so only those from this meeting's
      // frame count.
      if (source !== this.frame.contentWindow) return
      if (data.event === 'ready') {
        for (const command of this.queuedCommands) source.postMessage(command, '*')
        this.queuedCommands = undefined
      }
      for (const handler of this.handlers[data.event] ?? []) handler(data.details ?? {})
    }
    addEventListener('message', this.onMessage)
    parentNode.append(this.frame)
  }
  addListener(event, handler) {
    ;(this.handlers[event] ??= []).push(handler)
  }
  executeCommand(name, value) {
    if (this.queuedCommands) this.queuedCommands.push({ name, value })
    else this.frame.contentWindow.postMessage({ name, value }, '*')
  }
  /**
   * The listener sits on the window, so removing the frame alone would leave it, and this object,
   * in place.
   */
  dispose() {
    removeEventListener('message', this.onMessage)
    this.frame.remove()
  }
}
