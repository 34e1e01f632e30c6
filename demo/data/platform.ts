import type { Language, LayoutSettings, LoginSettings, RegistrationSettings } from '@/api/records'
import { placeholderImageUrl, signInBackgrounds } from '../assets'

// Settings of the whole platform, which are the same for all companies.

export const languageIds = { portuguese: 1, english: 2, spanish: 3, french: 4 }

export const languages: Language[] = [
  { id: languageIds.portuguese, code: 'pt-br', name: 'Português', country_flag: 'br' },
  { id: languageIds.english, code: 'en-us', name: 'English', country_flag: 'us' },
  { id: languageIds.spanish, code: 'es-es', name: 'Español', country_flag: 'es' },
  { id: languageIds.french, code: 'fr-fr', name: 'Français', country_flag: 'fr' },
]

/** Returns the settings of the sign-in page. The two omitted fields can change while the demo server runs. */
export const createLoginSettings = (): Omit<LoginSettings, 'under_maintenance' | 'use_portfolio_page'> => ({
  colors: { primary: '#2c4a7c', secondary: '#b3591c', tertiary: '#ee8f44' },
  logo: '/brand/corvessa.svg',
  logo_pt: placeholderImageUrl,
  logo_en: placeholderImageUrl,
  logo_es: placeholderImageUrl,
  logo_fr: placeholderImageUrl,
  logo_mobile: '/brand/corvessa-light.svg',
  background: signInBackgrounds.desktop,
  login_dark_text: false,
  default_language_id: languageIds.portuguese,
  oauth2: [],
  accept_document: false,
  user_register: true,
  user_pre_register: false,
  use_recaptcha: false,
  use_zendesk_help: false,
  cookies_type: 'default',
})

/** Converts a list of names to an object in which each name has the value `true`. */
const createFlags = (names: string) => Object.fromEntries(names.split(' ').map((name) => [name, true]))

/** The initial password of new users. After the first sign-in, they have to choose a new password. */
export const defaultPassword = 'Welcome1'

/** Three variants of the registration form. `name` shows the field, and `name_mandatory` makes the field required. */
export const registrationFormFields = {
  few: createFlags('name name_mandatory email_fields email_fields_mandatory password_fields'),
  many: createFlags(
    'name name_mandatory email_fields email_fields_mandatory document document_mandatory birthday_year gender ' +
      'mobile_phone_fields address_fields password_fields password_fields_mandatory',
  ),
  all: createFlags(
    'name name_mandatory email_fields email_fields_mandatory password_fields document document_mandatory register register_mandatory register_2 ' +
      'birthday_year birthday_year_mandatory birthday_mandatory gender gender_mandatory is_handicapped handicap_description handicap_description_mandatory ' +
      'mobile_phone_fields mobile_phone_fields_mandatory whatsapp_phone_fields commercial_phone_fields residential_phone_fields ' +
      'address_fields address_fields_mandatory store store_mandatory store_profile regional regional_mandatory company company_mandatory',
  ),
}

export const createRegistrationSettings = (): RegistrationSettings => ({
  use_accept_terms: true,
  password_strong_level: 'medium',
  default_password: defaultPassword,
  recover_password_with_sms: true,
  use_document_mask: true,
  fields: registrationFormFields.many,
})

/** The fields of the profile form. */
export const profileFormFields = createFlags(
  'full_name full_name_required profile nickname birthday gender marital_status document document_disabled email email_required ' +
    'mobile_phone whatsapp_phone company_branches company_branches_disabled address',
)

/** The text in the header, and the colours and links in the footer. */
export const layoutSettings: LayoutSettings = {
  navbar_text: '',
  navbar_link: '',
  footer_custom: false,
  footer_background_color: '',
  footer_text_color: '',
  footer_content_left: '',
  footer_content_center: '',
  footer_content_right: '',
  footer_social_1_image: '/media/social/linkedin.svg',
  footer_social_1_link: 'https://www.linkedin.com/',
  footer_social_2_image: '/media/social/instagram.svg',
  footer_social_2_link: 'https://www.instagram.com/',
  footer_social_3_image: '/media/social/youtube.svg',
  footer_social_3_link: 'https://www.youtube.com/',
  footer_social_4_image: '',
  footer_social_4_link: '',
}
