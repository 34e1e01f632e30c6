import { checkPartnerRegistrationNumber } from '@/api/partners'
import { t } from '@/texts'
import { getErrorResponse } from '@/core/http'
import { logError } from '@/core/reporting/log_error'
import { getter } from '@/core/state'
import { waitForTenantConfiguration } from '@/session/tenant_configuration'
import { withTimeout } from '@/shared/with_timeout'

// A trade partner knows its sellers by a registration number. Only these sellers may create an account.

interface CheckResult {
  /** Why the visitor can't register with this number. */
  error?: string
  /**
   * The new text of the name field: the visitor's name, or an empty text if the partner has rejected the number. If the
   * check itself has failed, this is `undefined`, and the field keeps its text.
   */
  fullName?: string
}

const tradePartnerSlugs = ['academiazestrel', 'academiaquinlock']

/** Returns the partner's URL for the check. If only another trade partner has a URL, returns that URL. */
function getCheckUrl(partnerSlug: string) {
  const partners = (getter('params/login_oauth2') ?? []).filter(({ slug }) => tradePartnerSlugs.includes(slug))
  const partner = partners.find(({ slug }) => slug === partnerSlug) ?? partners[0]
  return partner?.oauth_url
}

function getErrorMessage(error: unknown) {
  const response = getErrorResponse<{ owner?: string; messages?: string[] }>(error)
  if (!response) return t('an_unexpected_error_has_occurred_try_again')
  const { owner, messages } = response.data ?? {}
  const message = messages?.[0]
  if (!message) return t('user_doesnt_have_access')
  return owner ? `${owner} - ${message}` : message
}

/** Asks the partner whether the visitor with this registration number may create an account. */
export async function checkRegistrationNumber(partnerSlug: string, number: string): Promise<CheckResult> {
  await waitForTenantConfiguration()
  const url = getCheckUrl(partnerSlug)
  if (!url) return {}
  try {
    const response = await withTimeout(checkPartnerRegistrationNumber(url, number))
    if (!response) throw new Error('The partner has not responded in time.')
    if (response.first_access) return { fullName: response.full_name ?? '' }
    return { fullName: '', error: t('user_is_already_registered_or_doesnt_have_access') }
  } catch (error) {
    logError(error)
    return { error: getErrorMessage(error) }
  }
}
