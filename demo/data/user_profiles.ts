import type { CompanyBranch, PhoneNumber, UserProfileRecord } from '@/api/profile'
import { countries } from './countries'

/** The profile data of a user, without the identity document. */
export type UserProfile = Omit<UserProfileRecord['user_data'], 'document'> &
  Pick<UserProfileRecord, 'nick_name' | 'user_profile'>

export const companyBranches: CompanyBranch[] = [
  { id: 1, name: 'Aurora São Paulo, Augusta', document: '11222333000181', register: '1001' },
  { id: 2, name: 'Aurora São Paulo, Mooca', document: '11222333000262', register: '1002' },
  { id: 3, name: 'Aurora Rio de Janeiro', document: '11222333000343', register: '1003' },
  { id: 4, name: 'Aurora distribution centre', document: '', register: '1900' },
  { id: 5, name: 'Norte Telecom, head office', document: '44555666000127', register: '' },
]

const createPhone = (phone_type: number, phone: string): PhoneNumber => ({
  country_code: '',
  area_code: '',
  phone,
  phone_type,
})

const createEmptyProfile = (): UserProfile => ({
  nick_name: '',
  user_profile: 'Sales',
  addresses: [],
  birthday: null,
  marital_status: null,
  gender: null,
  document_country: countries.brazil.id,
  register: '',
  register_2: '',
  is_handicapped: null,
  handicap_description: '',
  number_of_children: null,
  phones: [],
  company_branches: [companyBranches[0]!],
})

/**
 * Returns the profile of the demo user Ana. The profile form doesn't show her second address and
 * second phone number.
 */
const createAnaProfile = (): UserProfile => ({
  ...createEmptyProfile(),
  nick_name: 'Aninha',
  user_profile: 'Team lead',
  birthday: '1991-05-12',
  marital_status: 2,
  gender: 1,
  register: 'A-1001',
  is_handicapped: false,
  number_of_children: 2,
  phones: [
    createPhone(3, '(11) 98765-4321'),
    createPhone(3, '(11) 91234-5678'),
    createPhone(4, '(11) 98765-4321'),
    createPhone(1, '(11) 3333-1001'),
  ],
  addresses: [
    {
      address_id: 71,
      address: 'Rua Augusta',
      number: '1508',
      complement: 'Apartamento 42',
      neighborhood: 'Consolação',
      postal_code: '01304-001',
      city: 'São Paulo',
      state: 'São Paulo',
      country: 'Brasil',
      lat: '-23.5571',
      long: '-46.6601',
    },
    {
      address_id: 72,
      address: 'Rua do Catete',
      number: '90',
      complement: '',
      neighborhood: 'Catete',
      postal_code: '22220-000',
      city: 'Rio de Janeiro',
      state: 'Rio de Janeiro',
      country: 'Brasil',
      lat: '-22.9266',
      long: '-43.1767',
    },
  ],
})

export const createUserProfile = (username: string): UserProfile =>
  username === 'ana' ? createAnaProfile() : { ...createEmptyProfile(), birthday: '1988-11-03' }
