import { resultStatuses } from '@/api/status_codes'

/** The user's result in a course or learning trail. The server sends it as a status code or as a text. */
export type LearningResult = number | string | null | undefined

export const hasPassed = (result: LearningResult) => Number(result) === resultStatuses.passed || result === 'approved'
export const hasFailed = (result: LearningResult) => Number(result) === resultStatuses.failed || result === 'reproved'
