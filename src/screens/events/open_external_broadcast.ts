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
  const [branch] = getter('common/user_branches') as { name?: string }[]
  // For users without a branch, send the name of the platform instead.
  const branchName = branch?.name || t('project_name')
  // The external site defines the names of these parameters.
  const query = [
    `Std1=${encodeURIComponent(names[0] ?? '')}`,
    `Std2=${encodeURIComponent(names.at(-1) ?? '')}`,
    `Std3=${encodeURIComponent(branchName.replace(/\s/g, ''))}`,
    `Std4=${encodeURIComponent(getter('common/email'))}`,
  ].join('&')

  const url = addMissingProtocol(embed)
  const separator = url.includes('?') ? '&' : '?'
  const hasOpened = openLink(url + separator + query)
  if (!hasOpened) return notify('negative', 'an_unexpected_error_has_occurred_try_again')
  reportExternalWebinarOpened({ id, ...(trailId && { id_trail: String(trailId) }) }).catch(logError)
}
