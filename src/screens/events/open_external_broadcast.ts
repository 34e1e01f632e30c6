import type { ActivityRecord } from '@/api/activities'
import { reportExternalWebinarOpened } from '@/api/event_contents'
import { t } from '@/texts'
import { addMissingProtocol } from '@/core/helpers/add_missing_protocol'
import { openLink } from '@/core/helpers/open_link'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { getter } from '@/core/state'

/** Opens a broadcast on an external site. The user's name, branch and e-mail address are added to the URL. */
export function openExternalBroadcast({ id, embed }: ActivityRecord, trailId?: string | string[]) {
  const names = getter('common/full_name').trim().split(/\s+/)
  const [branch] = (getter('common/user_branches') ?? []) as { name?: string }[]
  // For users without a branch, send the name of the platform instead.
  const userDetails = [
    names[0],
    names.at(-1),
    (branch?.name || t('project_name')).replace(/\s/g, ''),
    getter('common/email'),
  ]
  const query = userDetails.map((value, index) => `Std${index + 1}=${encodeURIComponent(value ?? '')}`).join('&')
  const url = addMissingProtocol(embed)
  const hasOpened = openLink(`${url}${url.includes('?') ? '&' : '?'}${query}`)
  if (!hasOpened) return notify('negative', 'an_unexpected_error_has_occurred_try_again')
  reportExternalWebinarOpened({ id, ...(trailId && { id_trail: String(trailId) }) }).catch(logError)
}
