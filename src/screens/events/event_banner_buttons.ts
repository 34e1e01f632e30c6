import type { EventKind, LiveClassRecord, PresentialEventRecord, WebcastRecord } from '@/api/events'
import { classStatuses, externalWebcastType, liveEventStatuses } from '@/api/status_codes'
import type { TextKey } from '@/texts'
import { lateRegistrationMinutes } from '@/content/events/event_registration'
import { type EventPageData, getEventRegistrationState } from './event_page_data'

// The buttons and status labels on an event's banner, except the certificate button.

interface LabelWithColor {
  label: TextKey
  color: string
}

export interface EventBannerButton extends LabelWithColor {
  /**
   * What a click opens: the broadcast, or the dialog to register or unregister. `undefined` for a
   * label without a click.
   */
  opens?: 'registration' | 'broadcast'
  disabled?: boolean
}

const minutesPerDay = 24 * 60

const withColor = (label: TextKey, color: string): LabelWithColor => ({ label, color })
const continueButton = { ...withColor('continue', 'primary'), opens: 'broadcast' } as const

// --- Face-to-face classes ---

const classStatusLabels: Record<number, LabelWithColor | undefined> = {
  [classStatuses.scheduled]: withColor('scheduled', 'grey-6'),
  [classStatuses.inProgress]: withColor('in_progress', 'positive'),
  [classStatuses.awaitingResults]: withColor('awaiting_results', 'info'),
  [classStatuses.rejected]: withColor('reproved', 'negative'),
  [classStatuses.cancelled]: withColor('canceled', 'negative'),
  [classStatuses.finished]: withColor('finished', 'positive'),
  [classStatuses.template]: withColor('model', 'grey-6'),
}

function getClassStatusLabel({ status, event_dates: [firstSession] }: PresentialEventRecord, now: Date) {
  if (status === classStatuses.intermission)
    return new Date(firstSession!.hr_end) > now
      ? withColor('in_progress', 'positive')
      : withColor('intermission', 'warning')
  return classStatusLabels[status] ?? withColor('pre_scheduled', 'grey-6')
}

/** Labels of the registration button after the start of a class, by the class's status. */
const startedClassLabels: Record<number, LabelWithColor | undefined> = {
  [classStatuses.scheduled]: withColor('in_progress', 'positive'),
  [classStatuses.inProgress]: withColor('in_progress', 'positive'),
  [classStatuses.intermission]: withColor('intermission', 'warning'),
  [classStatuses.awaitingResults]: withColor('awaiting_results', 'info'),
}

function getClassButtons(pageData: EventPageData): EventBannerButton[] {
  const event = pageData.event as PresentialEventRecord
  const { registered, full, invitedOnly, result, minutesToStart, isToday } = getEventRegistrationState(pageData)
  const hasStarted = minutesToStart < 0
  const hasJustStarted = hasStarted && isToday && minutesToStart >= -lateRegistrationMinutes
  if (result) return []
  if (hasStarted && !hasJustStarted) return registered ? [getClassStatusLabel(event, pageData.now)] : []
  const hasNoDate = Number.isNaN(minutesToStart)
  if (hasNoDate) return []

  function getLabel(): LabelWithColor {
    if (!registered && full) return withColor('no_vacancy', 'negative')
    if (hasStarted) {
      const startedLabel = startedClassLabels[event.status]
      if (registered) return startedLabel ?? withColor(getClassStatusLabel(event, pageData.now).label, 'negative')
      return withColor(
        event.status === classStatuses.inProgress ? 'subscribe' : 'transmission_finished',
        startedLabel?.color ?? 'negative',
      )
    }
    if (invitedOnly) return withColor('registered', 'positive')
    return registered ? withColor('unsubscribe', 'secondary') : withColor('subscribe', 'primary')
  }
  const canChangeRegistration = !invitedOnly && (registered || !full)
  return [{ ...getLabel(), opens: canChangeRegistration ? 'registration' : undefined }]
}

// --- Webinars ---

function getWebinarButtons(pageData: EventPageData): EventBannerButton[] {
  const { status, webcast_type } = pageData.event as WebcastRecord
  const { registered, result, minutesToStart } = getEventRegistrationState(pageData)
  // Users open a broadcast on an external site from its card, not from the banner.
  if (result || webcast_type === externalWebcastType) return []
  const isLive = status === liveEventStatuses.live || (status === liveEventStatuses.scheduled && pageData.isInTrail)

  function getMainButton(): EventBannerButton {
    if (!registered) return { ...withColor('subscribe', 'primary'), opens: 'registration' }
    if (minutesToStart >= 0) return { ...withColor('unsubscribe', 'secondary'), opens: 'registration' }
    const label = isLive && minutesToStart > -minutesPerDay ? 'live' : 'watch'
    return { ...withColor(label, isLive ? 'positive' : 'negative'), opens: 'broadcast' }
  }
  const hasContinueButton = registered && pageData.liveStatus !== liveEventStatuses.live && minutesToStart <= 10
  return [...(hasContinueButton ? [continueButton] : []), getMainButton()]
}

// --- Live classes ---

function getLiveClassButtons(pageData: EventPageData): EventBannerButton[] {
  const { status } = pageData.event as LiveClassRecord
  const { registered, full, invitedOnly, result, minutesToStart, isToday } = getEventRegistrationState(pageData)
  if (result) return []
  const hasStarted = minutesToStart < 0
  const canStillRegister = minutesToStart >= -lateRegistrationMinutes

  function getLabel(): LabelWithColor {
    if (!registered && full) return withColor('no_vacancy', 'negative')
    const startedColor = status === liveEventStatuses.live ? 'positive' : 'negative'
    if (hasStarted && registered)
      return withColor(status === liveEventStatuses.live ? 'live' : 'transmission_finished', startedColor)
    if (invitedOnly) return withColor('registered', hasStarted ? startedColor : 'positive')
    if (registered) return withColor('unsubscribe', 'secondary')
    return withColor(canStillRegister ? 'subscribe' : 'done', hasStarted ? startedColor : 'primary')
  }
  function getClickTarget() {
    if (!registered && full) return undefined
    if (registered && hasStarted && minutesToStart > -minutesPerDay) return 'broadcast'
    return !invitedOnly && canStillRegister ? 'registration' : undefined
  }
  const hasContinueButton =
    registered && status !== (pageData.isMobile ? liveEventStatuses.ended : liveEventStatuses.live)
  const isTooEarly = status === liveEventStatuses.live && minutesToStart > lateRegistrationMinutes
  const hasMainButton = pageData.liveStatus === liveEventStatuses.live && (!hasStarted || isToday)
  return [
    ...(hasContinueButton ? [{ ...continueButton, disabled: pageData.isMobile && isTooEarly }] : []),
    ...(hasMainButton ? [{ ...getLabel(), opens: getClickTarget() } as const] : []),
  ]
}

const buttonGetters: Record<EventKind, (pageData: EventPageData) => EventBannerButton[]> = {
  presentials: getClassButtons,
  webinars: getWebinarButtons,
  live_classes: getLiveClassButtons,
}

export const getEventBannerButtons = (pageData: EventPageData): EventBannerButton[] =>
  buttonGetters[pageData.kind](pageData)
