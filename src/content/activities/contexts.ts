import type { AssessmentContext } from '@/api/assessments'
import type { Id } from '@/api/records'
import type { Ids } from '@/core/http/address'
import { type RouteName, routeTo } from '@/core/router'
import { getter } from '@/core/state'

/** Inside a trail these routes have the same name behind "trail_". */
type TwinRoute = { [N in RouteName]: `trail_${N}` extends RouteName ? N : never }[RouteName]

interface Row {
  /** The store module that holds the lists. */
  store: 'activities' | 'activities_live_class' | 'activities_presential' | 'activities_webinar'
  /** Under which name its assessments have their addresses. */
  assessments: AssessmentContext
  activity: TwinRoute
  /** Where "back" leads. */
  page: TwinRoute
  /** It takes the page's place when the event has one. */
  lounge?: TwinRoute
  /** Pages that fill the lists before they open an activity: then the frame loads nothing. */
  filledBy: readonly RouteName[]
  /** Where learners go who may not open the item. Without it they stay, with a notice. */
  refusedTo?: RouteName
  /** The list and the field that head the frame. */
  title: readonly ['activities' | 'activities_menu', 'title' | 'type_title']
  /** What the frame shows beside menu and activity. */
  extra?: 'progress' | 'chat' | 'next'
  /** The phone's menu: none, or one that closes when something is chosen, or stays open. */
  phoneMenu?: 'closes' | 'stays'
}

/** The places in which activities are worked through, and what differs between them. */
export const activityContexts = {
  course: {
    store: 'activities', assessments: 'course', activity: 'course_activity', page: 'course',
    filledBy: ['course', 'trail_course'], title: ['activities_menu', 'type_title'], extra: 'progress',
  },
  webinar: {
    store: 'activities_webinar', assessments: 'webinar', activity: 'webinar_activity', page: 'webinar', lounge: 'webinar_lounge',
    filledBy: ['webinar', 'trail_webinar', 'webinar_lounge'], refusedTo: 'webinars', title: ['activities', 'type_title'], extra: 'chat', phoneMenu: 'closes',
  },
  live_class: {
    store: 'activities_live_class', assessments: 'live_class', activity: 'live_class_activity', page: 'live_class',
    filledBy: ['live_class', 'trail_live_class'], refusedTo: 'live_classes', title: ['activities', 'title'], phoneMenu: 'closes',
  },
  // The four of a face-to-face class share a store module, so a list that is there may be another one's.
  presential: {
    store: 'activities_presential', assessments: 'presential', activity: 'presential_activity', page: 'presential',
    filledBy: [], refusedTo: 'presentials', title: ['activities', 'type_title'], phoneMenu: 'stays',
  },
  presential_webinar: {
    store: 'activities_presential', assessments: 'presential', activity: 'presential_webinar_activity', page: 'presential',
    filledBy: [], refusedTo: 'presentials', title: ['activities', 'type_title'], extra: 'chat', phoneMenu: 'stays',
  },
  presential_live_class: {
    store: 'activities_presential', assessments: 'presential', activity: 'presential_live_class_activity', page: 'presential',
    filledBy: [], refusedTo: 'presentials', title: ['activities', 'title'], phoneMenu: 'stays',
  },
  presential_reactions: {
    store: 'activities_presential', assessments: 'presential', activity: 'presential_reactions_activity', page: 'presential',
    filledBy: [], refusedTo: 'presentials', title: ['activities', 'type_title'], extra: 'next', phoneMenu: 'stays',
  },
} as const satisfies Record<string, Row>

export type ContextName = keyof typeof activityContexts
export type ActivityContext = Row

/** What names the item whose activities they are: its id, and in a trail, a class or a session theirs too. */
export type ItemIds = Ids & { id: Id; id_trail?: Id; id_catalog?: Id; event_id?: Id }

/** The address on the route itself or, with a trail's id, on its twin. */
export const twin = (name: TwinRoute, params: ItemIds) => routeTo(params.id_trail ? `trail_${name}` : name, { params })

export const activityRoute = ({ activity }: ActivityContext, ids: ItemIds, hierarchy_order: Id) => twin(activity, { ...ids, hierarchy_order })

export function pageRoute({ page, lounge }: ActivityContext, { event_id: _session, ...ids }: ItemIds) {
  return twin(lounge && getter('webinars/webcast_lounge_template') ? lounge : page, ids as ItemIds)
}
