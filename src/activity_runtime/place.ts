import { inject, type InjectionKey, provide, type Ref, ref } from 'vue'
import { useRoute } from 'vue-router'
import { activityContexts, type ActivityContext, type ContextName, type ItemIds } from '@/content/activities/contexts'

/** Where activities are worked through. The frame hands it down, so that nothing inside it asks the route or names a store. */
export interface Place {
  name: ContextName
  context: ActivityContext
  /**
   * They follow the route. A player takes them out when it is created: by its last report the learner may be
   * somewhere else.
   */
  readonly ids: ItemIds
  /** The lists couldn't be loaded, and there are none from before. */
  hasNoList: Ref<boolean>
}

const key: InjectionKey<Place> = Symbol('place of the activities')

export function providePlace(name: ContextName): Place {
  const route = useRoute()
  const place = {
    name,
    context: activityContexts[name],
    get ids() {
      const { hierarchy_order: _position, ...ids } = route.params
      return ids as ItemIds
    },
    hasNoList: ref(false),
  }
  provide(key, place)
  return place
}

export const usePlace = () => inject(key)!
