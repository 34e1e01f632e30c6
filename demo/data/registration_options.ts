import type { CompanyProfile, Store } from '@/api/registration'
import type { Id, NamedRecord } from '@/api/records'
import { countries } from './countries'
import { languageIds } from './platform'
import { companyBranches } from './user_profiles'

// Options in the registration form: groups of companies, their branches, and regions.

const createCompanyProfile = (value: number, label: string, portugueseLabel: string): CompanyProfile => ({
  value,
  label,
  translations: [{ language_id: languageIds.portuguese, name: portugueseLabel }],
})

const sales = createCompanyProfile(1, 'Sales', 'Vendas')
const aurora = {
  id: 1,
  name: 'Aurora Foods',
  profiles: [sales, createCompanyProfile(2, 'Shop management', 'Gerência de loja')],
}
const norte = { id: 2, name: 'Norte Telecom', profiles: [sales] }

/** The companies of each branch, by branch id. Branches that aren't listed here belong to the company Aurora. */
const companiesByBranch: Record<Id, Store['clients']> = { 4: [aurora, norte], 5: [norte] }

export const companyGroups: NamedRecord[] = [
  { id: 1, name: 'Aurora group' },
  { id: 2, name: 'Norte group' },
]

/** The branches with their country, companies and company group. */
export const registrationFormBranches = companyBranches.map((branch) => ({
  ...branch,
  country: countries.brazil.id,
  company: branch.id === 5 ? 2 : 1,
  clients: companiesByBranch[branch.id] ?? [aurora],
}))

export const branchRegions: NamedRecord[] = [
  { id: 1, name: 'South-east' },
  { id: 2, name: 'North-east' },
  { id: 3, name: 'South' },
]
