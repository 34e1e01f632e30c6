import { getter } from '../state'
import { withId } from './with_id'

/** Whether the selected client shows rankings; without a client of that id nothing hides them. */
export function $hasRanking(): boolean {
  const client = withId(getter('params/clients'), getter('common/id_user_client_selected'))
  return client ? Boolean(client.has_ranking) : true
}
