import type { ActivityRecord } from '@/api/activities'
import { t } from '@/texts'
import { showNotification } from '@/core/notify'
import { settings } from '@/core/settings'
import { getter } from '@/core/state'

/** The part of the Jitsi API that the app uses. */
export interface JitsiRoom {
  executeCommand: (name: string, value: unknown) => void
  addListener: (event: string, handler: (details: { displayName?: string }) => void) => void
  dispose: () => void
}
type JitsiWindow = { JitsiMeetExternalAPI: new (host: string, options: object) => JitsiRoom }

const config = {
  disableDeepLinking: true,
  prejoinPageEnabled: false,
  startWithAudioMuted: true,
  startWithVideoMuted: true,
  fileRecordingsEnabled: false,
  constraints: { video: { height: { ideal: 360, max: 480, min: 240 } } },
  disableKick: true,
}

const interfaceConfig = {
  SHOW_CHROME_EXTENSION_BANNER: false,
  DISPLAY_WELCOME_PAGE_CONTENT: false,
  LANG_DETECTION: true,
  CLOSE_PAGE_GUEST_HINT: false,
  HIDE_KICK_BUTTON_FOR_GUESTS: true,
  TOOLBAR_BUTTONS: [
    'microphone',
    'camera',
    'hangup',
    'closedcaptions',
    'fullscreen',
    'profile',
    'chat',
    'raisehand',
    'videoquality',
    'tileview',
  ],
}

/**
 * Opens the Jitsi room of a live class as an iframe in `container`. Jitsi's script has to be loaded before.
 * Calls `onLeave` when the user has left the room.
 */
export function openJitsiRoom(container: HTMLElement, activity: ActivityRecord, onLeave: () => void): JitsiRoom {
  const { JitsiMeetExternalAPI } = window as unknown as JitsiWindow
  const room = new JitsiMeetExternalAPI(settings.meetingHost, {
    parentNode: container,
    roomName: activity.code_room,
    userInfo: { email: '', displayName: '' },
    configOverwrite: { ...config, subject: activity.title },
    interfaceConfigOverwrite: interfaceConfig,
  })
  room.executeCommand('email', getter('common/email'))
  room.executeCommand('displayName', getter('common/full_name'))
  room.addListener('participantJoined', ({ displayName = '' }) => showJoinedMessage(displayName))
  room.addListener('readyToClose', onLeave)
  room.executeCommand('setVideoQuality', 360)
  return room
}

function showJoinedMessage(participantName: string) {
  // Don't use "positive" here, because such a message would remove earlier error messages.
  // All these messages share a group, because a new user gets one for each participant.
  showNotification('info', `${participantName} ${t('joined_the_class')}`, {
    type: 'positive',
    icon: 'fal fa-user-plus',
    position: 'left',
    group: 'joined',
  })
}
