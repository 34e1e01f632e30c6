const getDateMinutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()

/**
 * Returns the activity feed, newest entry first. All users see the same feed. The short field names
 * come from the real API server.
 */
export const createActivityFeed = () => [
  { s: 'gtul', p: { t: 'Selling by listening', n: 'Bruno Costa' }, d: getDateMinutesAgo(12) },
  { s: 'bu', p: { n: 'Diego Alves' }, i: 6, im: 'badges/quick_mind.svg', d: getDateMinutesAgo(95) },
  { s: 'gtp', p: { t: 'Working at height' }, im: 'courses/fibre_installation.webp', d: getDateMinutesAgo(60 * 5) },
  {
    s: 'gtur',
    p: { t: 'Keep it cold', n: 'Elisa Moreau' },
    im: 'courses/cold_chain.webp',
    d: getDateMinutesAgo(60 * 21),
  },
  { s: 'lfp', p: { t: 'Cleaning plan for the fresh counter' }, d: getDateMinutesAgo(60 * 26) },
  {
    s: 'nc',
    p: { t: 'Solar panels on every roof', n: 'Gisele Pinto' },
    im: 'news/solar_roof.webp',
    d: getDateMinutesAgo(60 * 24 * 3),
  },
  { s: 'tp', p: { t: 'Your first months' }, d: getDateMinutesAgo(60 * 24 * 8) },
  { s: 'ppuf', p: { t: 'Voices from the counter', n: 'Hugo Sanches' }, d: getDateMinutesAgo(60 * 24 * 11) },
]
