import { Hono } from 'hono'
import { createCampaigns, createRewards } from '../data/rewards'
import { signedIn } from '../http'

/** The rewards programme. */
export function rewards() {
  const all = createRewards()
  const campaigns = createCampaigns()

  return new Hono()
    .get('/webservices/appvrx/check_special_training/', (context) => context.json({ allowed_to_redeem: !signedIn(context).lacksTraining }))
    .get('/zandrel_rewards/featured/', (context) => context.json(signedIn(context) && all.filter(({ is_featured }) => is_featured)))
    .get('/zandrel_rewards/campaigns/', (context) => context.json(signedIn(context) && campaigns))
}
