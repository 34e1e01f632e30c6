import { $http } from '@/core/http'
import { settings } from '@/core/settings'

// Two services that find addresses. Both are asked by absolute addresses, so nothing of the session travels along.

const absolute = (address: string) => new URL(address, location.href).href

/** A place as the open street map tells it. */
export interface StreetMapPlace {
  display_name: string
  lat: string
  lon: string
  /** Its parts by the map's own names; which ones it has differs from place to place. */
  address?: Record<string, string | undefined>
}

export const searchStreetMap = (q: string, language: string) =>
  $http.list<StreetMapPlace>(absolute(settings.addressSearch), { params: { q, format: 'json', addressdetails: 1, 'accept-language': language } })

/** A place as the geocoding service tells it. */
export interface GeocodedPlace {
  place_id: string
  formatted_address: string
  geometry?: { location?: { lat: number; lng: number } }
  address_components?: { long_name: string; types: string[] }[]
}

export const geocode = async (address: string) =>
  (await $http.get<{ results?: GeocodedPlace[] }>(absolute(`${settings.geocodingHost}/maps/api/geocode/json`), { params: { address, key: settings.geocodingKey } })).data.results ?? []
