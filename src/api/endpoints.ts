import type { Ids } from '@/core/http/address'

// Every address that has a form of its own inside a trail. The segments are the server's and follow no rule,
// so both forms are written out.

const trail = '/zandrel_trails/trail/:id_trail'

const table = {
  course: {
    record: ['/zandrel_courses/group_trainings/:id/', `${trail}/group_training/:id/`],
    activities: ['/zandrel_courses/group_training/:id/get_group_training_activities/', `${trail}/group_training/:id/get_group_training_activities/`],
    evaluations: ['/zandrel_courses/group_training/:id/get_group_training_evaluations/', `${trail}/group_training/:id/get_group_training_evaluations/`],
    materials: ['/zandrel_courses/group_training/:id/get_group_training_materials_list/', `${trail}/group_training/:id/get_group_training_materials_list/`],
    progress: ['/zandrel_courses/group_training/:id/set_group_training_module_user_progress/', `${trail}/group_training/:id/set_group_training_module_user_progress/`],
  },
} satisfies Record<string, Record<string, readonly [plain: string, inTrail: string]>>

type Table = typeof table

/** The path of an operation, for `$http` with the same ids: the trail's form when there is an `id_trail`. */
export function endpoint<K extends keyof Table>(kind: K, operation: keyof Table[K], ids: Ids): string {
  const [plain, inTrail] = table[kind][operation] as readonly [string, string]
  return ids.id_trail ? inTrail : plain
}
