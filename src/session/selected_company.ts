import { computed } from 'vue'
import { findById } from '@/core/helpers/find_by_id'
import { settings } from '@/core/settings'
import { getter } from '@/core/state'

/**
 * Returns the company that the user has selected, or `undefined` if the list of companies hasn't
 * loaded yet or doesn't contain it.
 */
export const getSelectedCompany = () => findById(getter('params/clients'), getter('common/id_user_client_selected'))

export const useSelectedCompany = () => computed(getSelectedCompany)

/** The URL of the company's banner image, or `undefined` if the company hasn't uploaded one. */
export const useCompanyHomeBannerUrl = () =>
  computed(() => {
    const banner = getSelectedCompany()?.home_banner
    return banner && banner !== settings.emptyPicture ? banner : undefined
  })
