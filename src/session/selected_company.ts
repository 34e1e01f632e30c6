import { computed } from 'vue'
import { findById } from '@/core/helpers/find_by_id'
import { settings } from '@/core/settings'
import { getter } from '@/core/state'
import type { Id } from '@/api/records'

export interface Selection {
  /** The id of the company. */
  client: Id
  country: Id
  language: Id
}

/** Returns the ids of the company, country and language that the user has selected. */
export const getSelection = (): Selection => ({
  client: getter('common/id_user_client_selected'),
  country: getter('common/id_user_client_country_selected'),
  language: getter('common/id_user_language_selected'),
})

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
