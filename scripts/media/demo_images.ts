/** Images for the demo server: banners, the background of the sign-in page, portraits of users, and news. */
import {
  type ColourScheme,
  colourSchemes,
  createImageWithArch,
  createImageWithHills,
  drawIcon,
  hasDarkBackground,
} from './course_images'
import { getInTurn } from './get_in_turn'
import { createSvg, drawCircle, drawEach, drawLine, drawRectangle, drawShape, placeAt } from './svg_helpers'

/**
 * Returns a banner with an icon in each arch. Wide banners have five arches in a row, and high
 * banners have two rows of two arches.
 */
const createArchBanner = (
  width: number,
  height: number,
  icons: string[],
  { background, dark, medium, light, accent }: ColourScheme,
) => {
  const isWide = width > height
  const [columns, rows] = isWide ? [5, 1] : [2, 2]
  const [columnWidth, rowHeight] = [width / columns, height / rows]
  const radius = columnWidth * 0.42
  return createSvg(
    width,
    height,
    drawRectangle(0, 0, width, height, background) +
      drawEach(Array.from({ length: columns * rows }), (_, index) => {
        const [column, row] = [index % columns, Math.floor(index / columns)]
        const top = rowHeight * (isWide ? getInTurn([0.34, 0.12, 0.24, 0.08, 0.3], index) : 0.12)
        const arch = `M${-radius} ${rowHeight}V${top + radius}A${radius} ${radius} 0 0 1 ${radius} ${top + radius}V${rowHeight}Z`
        const archColour = getInTurn([medium, dark, accent, medium, dark], index)
        const icon = drawIcon(getInTurn(icons, index), archColour === accent ? dark : light, radius * 1.16)
        return placeAt(
          column * columnWidth + columnWidth / 2,
          row * rowHeight,
          drawShape(arch, archColour) + placeAt(0, top + radius * 1.16, icon),
        )
      }),
  )
}

/** Returns a banner with a low sun over hills, and three icons on a road. */
const createRoadBanner = (
  width: number,
  height: number,
  icons: string[],
  { background, dark, medium, light, accent }: ColourScheme,
) => {
  const isWide = width > height
  const sunRadius = height * (isWide ? 0.42 : 0.26)
  const roadTop = height * 0.82
  const iconPositions = isWide ? [0.28, 0.5, 0.72] : [0.2, 0.5, 0.8]
  const iconSize = height * (isWide ? 0.5 : 0.25)
  const hills = `M0 ${height * 0.6}C${width * 0.2} ${height * 0.36} ${width * 0.34} ${height * 0.5} ${width * 0.52} ${height * 0.68}S${width * 0.84} ${height * 0.7} ${width} ${height * 0.48}V${height}H0Z`
  return createSvg(
    width,
    height,
    drawRectangle(0, 0, width, height, background) +
      drawCircle(width / 2, roadTop - sunRadius * 0.75, sunRadius, accent) +
      drawShape(hills, medium) +
      drawRectangle(0, roadTop, width, height - roadTop, dark) +
      drawLine(
        `M0 ${roadTop + (height - roadTop) / 2}H${width}`,
        medium,
        height / 90,
        `${height / 12} ${height / 14}`,
      ) +
      drawEach(iconPositions, (position, index) =>
        placeAt(
          width * position,
          roadTop - iconSize * 0.37,
          drawIcon(getInTurn(icons, index), index === 1 ? dark : light, iconSize),
        ),
      ),
  )
}

/** Returns a banner with rings around the last icon. The other four icons are on the rings. */
const createRingBanner = (
  width: number,
  height: number,
  icons: string[],
  { background, dark, medium, light, accent }: ColourScheme,
) => {
  const isWide = width > height
  const scale = height / (isWide ? 360 : 520)
  const [centreX, centreY] = [width / 2, height / 2]
  const circles = isWide
    ? [
        { x: -330, y: -60, size: 92 },
        { x: -190, y: 76, size: 84 },
        { x: 200, y: -72, size: 88 },
        { x: 340, y: 66, size: 92 },
      ]
    : [
        { x: -120, y: -150, size: 88 },
        { x: 150, y: -112, size: 80 },
        { x: -158, y: 112, size: 84 },
        { x: 126, y: 150, size: 92 },
      ]
  return createSvg(
    width,
    height,
    drawRectangle(0, 0, width, height, background) +
      drawEach([520, 430, 340, 250, 160], (radius, index) =>
        drawCircle(centreX, centreY, radius * scale, index % 2 ? background : medium),
      ) +
      drawCircle(centreX, centreY, 92 * scale, accent) +
      placeAt(centreX, centreY, drawIcon(icons.at(-1)!, light, 116 * scale)) +
      drawEach(circles, ({ x, y, size }, index) =>
        placeAt(
          centreX + x * scale,
          centreY + y * scale,
          drawCircle(0, 0, size * 0.62 * scale, dark) + drawIcon(getInTurn(icons, index), light, size * 0.74 * scale),
        ),
      ),
  )
}

/** Returns a banner with a grid of quarter circles, and icons in some of the tiles. */
const createMosaicBanner = (width: number, height: number, icons: string[], colours: ColourScheme) => {
  const { background, dark, medium, light, accent } = colours
  const tileSize = width > height ? height / 3 : width / 5
  const half = tileSize / 2
  const columns = Math.ceil(width / tileSize)
  const rows = Math.ceil(height / tileSize)
  const tileColours = [dark, medium, background, accent, light]
  const quarterCircle = `M${-half} ${half}A${tileSize} ${tileSize} 0 0 1 ${half} ${-half}V${half}Z`
  let iconCount = 0

  const drawTile = (column: number, row: number) => {
    // The tiles should look random. `Math.random` would change the image each time the script runs.
    const variant = column * 3 + row * 7 + ((column * row) % 4)
    const tileColour = getInTurn(tileColours, variant)
    const isDarkTile = tileColour === dark || (tileColour === background && hasDarkBackground(colours))
    const hasIcon = (column + row * 2) % 5 === 0
    const content = hasIcon
      ? drawIcon(getInTurn(icons, iconCount++), isDarkTile ? light : dark, tileSize * 0.66)
      : `<g transform="rotate(${(variant % 4) * 90})">${drawShape(quarterCircle, getInTurn(tileColours, variant + 2))}</g>`
    return placeAt(
      (column + 0.5) * tileSize,
      (row + 0.5) * tileSize,
      drawRectangle(-half, -half, tileSize + 1, tileSize + 1, tileColour) + content,
    )
  }
  return createSvg(
    width,
    height,
    drawEach(Array.from({ length: columns * rows }), (_, index) =>
      drawTile(index % columns, Math.floor(index / columns)),
    ),
  )
}

const { green, cream, navy, lightBlue, violet, lightGreen } = colourSchemes

/** Functions that return a banner in the given size. */
export const bannerCreators: Record<string, (width: number, height: number) => string> = {
  home_1: (width, height) => createRoadBanner(width, height, ['storefront', 'trophy', 'users-three'], green),
  home_2: (width, height) =>
    createArchBanner(width, height, ['compass', 'book-open-text', 'graduation-cap', 'medal', 'rocket-launch'], navy),
  home_3: (width, height) =>
    createRingBanner(
      width,
      height,
      ['headphones', 'video-camera', 'chat-circle-dots', 'newspaper', 'lightbulb'],
      cream,
    ),
  list_1: (width, height) =>
    createMosaicBanner(width, height, ['book-open', 'play', 'pencil-simple', 'check-circle', 'star'], lightBlue),
  list_2: (width, height) =>
    createMosaicBanner(width, height, ['map-pin', 'flag', 'footprints', 'mountains', 'trophy'], violet),
  list_3: (width, height) =>
    createMosaicBanner(
      width,
      height,
      ['calendar-check', 'microphone', 'users', 'clock', 'chalkboard-teacher'],
      lightGreen,
    ),
}

export const createSignInBackground = (width: number, height: number) => {
  const drawWave = (top: number, waveHeight: number, colour: string) => {
    const [middle, high, low] = [height * top, height * (top - waveHeight), height * (top + waveHeight)]
    return drawShape(
      `M0 ${middle}C${width * 0.3} ${high} ${width * 0.5} ${low} ${width * 0.74} ${middle}S${width} ${high} ${width} ${high}V${height}H0Z`,
      colour,
    )
  }
  return createSvg(
    width,
    height,
    drawRectangle(0, 0, width, height, '#12355b') +
      drawCircle(width * 0.76, height * 0.34, Math.min(width, height) * 0.16, '#f6b45e') +
      drawWave(0.52, 0.1, '#17496b') +
      drawWave(0.66, 0.09, '#1a6173') +
      drawWave(0.8, 0.08, '#1c7a78') +
      drawWave(0.93, 0.06, '#2a9482'),
  )
}

/**
 * Each hairstyle has a part in front of the face and a part behind the head. `currentColor` is the
 * colour of the hair.
 */
const hairstyles = {
  short: {
    front: drawShape(
      'M62 104C56 58 92 44 122 46S182 62 178 106C172 88 160 80 146 78C118 84 84 78 76 88Q66 92 62 104Z',
      'currentColor',
    ),
    back: '',
  },
  bob: {
    front: drawShape(
      'M60 168C40 70 70 40 120 40S200 70 180 168H156V96C128 98 100 90 88 80Q84 96 84 168Z',
      'currentColor',
    ),
    back: '',
  },
  long: {
    front: drawShape(
      'M72 104C66 60 92 44 120 44S176 60 168 104C150 98 134 86 126 72C116 88 94 98 72 104Z',
      'currentColor',
    ),
    back: drawShape('M56 214C44 80 66 38 120 38S196 80 184 214Z', 'currentColor'),
  },
  curls: {
    front: drawEach(
      [
        [74, 88],
        [82, 66],
        [102, 50],
        [126, 46],
        [148, 54],
        [162, 70],
        [168, 90],
      ],
      ([x, y]) => drawCircle(x, y, 18, 'currentColor'),
    ),
    back: '',
  },
  bun: {
    front:
      drawShape('M66 108C62 62 92 48 120 48S178 62 174 108C166 82 146 74 120 74S74 82 66 108Z', 'currentColor') +
      drawCircle(120, 34, 20, 'currentColor'),
    back: '',
  },
  beard: {
    front: drawShape(
      'M70 118C72 172 96 186 120 186S168 172 170 118C164 138 150 142 120 142S76 138 70 118Z',
      'currentColor',
    ),
    back: '',
  },
  afro: { front: '', back: drawCircle(120, 86, 72, 'currentColor') },
  scarf: {
    front: drawShape('M64 120C60 66 88 44 120 44S180 66 176 120C170 84 148 70 120 70S70 84 64 120Z', 'currentColor'),
    back: drawShape('M52 220C44 90 64 36 120 36S196 90 188 220Z', 'currentColor'),
  },
}

const createPortrait = (
  background: string,
  skinColour: string,
  hairstyle: keyof typeof hairstyles,
  hairColour: string,
  clothesColour: string,
) => {
  const { front, back } = hairstyles[hairstyle]
  const [eyeColour, mouthColour] = ['#2b2b33', hairstyle === 'beard' ? '#ffffff' : '#2b2b33']
  return createSvg(
    240,
    240,
    drawRectangle(0, 0, 240, 240, background) +
      `<g color="${hairColour}">${back}</g>` +
      drawShape('M98 150H142V204H98Z', skinColour) +
      drawShape('M98 168Q120 186 142 168V178Q120 196 98 178Z', '#0000001f') +
      drawShape('M24 240C24 204 60 190 98 186Q120 208 142 186C180 190 216 204 216 240Z', clothesColour) +
      drawRectangle(70, 54, 100, 122, skinColour, 50) +
      `<g color="${hairColour}">${front}</g>` +
      drawCircle(101, 116, 5, eyeColour) +
      drawCircle(139, 116, 5, eyeColour) +
      drawLine('M104 144Q120 156 136 144', mouthColour, 4.5),
  )
}

export const profileImages = [
  createPortrait('#f8dcc0', '#8d5a3b', 'curls', '#2a1d18', '#0f7a6c'),
  createPortrait('#cfe6ee', '#f0c7a4', 'bob', '#6b3f22', '#c8553d'),
  createPortrait('#dfe8cf', '#d99f74', 'short', '#2c211c', '#1d3461'),
  createPortrait('#e8dff5', '#f3d0b3', 'long', '#c9803f', '#48723f'),
  createPortrait('#fbe3b5', '#6f452d', 'afro', '#1f1714', '#7b66a5'),
  createPortrait('#d5ebe4', '#eebd96', 'beard', '#5a4033', '#2f5d62'),
  createPortrait('#f6d3cb', '#c98d62', 'scarf', '#1f6f8b', '#14264a'),
  createPortrait('#dbe2ec', '#f0c7a4', 'bun', '#a9a9b0', '#f2994a'),
]

export const newsImages = {
  new_office: createImageWithHills(['buildings', 'confetti', 'tree'], lightBlue),
  award: createImageWithArch(['trophy', 'medal', 'confetti'], navy),
  solar_roof: createImageWithHills(['solar-panel', 'leaf', 'house'], green),
  campaign: createImageWithArch(['megaphone', 'heart', 'users-three'], cream),
}
