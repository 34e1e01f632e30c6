import { $http, form } from '@/core/http'
import type { Ids } from '@/core/http/address'

/** A request as plain data: it can wait on the device until the server takes it. */
export interface Delivery {
  path: string
  ids: Ids
  fields: Record<string, unknown>
  /** How the server reads the fields at this address. */
  as: 'form' | 'json'
}

/** The last one is often sent while the tab is closing. */
export const deliver = async ({ path, ids, fields, as }: Delivery) =>
  (await $http.post<unknown>(path, as === 'form' ? form(fields) : fields, { ids, keepalive: true })).data
