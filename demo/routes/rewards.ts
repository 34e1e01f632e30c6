/*
 * Serves the rewards and campaigns, and lets users redeem rewards and see their orders. A
 * redemption changes three things together: the stock of the reward, the user's spent points and
 * the user's order list. The balance isn't stored, but calculated as the score minus the spent
 * points. All checks run before the first change, so a refused redemption leaves everything as it
 * was.
 */
import { Hono } from 'hono'
import type { RewardOrderRecord } from '@/api/rewards'
import { createRewardCampaigns, createRewardDescription, createRewardOrders, createRewards } from '../data/rewards'
import type { DemoUser } from '../data/users'
import { createHttpError, findRequestedRecord, getSignedInUser, paginate } from '../http'

/** The rewards programme: rewards that users redeem for points, and campaigns in which they earn points. */
export function createRewardRoutes(): Hono {
  const rewards = createRewards()
  const campaigns = createRewardCampaigns()
  const ordersByUser = new Map<DemoUser, RewardOrderRecord[]>()
  const getOrders = (user: DemoUser) => {
    // The list is created on first use and then kept, so that orders which are added to the
    // returned array are stored. Only the user "ana" starts with sample orders.
    if (!ordersByUser.has(user)) ordersByUser.set(user, user.username === 'ana' ? createRewardOrders() : [])
    return ordersByUser.get(user)!
  }
  /**
   * Points that each user has spent on rewards. The user's `score` stays unchanged, because the
   * ranking uses the score.
   */
  const spentPoints = new Map<DemoUser, number>()
  // The number is raised before it's used, so the first new order gets 20419.
  let lastOrderNumber = 20418

  /** The sorted rewards, for each value of the query parameter `ordering`. */
  const sortedRewards = {
    title: rewards.toSorted((a, b) => a.title.localeCompare(b.title)),
    popular: rewards,
    price: rewards.toSorted((a, b) => Number(a.price) - Number(b.price)),
    '-price': rewards.toSorted((a, b) => Number(b.price) - Number(a.price)),
  }

  return new Hono()
    .get('/webservices/appvrx/check_special_training/', (context) =>
      context.json({ allowed_to_redeem: !getSignedInUser(context).lacksTraining }),
    )
    .get('/zandrel_rewards/featured/', (context) =>
      context.json(getSignedInUser(context) && rewards.filter(({ is_featured }) => is_featured)),
    )

    .get('/zandrel_rewards/rewards/', (context) => {
      getSignedInUser(context)
      const { ordering = '', categories, search = '' } = context.req.query()
      // The sorted arrays are made once but hold the same reward objects as `rewards`, so a
      // changed stock shows in each of them. Without `ordering`, the rewards come in reverse
      // order.
      const allRewards =
        ordering in sortedRewards ? sortedRewards[ordering as keyof typeof sortedRewards] : rewards.toReversed()
      // An empty search text matches all rewards. Only the first category of a reward counts, and
      // it's compared as text because query parameters are strings.
      const results = allRewards.filter(
        ({ title, suplyer_name, categories: rewardCategories }) =>
          `${title} ${suplyer_name}`.toLowerCase().includes(search.toLowerCase()) &&
          (!categories || String(rewardCategories?.[0]) === categories),
      )
      return context.json(paginate(context, results))
    })
    .get('/zandrel_rewards/rewards/:id/', (context) => {
      getSignedInUser(context)
      // The image is taken out of the record, because this reply contains it as a list in
      // `url_reward_images`.
      const { reward_image, ...reward } = findRequestedRecord(context, rewards)
      return context.json({
        ...reward,
        description: createRewardDescription(reward),
        url_reward_images: reward_image ? [{ image: reward_image }] : [],
      })
    })
    .get('/zandrel_rewards/rewards/:id/request_reward_order/', (context) => {
      const user = getSignedInUser(context)
      const reward = findRequestedRecord(context, rewards)
      // With a score of 500 and 200 spent points, 300 are available. A reward for exactly 300 can
      // still be redeemed, because only a higher price is refused.
      const availablePoints = (user.score ?? 0) - (spentPoints.get(user) ?? 0)
      if (user.lacksTraining)
        throw createHttpError(403, { detail: 'you_must_complete_all_required_training_before_redeeming' })
      if (!reward.stock) throw createHttpError(400, { detail: 'not_enough_items_in_stock' })
      if (Number(reward.price) > availablePoints)
        throw createHttpError(400, { detail: 'not_enough_points_to_redeem_item' })
      // Nothing is awaited between the checks and these changes, so two requests can't both take
      // the last item.
      reward.stock -= 1
      spentPoints.set(user, (spentPoints.get(user) ?? 0) + Number(reward.price))
      const created_date = new Date().toISOString()
      const order_number = ++lastOrderNumber
      getOrders(user).unshift({
        title: reward.title,
        reward_images: reward.reward_image ? [reward.reward_image] : [],
        order_number,
        status: 1,
        price: reward.price,
        created_date,
        history: [{ id: order_number, status: 1, created_date, observation: '' }],
      })
      return context.body(null, 201)
    })
    .get('/zandrel_profile/my_profile/reward_orders/', (context) => context.json(getOrders(getSignedInUser(context))))

    .get('/zandrel_rewards/campaigns/', (context) => context.json(getSignedInUser(context) && campaigns))
    .get('/zandrel_rewards/campaigns/user_campaign/', (context) => {
      // This route has to stay before `/campaigns/:id/`, which also matches its path, because Hono
      // runs handlers in the order in which they were added.
      const {
        record: { user_reward_campaign },
      } = getSignedInUser(context)
      // A value that isn't an object counts as no campaign, and the client then gets an empty
      // object.
      const userCampaign =
        typeof user_reward_campaign === 'object'
          ? campaigns.find(({ id }) => id === user_reward_campaign.id)
          : undefined
      return context.json(userCampaign ?? {})
    })
    .get('/zandrel_rewards/campaigns/:id/', (context) => {
      getSignedInUser(context)
      const campaign = findRequestedRecord(context, campaigns)
      return context.json({
        ...campaign,
        description: '<p>Report what you sell and show us your shelf: the best ten win a day by the sea.</p>',
      })
    })
}
