import { logos, ownDrawings, shapes, startIcons, strokes } from './table.ts'

type Drawing = keyof typeof strokes | keyof typeof shapes
type Logo = keyof typeof logos | keyof typeof ownDrawings

export type IconName = `${'fal' | 'far' | 'fas'} fa-${Drawing}` | `fab fa-${Logo}`

/** Some names carry words that only a font needed: "fab fah fa-lg fa-twitter" asks for "fab fa-twitter". */
export const plainName = (name: string) => name.replace(/ (fah|fa-lg|fa-xl)\b/g, '')

const isKey = <T extends object>(table: T, key: string): key is keyof T & string => Object.hasOwn(table, key)

/** The drawing for a name: a file of the set as "weight/name", or a path of our own. */
export const drawingOf = (name: string): { file: string } | { path: string } | undefined => {
  const [style, key = ''] = name.split(' fa-')
  if (style === 'fab') {
    if (isKey(ownDrawings, key)) return { path: ownDrawings[key] }
    return isKey(logos, key) ? { file: `fill/${logos[key]}-fill` } : undefined
  }
  const drawing = isKey(strokes, key) ? strokes[key] : isKey(shapes, key) ? shapes[key] : undefined
  if (!drawing) return undefined
  if (style === 'fal') return { file: `light/${drawing}-light` }
  if (style === 'far') return { file: `regular/${drawing}` }
  const solid = isKey(strokes, key) ? 'bold' : 'fill'
  return style === 'fas' ? { file: `${solid}/${drawing}-${solid}` } : undefined
}

const iconPattern = /(?:\b(fa[lrsb]) (?:fah )?(?:fa-(?:lg|xl) )?)?\bfa-([a-z0-9-]*[a-z0-9])/g

/** A name whose style is put before it at run time (liked or not) counts in every style it has. */
export const iconNamesIn = (source: string) =>
  [...source.matchAll(iconPattern)].flatMap(([, style, key]) =>
    style ? [`${style} fa-${key}`] : ['fal', 'far', 'fas', 'fab'].map((each) => `${each} fa-${key}`).filter(drawingOf),
  )

const namesIn = (styles: string[], ...tables: object[]) =>
  styles.flatMap((style) => tables.flatMap((table) => Object.keys(table).map((key) => `${style} fa-${key}`)))

export const everyIconName = () => [...namesIn(['fal', 'far', 'fas'], strokes, shapes), ...namesIn(['fab'], logos, ownDrawings)]

/** What goes in which chunk; `written` are the names found in the sources. */
export const iconGroups = (written: string[]) => {
  const start = new Set<string>(startIcons)
  const screens = new Set(written.filter((name) => !start.has(name) && drawingOf(name)))
  return { start: [...start], screens: [...screens], others: namesIn(['far'], strokes, shapes) }
}
