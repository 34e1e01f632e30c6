import { checkPartnerRegistrationNumber } from '@/api/partners'
import { t } from '@/texts'
import { getErrorResponse } from '@/core/http'
import { logError } from '@/core/reporting/log_error'
import { getter } from '@/core/state'
import { waitForTenantConfiguration } from '@/session/tenant_configuration'

// A trade partner knows its sellers by a registration number. Only these sellers may create an account.

export interface RegistrationNumberCheck {
  /** The number that was checked. */
  number: string
  /** Why the visitor can't register with this number. */
  error?: string
  /** The visitor's name, as known to the partner. Empty if the partner has refused the number. */
  fullName?: string
}

const tradePartnerSlugs = ['academiazestrel', 'academiaquinlock']

/** Returns the partner's URL for the check. If only another trade partner has a URL, returns that URL. */
function getCheckUrl(partnerSlug: string) {
  const partners = (getter('params/login_oauth2') ?? []).filter(({ slug }) => tradePartnerSlugs.includes(slug))
  const partner = partners.find(({ slug }) => slug === partnerSlug) ?? partners[0]
  return partner?.oauth_url
}

/** Milliseconds to wait for the partner's response. After that, the visitor sees an error and can try again. */
const timeout = 10_000
const rejectAfterTimeout = () =>
  new Promise<never>((_resolve, reject) =>
    setTimeout(() => reject(new Error('The partner has not responded in time.')), timeout),
  )

function getErrorMessage(error: unknown) {
  const response = getErrorResponse<{ owner?: string; messages?: string[] }>(error)
  if (!response) return t('an_unexpected_error_has_occurred_try_again')
  const { owner, messages } = response.data ?? {}
  const message = messages?.[0]
  if (!message) return t('user_doesnt_have_access')
  return owner ? `${owner} - ${message}` : message
}

/** Asks the partner whether the visitor with this registration number may create an account. */
export async function checkRegistrationNumber(partnerSlug: string, number: string): Promise<RegistrationNumberCheck> {
  await waitForTenantConfiguration()
  const url = getCheckUrl(partnerSlug)
  if (!url) return { number }
  try {
    const response = await Promise.race([checkPartnerRegistrationNumber(url, number), rejectAfterTimeout()])
    if (response.first_access) return { number, fullName: response.full_name ?? '' }
    return { number, fullName: '', error: t('user_is_already_registered_or_doesnt_have_access') }
  } catch (error) {
    logError(error)
    return { number, error: getErrorMessage(error) }
  }
}
