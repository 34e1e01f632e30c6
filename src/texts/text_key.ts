/** The keys of all texts in the app, so that a mistyped key is a type error. */
export type TextKey = keyof (typeof import('./en-US/about_the_program.json') &
  typeof import('./en-US/campaigns.json') &
  typeof import('./en-US/common.json') &
  typeof import('./en-US/country.json') &
  typeof import('./en-US/courses.json') &
  typeof import('./en-US/custom.json') &
  typeof import('./en-US/discussion.json') &
  typeof import('./en-US/events.json') &
  typeof import('./en-US/feed.json') &
  typeof import('./en-US/first_access.json') &
  typeof import('./en-US/games.json') &
  typeof import('./en-US/header.json') &
  typeof import('./en-US/home.json') &
  typeof import('./en-US/insert_sales.json') &
  typeof import('./en-US/library.json') &
  typeof import('./en-US/live_classes.json') &
  typeof import('./en-US/login.json') &
  typeof import('./en-US/player.json') &
  typeof import('./en-US/podcasts.json') &
  typeof import('./en-US/points_table.json') &
  typeof import('./en-US/presentials.json') &
  typeof import('./en-US/rewards.json') &
  typeof import('./en-US/support.json') &
  typeof import('./en-US/survey.json') &
  typeof import('./en-US/trails.json') &
  typeof import('./en-US/upload_photos.json') &
  typeof import('./en-US/user.json') &
  typeof import('./en-US/webinar.json'))
