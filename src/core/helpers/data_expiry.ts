// These functions are not in dates.ts, because the sign-in page needs them, but should not load the date library.

/**
 * Returns the minutes from now until a date. Negative for dates in the past. Returns `NaN` without a date, so all comparisons
 * with the result are false.
 */
export const getMinutesUntil = (date: Date | string | undefined, now = new Date()) =>
  (new Date(date ?? '').getTime() - now.getTime()) / 60_000

/** Loaded data expires after this time. */
export const maxDataAgeInMinutes = 3

/**
 * Whether data has to be loaded again, because the last request was more than 3 minutes ago. `requestedAt` is an empty
 * string if there was no request yet, and another string after a page reload.
 */
export function isDataExpired(requestedAt: Date | string) {
  const minutes = getMinutesUntil(requestedAt)
  const hasNoDate = Number.isNaN(minutes)
  // If the date is far in the future, the device's clock has been set back.
  return hasNoDate || Math.abs(minutes) >= maxDataAgeInMinutes
}
