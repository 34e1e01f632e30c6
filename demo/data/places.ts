import type { OpenStreetMapPlace } from '@/api/address_search'

const placeRows: [
  road: string,
  neighbourhood: string,
  city: string,
  state: string,
  postcode: string,
  country: string,
  latitude: string,
  longitude: string,
][] = [
  ['Rua Augusta', 'Consolação', 'São Paulo', 'São Paulo', '01305-000', 'Brasil', '-23.5530', '-46.6540'],
  ['Avenida Paulista', 'Bela Vista', 'São Paulo', 'São Paulo', '01310-100', 'Brasil', '-23.5614', '-46.6559'],
  ['Rua do Catete', 'Catete', 'Rio de Janeiro', 'Rio de Janeiro', '22220-000', 'Brasil', '-22.9266', '-43.1767'],
  [
    'Avenida Álvaro Obregón',
    'Roma Norte',
    'Ciudad de México',
    'Ciudad de México',
    '06700',
    'México',
    '19.4187',
    '-99.1617',
  ],
  ['Rue de Rivoli', 'Quartier des Halles', 'Paris', 'Île-de-France', '75001', 'France', '48.8592', '2.3417'],
  ['Avenida Corrientes', 'San Nicolás', 'Buenos Aires', 'Buenos Aires', 'C1043', 'Argentina', '-34.6037', '-58.3816'],
]

/** The places that the address search can find. */
export const searchablePlaces = placeRows.map(
  ([road, neighbourhood, city, state, postcode, country, lat, lon]): OpenStreetMapPlace => ({
    display_name: [road, neighbourhood, city, postcode, country].join(', '),
    lat,
    lon,
    address: { road, neighbourhood, city, state, postcode, country },
  }),
)
