import type { Id } from '@/api/records'

/** One choice: what the server gets, and what the learner reads. */
export interface Option {
  value: Id | boolean
  label: string
}
