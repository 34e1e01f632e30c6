import type { Branch } from '@/api/profile'
import type { Option } from './options'

export type BranchOption = Branch & Option

/** Shops of one name are told apart by their numbers. */
export const branchOption = <Any extends Branch>(branch: Any): Any & Option => ({
  ...branch,
  value: branch.id,
  label: [branch.name, branch.document, branch.register].filter(Boolean).join(' - '),
})
