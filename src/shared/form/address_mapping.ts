import type { GeocodedPlace, StreetMapPlace } from '@/api/places'

/** A postal address as forms hold it. */
export interface Address {
  address: string
  number: string
  complement: string
  neighborhood: string
  postal_code: string
  city: string
  state: string
  country: string
  lat: string | number
  long: string | number
}

type Field = keyof Address

interface Mapping {
  /** The parts of a place on the street map that fill a field: the first that it has. */
  parts: Partial<Record<Field, string[]>>
  /** Keep their value when a place on the street map has none of their parts; the others lose theirs. */
  kept: Field[]
  /** Lose their value before a place of the geocoding service fills the form. */
  emptied: Field[]
  /** After such a place was chosen, the search still shows it. */
  showsChoice: boolean
}

const district = ['neighbourhood', 'suburb', 'city_district']

/** What a found place fills in, by the form that asks. */
export const addressMappings = {
  profile: {
    parts: { address: ['road'], postal_code: ['postcode'], city: ['city'], state: ['state'], country: ['country'], neighborhood: district },
    kept: ['neighborhood'],
    emptied: [],
    showsChoice: false,
  },
  /** Its country is chosen from a list. */
  registration: {
    parts: { address: ['road', 'hamlet'], postal_code: ['postcode'], city: ['city', 'municipality'], state: ['state'], neighborhood: [...district, 'county'] },
    kept: [],
    emptied: ['address', 'postal_code', 'city', 'state', 'lat', 'long', 'neighborhood', 'number'],
    showsChoice: true,
  },
} satisfies Record<string, Mapping>

export type AddressForm = keyof typeof addressMappings

/** The fields that a place on the street map changes. */
export function fromStreetMap({ address = {}, lat, lon }: StreetMapPlace, form: AddressForm): Partial<Address> {
  const { parts, kept }: Mapping = addressMappings[form]
  const filled = Object.entries(parts).map(([field, names]) => [field, names.map((name) => address[name]).find(Boolean) ?? ''])
  return { ...Object.fromEntries(filled.filter(([field, text]) => text || !kept.includes(field as Field))), lat, long: lon }
}

/** By the first type of a component. */
const componentFields: Record<string, Field> = {
  route: 'address',
  political: 'neighborhood',
  administrative_area_level_4: 'neighborhood',
  street_number: 'number',
  postal_code: 'postal_code',
  administrative_area_level_2: 'city',
  administrative_area_level_1: 'state',
}

/** The fields that a place of the geocoding service changes. */
export function fromGeocoding({ geometry, address_components = [] }: GeocodedPlace, form: AddressForm): Partial<Address> {
  const { emptied }: Mapping = addressMappings[form]
  const location = geometry?.location
  return {
    ...Object.fromEntries(emptied.map((field) => [field, ''])),
    ...(location && { lat: location.lat, long: location.lng }),
    ...Object.fromEntries(address_components.flatMap(({ types, long_name }) => {
      const field = componentFields[types[0] ?? '']
      return field ? [[field, long_name]] : []
    })),
  }
}
