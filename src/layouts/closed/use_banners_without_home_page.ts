import { computed, watch } from 'vue'
import { useRoute } from 'vue-router'
import { readWelcomeBanners } from '@/api/banners'
import { useEventBusListener } from '@/core/event_bus'
import { dispatch } from '@/core/state'
import { getHomeRouteName } from '@/session/landing_page'
import { useLatestRequest } from '@/shared/use_latest_request'

/**
 * Usually the home page loads the welcome banners. If the company has no home page, this composable loads them when the user
 * opens the page that replaces it.
 */
export function useBannersWithoutHomePage() {
  const route = useRoute()
  const isHomeReplacement = computed(() => route.name !== 'home' && route.name === getHomeRouteName())
  const { data: banners, load } = useLatestRequest(readWelcomeBanners)
  function loadIfHomeReplacement() {
    if (isHomeReplacement.value) void load()
  }
  watch(isHomeReplacement, loadIfHomeReplacement, { immediate: true })
  useEventBusListener('reloadHome', loadIfHomeReplacement)
  watch(banners, (loadedBanners) => {
    if (loadedBanners) dispatch('welcome_banner/SET_WELCOME_BANNER', [loadedBanners])
  })
}
