import type { BadgeRecord } from '@/api/progress'
import { languageIds } from './platform'

type BadgeRow = [slug: string, title: string, description: string, portugueseTitle: string, earnedDate?: string]

const badgeRows: BadgeRow[] = [
  ['first_steps', 'First steps', 'You finished your first course.', 'Primeiros passos', '2024-07-26T14:05:00Z'],
  [
    'five_courses',
    'Well read',
    'Five courses, from the first page to the last.',
    'Cinco cursos',
    '2024-09-02T18:40:00Z',
  ],
  [
    'early_bird',
    'Early bird',
    'You learned something before eight in the morning.',
    'Madrugador',
    '2024-10-11T07:12:00Z',
  ],
  ['all_right', 'Not one mistake', 'A test with every answer right.', 'Sem erros'],
  ['helping_hand', 'Helping hand', 'Ten of your answers in the forum helped a colleague.', 'Mão amiga'],
  ['quick_mind', 'Quick mind', 'You won a game in under a minute.', 'Raciocínio rápido', '2025-02-18T12:30:00Z'],
  ['safe_hands', 'Safe hands', 'All courses about safety are behind you.', 'Mãos seguras'],
  ['trailblazer', 'Trailblazer', 'You followed a trail to its end.', 'Desbravador'],
]

export const badges = badgeRows.map(([slug, title, description, portugueseTitle, earned_date], index): BadgeRecord => ({
  id: index + 1,
  slug,
  title,
  description,
  earned_date: earned_date ?? null,
  badge_images: [{ image_name: '250x250', image: `/media/badges/${slug}.svg` }],
  badge_languages: [
    { language: languageIds.english, title, description },
    { language: languageIds.portuguese, title: portugueseTitle, description },
  ],
}))
