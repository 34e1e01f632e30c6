import dayjs from 'dayjs'
import type { ProgrammeEventRecord } from '@/api/rewards_programme_events'
import { courseImages } from '../assets'

/** A stored event of the rewards programme. */
interface DemoRewardsProgrammeEvent extends Omit<
  ProgrammeEventRecord,
  'is_subscribed' | 'checkin_date' | 'ics_file_url'
> {
  /** Users enter this code to check in. The code is displayed at the entrance of the event. */
  code: string
}

/** Returns the dates of an event that lasts three hours. */
const createEventDates = (hoursFromNow: number) => {
  const start = dayjs().startOf('hour').add(hoursFromNow, 'hour')
  return {
    start_date: start.toISOString(),
    end_date: start.add(3, 'hour').toISOString(),
    timezone: 'America/Sao_Paulo',
  }
}

const fairAddress = {
  address: 'Rua Olímpio de Campos',
  number: '300',
  complement: 'Hall 2',
  neighborhood: 'Barra Funda',
  city: 'São Paulo',
  state: 'SP',
  postal_code: '01140-020',
}

export const createRewardsProgrammeEvents = (): DemoRewardsProgrammeEvent[] => [
  {
    id: 1,
    title: 'Velluto live: the new range',
    status: 1,
    ...createEventDates(-1),
    image: courseImages.innovation,
    code: '004217',
    address: fairAddress,
    reward_levels: [1, 2, 3],
    short_description: 'See, hear and try what will stand on your shelves next month.',
    description:
      '<p>See, hear and try what will stand on your shelves next month.</p><p>The code at the door is <b>004217</b>.</p>',
  },
  {
    id: 2,
    title: 'Breakfast with the makers',
    status: 1,
    ...createEventDates(70),
    image: courseImages.customer_service,
    code: '731950',
    address: { ...fairAddress, number: null },
    reward_levels: [2, 3],
    short_description: 'Two hours with those who build what you sell. Bring the questions of your customers.',
    description: '<p>Coffee is on us.</p>',
  },
  {
    id: 3,
    title: 'An evening for the best of the year',
    status: 1,
    ...createEventDates(24 * 20),
    image: '',
    code: '600200',
    address: '',
    reward_levels: [3],
    short_description: 'Dinner, music and the prizes of the year.',
    description: '<p>You may bring one guest.</p>',
  },
  {
    id: 4,
    title: 'Selling sound: a workshop',
    status: 1,
    ...createEventDates(-1),
    image: courseImages.sales,
    code: '008822',
    address: '',
    reward_levels: [1, 2, 3],
    short_description: 'How to let customers hear the difference.',
    description: '<p>The code at the door is <b>008822</b>.</p>',
  },
  {
    id: 6,
    title: 'The year that was',
    status: 1,
    ...createEventDates(-24 * 12),
    image: courseImages.communication,
    code: '550011',
    address: '',
    reward_levels: [1, 2, 3],
    short_description: 'What sold best, and why.',
    description: '<p>Thank you for coming.</p>',
  },
  { id: 5, title: 'Not announced yet', status: 2, ...createEventDates(24 * 40), code: '000000', reward_levels: [1] },
]
