/*
 * Accepts reports of sales and shop photos, checks them against the programme's data and adds
 * their points to the user's score. Accepted reports stay in two arrays in memory, which the
 * duplicate checks search. Two check routes use the same searches, so the client can ask in
 * advance whether a report would be a duplicate. Points are looked up before a report is stored,
 * so an unknown item rejects the report without changing anything.
 */
import dayjs from 'dayjs'
import { Hono } from 'hono'
import type { PhotoReport, PointsItemRecord, SaleReport } from '@/api/reward_reports'
import type { Id } from '@/api/records'
import { photoReportTypes, retailers, rewardsProgrammePoints } from '../data/reward_reports'
import type { DemoUser } from '../data/users'
import { createHttpError, findRequestedRecord, getRequestBody, getSignedInUser } from '../http'

/** Reports of sales and photos, for which participants of the rewards programme get points. */
export function createSalesAndPhotoReportRoutes(): Hono {
  const reportedSales: (SaleReport & { user: DemoUser })[] = []
  const reportedPhotos: (PhotoReport & { date: Date })[] = []

  // An unknown id is an error, but a known item without points counts as 0. The comparison is
  // strict, so the id needs the same type as in the data.
  const getPoints = (items: PointsItemRecord[] | undefined, id: Id) => {
    const item = items?.find((item) => item.id === id)
    if (!item) throw createHttpError(400, { detail: 'The item doesn’t exist.' })
    return item.points ?? 0
  }
  const isExistingStore = (branch: Id | undefined) =>
    retailers.some(({ stores }) => stores.some(({ id }) => id === branch))
  // All three values have to match. The same order number is accepted from another user, or from
  // the same user for another store.
  const isSaleReported = (user: DemoUser, orderNumber: string | undefined, storeId: Id | undefined) =>
    reportedSales.some((sale) => sale.user === user && sale.order_number === orderNumber && sale.branch === storeId)

  function validateSale(user: DemoUser, { order_number, branch, products = [], sale_date }: SaleReport) {
    // `products` defaults to an empty list, so a request without products is rejected here with a
    // 400 instead of failing at `.length`.
    if (!order_number || !isExistingStore(branch) || !products.length || !dayjs(sale_date).isValid())
      throw createHttpError(400, { detail: 'A required field is missing.' })
    if (isSaleReported(user, order_number, branch))
      throw createHttpError(400, { detail: 'The user has already reported this sale.' })
    // Rejects 0, negative numbers, fractions and text such as "2", because the quantity is
    // multiplied by the points.
    if (products.some(({ quantity }) => !(Number.isInteger(quantity) && quantity > 0)))
      throw createHttpError(400, { detail: 'The quantity has to be a whole number.' })
  }

  const calculateSalePoints = ({ products }: SaleReport) =>
    products.reduce((sum, { brand, product, product_type, quantity }) => {
      // Brand, product and product type each bring their own points. For example, with 10, 5 and 2
      // points, a quantity of 3 gives 3 * 17 = 51.
      const pointsPerItem =
        getPoints(rewardsProgrammePoints.brands, brand) +
        getPoints(rewardsProgrammePoints.sales_points, product) +
        getPoints(rewardsProgrammePoints.sale_product_types, product_type)
      return sum + quantity * pointsPerItem
    }, 0)

  /** Whether a shop may upload a photo of this type. Each shop can upload one photo of each type per week. */
  const canSendPhotoReport = (typeId: Id | undefined, storeId: Id | undefined) =>
    !reportedPhotos.some(
      ({ reward_upload_file_type, branch, date }) =>
        reward_upload_file_type === typeId && branch === storeId && dayjs().isSame(date, 'week'),
    )

  return new Hono()
    .get('/zandrel_rewards/reward_sale_products/', (context) => {
      getSignedInUser(context)
      return context.json(rewardsProgrammePoints)
    })
    .get('/zandrel_rewards/reward_upload_file_types/', (context) => {
      getSignedInUser(context)
      return context.json(photoReportTypes)
    })
    .get('/zandrel_rewards/companies/', (context) => {
      getSignedInUser(context)
      // Leaves out the stores. The client gets those of a single retailer from the next route.
      return context.json(retailers.map(({ id, name }) => ({ id, name })))
    })
    .get('/zandrel_rewards/companies/:id/company_branches/', (context) => {
      getSignedInUser(context)
      return context.json(findRequestedRecord(context, retailers).stores)
    })

    .post('/zandrel_rewards/user_sale/check_user_order_number/', (context) => {
      const { order_number, branch } = getRequestBody<SaleReport>(context)
      return context.json({ exists: isSaleReported(getSignedInUser(context), order_number, branch) })
    })
    .post('/zandrel_rewards/user_sale/', (context) => {
      const user = getSignedInUser(context)
      const sale = getRequestBody<SaleReport>(context) as SaleReport
      validateSale(user, sale)
      // Throws for an unknown brand, product or type, so it has to run before the sale is stored
      // and the score changes.
      const points = calculateSalePoints(sale)
      // `user` comes after the spread, so a field of that name in the request can't replace it.
      // `isSaleReported` compares this object by identity.
      reportedSales.push({ ...sale, user })
      user.score = (user.score ?? 0) + points
      return context.json({}, 201)
    })

    .post('/zandrel_rewards/user_upload_file/check_user_upload_type_file/', (context) => {
      getSignedInUser(context)
      const { upload_file_type_id, branch_id } = getRequestBody<{ upload_file_type_id: Id; branch_id: Id }>(context)
      return context.json({ allowed_to_upload: canSendPhotoReport(upload_file_type_id, branch_id) })
    })
    .post('/zandrel_rewards/user_upload_file/', (context) => {
      const user = getSignedInUser(context)
      const photo = getRequestBody<PhotoReport>(context) as PhotoReport
      const { reward_upload_file_type: type, branch, upload_file } = photo
      if (!upload_file || !isExistingStore(branch) || !canSendPhotoReport(type, branch))
        throw createHttpError(400, {
          detail: 'A required field is missing, or the store has already uploaded such a photo this week.',
        })
      // An unknown type throws here, before the photo is stored, so the score stays as it was.
      user.score = (user.score ?? 0) + getPoints(photoReportTypes, type)
      // The server's date comes after the spread and replaces any `date` in the request. The
      // weekly limit depends on it.
      reportedPhotos.push({ ...photo, date: new Date() })
      return context.json({}, 201)
    })
}
