import type { PointsItemRecord } from '@/api/reward_reports'
import { tCount } from '@/texts'

/** Returns a select option whose label includes the item's points, such as "Gaming laptop (50 points)". */
export const toSelectOptionWithPoints = ({ id, title, points }: PointsItemRecord) => ({
  value: id,
  label: points && points > 0 ? `${title} (${points} ${tCount('point', points)})` : title,
})
