import type { TextKey } from '@/texts'
import { type RewardsProgrammeLevelName, rewardsProgrammeLevels } from '@/shared/rewards_programme_levels'

/** The text of one paragraph, or the texts of a bullet list. */
type Paragraph = TextKey | TextKey[]

/** The sections of the page about the rewards programme, in display order. */
export const rewardsProgrammePageSections: { heading: TextKey; paragraphs: TextKey[]; hasLevels?: true }[] = [
  {
    heading: 'what_is_ovrix_velluto',
    paragraphs: [
      'ovrix_velluto_is_a_loyalty_program_for_the_retail_trade',
      'you_earn_points_with_sales_courses_mystery_shopper_webinars_and_events',
      'exchange_your_points_for_exclusive_prizes_and_benefits',
      'the_program_is_available_in_seven_countries',
    ],
  },
  {
    heading: 'collect_points_win_prizes_and_enjoy_benefits',
    paragraphs: [
      'visit_the_store_and_discover_its_exclusive_benefits',
      'sell_learn_from_experts_and_watch_your_balance_grow',
      'take_part_in_the_events_in_your_country_and_receive_gifts',
      'are_you_ready_lets_go',
    ],
  },
  {
    heading: 'program_levels',
    paragraphs: [
      'the_more_you_participate_the_more_you_earn',
      'check_out_the_3_levels_of_the_program_and_the_benefits_of_each',
    ],
    hasLevels: true,
  },
  {
    heading: 'how_to_participate',
    paragraphs: [
      'every_quarter_ovrix_selects_stores_and_agencies_for_a_campaign',
      'enter_with_your_ovrix_crestline_account_and_confirm_your_data',
      'not_eligible_yet_dont_worry_new_stores_are_selected_every_quarter',
    ],
  },
  {
    heading: 'who_can_participate',
    paragraphs: [
      'open_to_retail_sales_professionals_in_stores_preselected_by_ovrix',
      'chile_colombia_mexico_peru_brand_promoters',
      'argentina_and_brazil_salespeople',
      'canada_salespeople',
    ],
  },
]

/** For each level of the rewards programme, the texts about its benefits. */
export const rewardsProgrammeLevelBenefits: Record<
  RewardsProgrammeLevelName,
  { subtitle: TextKey; benefits: TextKey[] }
> = {
  follower: { subtitle: 'basic_level', benefits: ['unlimited_access_to_the_program_store'] },
  creator: {
    subtitle: 'intermediate_level',
    benefits: [
      'unlimited_access_to_the_program_store',
      'all_your_points_multiplied_by_1_5',
      'participation_in_ovrix_lovers_events',
      'access_to_program_webinars',
    ],
  },
  influencer: {
    subtitle: 'highest_level_of_ovrix_velluto',
    benefits: [
      'unlimited_access_to_the_program_store',
      'all_your_points_multiplied_by_2',
      'ovrix_lovers_vip_event_invitation',
      'access_to_vip_webinars',
      'gifts_on_special_occasions',
    ],
  },
}

/** The frequently asked questions about the rewards programme, each with the paragraphs of its answer. */
export const rewardsProgrammeFaq: [question: TextKey, ...answer: Paragraph[]][] = [
  [
    'what_should_i_do_to_take_part_in_the_ovrix_velluto_program',
    'sales_agents_and_promoters_in_eligible_stores_can_take_part',
    'you_also_need_a_verified_ovrix_crestline_account',
  ],
  ['what_are_the_benefits_of_the_program', 'prizes_in_the_official_store_special_events_gifts_and_exclusive_webinars'],
  ['how_long_does_a_campaign_last', 'each_campaign_lasts_about_two_and_a_half_months'],
  [
    'how_do_i_know_if_my_store_takes_part_in_the_campaign',
    'ovrix_tells_the_eligible_stores_through_agencies_or_employers',
    'if_your_store_is_not_in_a_campaign_a_message_will_tell_you',
  ],
  ['do_i_have_to_register_again_for_each_campaign', 'yes_each_campaign_needs_its_own_registration'],
  [
    'how_do_i_earn_points',
    'report_the_sales_of_products_with_ovrix_processors_or_technology',
    'courses_webinars_mystery_shopper_and_events_may_also_add_points',
  ],
  [
    'how_do_i_know_how_many_points_a_reported_sale_earns',
    'the_total_shows_right_after_you_report_the_sale',
    'the_points_table_gives_the_worth_of_each_item',
  ],
  ['where_can_i_see_which_ovrix_products_take_part_and_their_points', 'in_the_points_table_section_of_the_home_page'],
  [
    'how_does_the_points_table_work',
    'the_points_of_a_product_depend_on_these_factors',
    ['device_brand', 'ovrix_processor', 'processor_generation', 'form_factor_device_type'],
    'the_table_also_values_webinars_events_and_mystery_shopping',
    'the_table_is_updated_for_each_campaign',
  ],
  ['can_the_value_of_the_points_change', 'it_may_change_by_country_and_quarter_but_stays_fixed_during_a_campaign'],
  [
    'how_can_i_check_my_points',
    'the_points_available_for_redemption_show_in_the_upper_right_corner',
    'your_experience_points_show_in_your_profile_and_decide_your_level',
  ],
  ['do_my_points_expire', 'points_not_redeemed_expire_at_the_end_of_the_campaign'],
  ['can_i_use_my_leftover_points_in_the_next_campaign', 'no_leftover_points_do_not_carry_over'],
  ['what_can_i_do_with_my_points', 'exchange_them_for_prizes_and_experiences_and_take_part_in_events'],
  ['what_are_experience_points', 'the_points_gathered_in_your_campaigns_which_redemptions_do_not_reduce'],
  [
    'what_happens_when_i_reach_the_experience_points_of_the_next_level',
    'a_message_tells_you_that_you_may_move_up_and_the_administrator_decides',
    'the_approval_depends_on_an_audit_of_the_reported_invoices',
  ],
  ['how_do_i_report_my_sales', 'in_the_report_sales_section'],
  ['is_there_a_limit_on_the_sales_that_i_can_report', 'no_limit_but_a_sale_must_be_reported_within_15_days'],
  [
    'which_data_of_the_invoice_should_i_report',
    'report_the_following_data_of_each_sale',
    [
      'chain_where_the_sale_was_made',
      'store_where_the_sale_was_made',
      'date_of_sale',
      'invoice_number',
      'quantity_of_ovrix_products',
      'product_brand',
      'ovrix_processor_and_generation',
      'form_factor_device_type',
      'sku',
      'photo_of_the_invoice',
    ],
  ],
  ['are_the_reported_sales_audited', 'yes_the_invoices_go_through_an_audit_during_the_campaigns'],
  [
    'what_are_the_levels_of_the_program',
    'the_levels_follow_your_performance',
    rewardsProgrammeLevels.map(({ name }) => name),
  ],
  ['what_are_the_benefits_of_each_level', 'see_the_program_levels_section_above'],
  ['how_do_i_move_up_a_level', 'by_reaching_the_experience_points_that_the_next_level_needs'],
  [
    'what_happens_when_i_move_up_a_level',
    'the_benefits_of_the_new_level_apply_for_the_rest_of_the_campaign',
    'the_level_carries_over_to_the_next_campaign',
  ],
  ['can_i_fall_back_a_level', 'yes_if_you_end_a_campaign_short_of_the_points_needed_to_stay'],
  ['what_is_ovrix_lovers', 'an_area_with_exclusive_events_that_brings_the_community_closer'],
  [
    'how_can_i_take_part_in_the_ovrix_lovers_events',
    'each_country_has_its_own_requirements',
    'brazil_canada_and_part_of_mexico',
    ['points_gathered_through_courses_training_mystery_shopper_and_webinars'],
    'the_events_are_open_to_the_second_and_third_levels',
    'argentina_chile_colombia_peru_and_specific_retailers_in_mexico',
    [
      'amount_of_sales_reported',
      'points_gathered_through_the_other_activities_of_the_program',
      'a_combination_of_sales_and_points',
    ],
    'the_events_are_open_to_the_second_and_third_levels',
    'participating_retailers_in_mexico',
  ],
]
