import { computed, reactive, type Ref, ref, watch } from 'vue'
import { type CompanyBranch, listCompanies, listCompanyBranches, listRegionals, type Named, readCompanyBranch, searchCompanyBranches } from '@/api/registration'
import type { Id } from '@/api/records'
import { withOverlay } from '@/core/overlay'
import { logFailure } from '@/core/reporting/log_failure'
import { useGetter } from '@/core/state'
import { branchOption } from '@/shared/form/branch_option'
import type { Option } from '@/shared/form/options'
import { useLatest } from '@/shared/use_latest'
import type { Workplace } from './registration_request'

const optionOf = <Any extends Named>(record: Any): Any & Option => ({ ...record, value: record.id, label: record.name })

/** The shop or company that the visitor works for: found by its country, or under its headquarter. */
export function useWorkplace() {
  const flags = useGetter('params/register_fields')
  const settings = useGetter('params/register')

  const workplace = reactive<Workplace>({ country: null, company: null, regionals: [], branch: null, profiles: {} })
  /** A new country takes away only what was found by the old one. */
  const foundBy = ref<'country' | 'company'>('country')

  const companies = ref<(Named & Option)[]>([])
  const regionals = ref<(Named & Option)[]>([])
  const { data: inCountry, load: loadInCountry, reset: forgetCountry } = useLatest(async (country: Id) => (await listCompanyBranches({ country })).map(optionOf))
  const { data: inCompany, load: loadInCompany, reset: forgetCompany } = useLatest(async (company_id: Id) => (await listCompanyBranches({ company_id })).map(optionOf))

  function setBranch(branch: CompanyBranch | null, by: 'country' | 'company') {
    workplace.branch = branch
    foundBy.value = by
    // Where there is nothing to choose, it is chosen.
    workplace.profiles = Object.fromEntries((branch?.clients ?? []).flatMap(({ id, profiles }) => (profiles?.length === 1 ? [[id, profiles[0]!.value]] : [])))
  }

  /** Lists hold less than the whole record. */
  const pickListed = (id: Id, by: 'country' | 'company') => withOverlay(async () => {
    try {
      setBranch(await readCompanyBranch(id), by)
    } catch (error) {
      logFailure(error)
    }
  })

  watch(() => workplace.country, async (country) => {
    if (foundBy.value === 'country') setBranch(null, 'country')
    forgetCountry()
    if (country !== null && flags.value.store && settings.value.store_as_list) await withOverlay(() => loadInCountry(country))
  })

  async function pickCompany(id: Id) {
    workplace.company = id
    setBranch(null, 'company')
    forgetCompany()
    await withOverlay(() => loadInCompany(id))
    const [only, ...others] = inCompany.value ?? []
    if (only && !others.length && workplace.company === id) await pickListed(only.id, 'company')
  }

  /** What the firm's settings ask for: they have to be there. */
  async function loadLists() {
    const fill = async (list: Ref<(Named & Option)[]>, read: () => Promise<Named[]>) => {
      try {
        list.value = (await read()).map(optionOf)
      } catch (error) {
        logFailure(error)
      }
    }
    await Promise.all([flags.value.company && fill(companies, listCompanies), flags.value.regional && fill(regionals, listRegionals)])
    if (companies.value.length === 1) await pickCompany(companies.value[0]!.id)
  }

  const branch = (by: 'country' | 'company') => computed(() => (workplace.branch && foundBy.value === by ? branchOption(workplace.branch) : null))

  return {
    workplace, companies, regionals, loadLists, setBranch, pickListed, pickCompany,
    inCountry: computed(() => inCountry.value ?? []),
    inCompany: computed(() => inCompany.value ?? []),
    branchOfCountry: branch('country'),
    branchOfCompany: branch('company'),
    search: async (text: string) => (await searchCompanyBranches(text, workplace.country!)).map(branchOption),
  }
}
