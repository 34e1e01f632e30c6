import type { AboutPageText, PublicCatalogueBanner, PublicCatalogueCountry } from '@/api/public_catalogue'
import { homeBannerImages, listBannerImages, newsImages } from '../assets'
import { countries } from './countries'
import { languageIds } from './platform'

/** The courses that visitors from one country see without signing in. */
interface CountryCatalogue extends PublicCatalogueCountry {
  /** The areas of the catalogue. `courses` contains course ids in display order. */
  areas: { name: string; courses: number[] }[]
  banners: PublicCatalogueBanner[]
  users: number
  certificates: number
}

const createBanner = (
  id: number,
  { desktop, phone }: (typeof homeBannerImages)[number],
  url: string | null = null,
): PublicCatalogueBanner => ({ id, url, image_desktop: desktop, image_mobile: phone })

export const createPublicCourseCatalogue = (): { countries: CountryCatalogue[]; abouts: AboutPageText[] } => ({
  countries: [
    {
      ...countries.brazil,
      areas: [
        { name: 'For your first weeks', courses: [1, 2, 4, 10, 17, 57] },
        { name: 'At the counter and in the store', courses: [23, 25, 45, 49, 21] },
        { name: 'Technology that helps', courses: [6, 11, 16, 15] },
        { name: 'Leading people', courses: [9, 29, 13] },
      ],
      banners: [
        createBanner(1, homeBannerImages[0], '/portfolio-course/1'),
        createBanner(2, homeBannerImages[1]),
        createBanner(3, homeBannerImages[2], 'https://example.com/'),
      ],
      users: 18_400,
      certificates: 52_310,
    },
    {
      ...countries.mexico,
      areas: [
        { name: 'Safe at work', courses: [12, 32, 20, 56] },
        { name: 'Better conversations', courses: [5, 10, 26] },
      ],
      banners: [createBanner(4, listBannerImages[1])],
      users: 2_150,
      certificates: 6_020,
    },
  ],
  abouts: [
    [
      languageIds.english,
      'Since 2019 we have been learning from one another: short courses, made by colleagues who do the job every day. Some of them are open to everybody.',
    ],
    [
      languageIds.portuguese,
      'Desde 2019 aprendemos uns com os outros: cursos curtos, feitos por colegas que fazem o trabalho todos os dias. Alguns deles são abertos a todos.',
    ],
    [
      languageIds.spanish,
      'Desde 2019 aprendemos unos de otros: cursos cortos, hechos por compañeros que hacen el trabajo todos los días. Algunos están abiertos a todos.',
    ],
    [
      languageIds.french,
      'Depuis 2019, nous apprenons les uns des autres : des cours brefs, faits par des collègues qui exercent le métier chaque jour. Certains sont ouverts à tous.',
    ],
  ].map(([language, description]) => ({
    language: language!,
    description: String(description),
    image: newsImages.new_office,
  })),
})
