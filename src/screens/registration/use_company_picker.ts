import { computed, shallowRef } from 'vue'
import { listProgrammeBranches, type ProgrammeBranch } from '@/api/partners'
import type { Named } from '@/api/registration'
import type { Id } from '@/api/records'
import { withOverlay } from '@/core/overlay'
import type { Option } from '@/shared/form/options'
import { useLatest } from '@/shared/use_latest'
import { optionOf } from './use_workplace'

export type Company = Named & Option
export type Branch = ProgrammeBranch & Option

const isSame = (one: Id) => (other: Id) => String(one) === String(other)
const idsOf = (records: Named[]) => records.map(({ id }) => id)

/** Companies that somebody works for, and at least one of the branches of each: agencies with brands, retailers with shops. */
export function useCompanyPicker(offered: Named[] | null | undefined) {
  const options = (offered ?? []).map(optionOf)
  /** Missing until there was a choice. One that was taken back is an empty list. */
  const companies = shallowRef<Company[]>()
  const branches = shallowRef<Branch[]>([])
  /** Those of an earlier visit, until the server has said which of them it still offers. */
  let registered: Id[] = []
  const { data, hasFailed, load, reset } = useLatest(async (company: Id[]) => (await listProgrammeBranches(company)).map(optionOf))

  async function pick(chosen: Company[] | null) {
    companies.value = chosen ?? []
    if (!companies.value.length) reset()
    else await withOverlay(() => load(idsOf(companies.value!)))
    keepOffered()
  }

  function keepOffered() {
    const chosen = [...registered, ...idsOf(branches.value)]
    const companyIds = idsOf(companies.value ?? [])
    branches.value = (data.value ?? []).filter(({ id, company_id }) => chosen.some(isSame(id)) && companyIds.some(isSame(company_id)))
    if (data.value || !companyIds.length) registered = []
  }

  /** What is no longer offered can't be chosen again. */
  async function restore(companyIds: Id[], branchIds: Id[] | null | undefined) {
    const known = options.filter(({ id }) => companyIds.some(isSame(id)))
    if (!known.length) return
    companies.value = known
    registered = branchIds ?? []
    await load(idsOf(known))
    keepOffered()
  }

  return {
    options, companies, branches, pick, restore, hasFailed,
    branchOptions: computed(() => data.value ?? []),
    isChosen: computed(() => Boolean(companies.value?.length)),
    /** One of the companies has no branch yet. */
    isIncomplete: computed(() => (companies.value ?? []).some(({ id }) => !branches.value.some(({ company_id }) => isSame(id)(company_id)))),
    loadAgain: () => pick(companies.value ?? []),
    clear: () => void (companies.value && pick([])),
  }
}

export type CompanyPicker = ReturnType<typeof useCompanyPicker>
