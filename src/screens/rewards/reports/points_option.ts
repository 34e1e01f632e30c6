import type { PointsItemRecord } from '@/api/reward_reports'
import { tCount } from '@/texts'

/** A choice that tells what it is worth. */
export const toPointsOption = ({ id, title, points }: PointsItemRecord) =>
  ({ value: id, label: points && points > 0 ? `${title} (${points} ${tCount('point', points)})` : title })
