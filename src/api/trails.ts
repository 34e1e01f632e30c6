import { $http } from '@/core/http'
import type { Id } from './records'

export const readTrailTitle = async (id: Id) => (await $http.get<{ id: number; title: string }>('/zandrel_trails/trails/:id/', { ids: { id } })).data
