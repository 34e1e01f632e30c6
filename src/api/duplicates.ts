import { $http, form } from '@/core/http'

/** Whether somebody else has this value already. Every form has addresses of its own for that. */
export const isInUse = async (path: string, fields: Record<string, unknown>) => (await $http.post<{ exists: boolean }>(path, form(fields))).data.exists
