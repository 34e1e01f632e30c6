import type { EarnedPoints } from '@/api/progress'

/** The points that the demo user Ana has earned in events and surveys. The points for courses are calculated. */
export const earnedPointsBySource: Record<string, EarnedPoints[]> = {
  presential_events: [
    { score_date: '2025-03-14T20:00:00Z', title: 'First aid: a day of practice', score: 200 },
    { score_date: '2024-11-08T19:30:00Z', title: 'Forklift licence: practice', score: 150 },
  ],
  webcasts: [
    { score_date: '2025-04-02T17:00:00Z', title: 'Ask the managing director', score: 130 },
    { score_date: '2024-12-03T17:30:00Z', title: 'Selling in the high season', score: 120 },
  ],
  surveys: [
    { score_date: '2025-01-20T13:10:00Z', title: 'How is learning going?', score: 100 },
    { score_date: '2024-09-16T09:45:00Z', title: 'Your next course', score: 50 },
  ],
}
