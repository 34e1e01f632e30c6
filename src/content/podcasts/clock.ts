/** "00:12:30" without its hours, as long as there are none. */
export const shortTime = (time: string) => time.replace(/^00:/, '')
