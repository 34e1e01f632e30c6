import type { Country } from '@/api/records'

interface DemoCountry extends Country {
  /** Country code with three letters. */
  code: string
}

export const countries = {
  brazil: { id: 1, name: 'Brazil', code: 'BRA' },
  mexico: { id: 2, name: 'Mexico', code: 'MEX' },
  france: { id: 3, name: 'France', code: 'FRA' },
  argentina: { id: 4, name: 'Argentina', code: 'ARG' },
} satisfies Record<string, DemoCountry>
