import type { MessageKey } from '@/texts'

interface ProgrammeLevel {
  name: MessageKey
  /** What a participant's points are multiplied by. */
  factor: number
}

/** The levels of the rewards programme, the lowest first. */
export const programmeLevels = [
  { name: 'follower', factor: 1 },
  { name: 'creator', factor: 1.5 },
  { name: 'influencer', factor: 2 },
] as const satisfies ProgrammeLevel[]

export type ProgrammeLevelName = (typeof programmeLevels)[number]['name']
