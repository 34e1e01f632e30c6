import { getter } from '../state'

/** Whether the selected client shows rankings; without a client of that id nothing hides them. */
export function $hasRanking(): boolean {
  const selected = getter('common/id_user_client_selected')
  const client = getter('params/clients').find(({ id }) => String(id) === String(selected))
  return client ? Boolean(client.has_ranking) : true
}
