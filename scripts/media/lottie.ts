/**
 * Functions that create the parts of a Lottie animation. The Lottie format has short keys, such as "ty" for the type.
 * See https://lottiefiles.github.io/lottie-docs/.
 */

/** A shape, or a property of the previous shapes, such as a fill colour. `ty` is the type. */
export type LottieShape = { ty: string; [key: string]: unknown }

type Value = number | number[]
type Keyframe = [frame: number, value: Value]
interface AnimatedValue {
  keyframes: Keyframe[]
  isLinear: boolean
}

/** Changes a value from keyframe to keyframe. Each change starts slowly and ends slowly. */
export const createEasedAnimation = (...keyframes: Keyframe[]): AnimatedValue => ({ keyframes, isLinear: false })

/** Changes a value from keyframe to keyframe at a constant speed. */
export const createLinearAnimation = (...keyframes: Keyframe[]): AnimatedValue => ({ keyframes, isLinear: true })

const createProperty = (value: Value | AnimatedValue) => {
  if (typeof value === 'number' || Array.isArray(value)) return { a: 0, k: value }
  const easing = value.isLinear
    ? { o: { x: [0], y: [0] }, i: { x: [1], y: [1] } }
    : { o: { x: [0.4], y: [0] }, i: { x: [0.3], y: [1] } }
  return { a: 1, k: value.keyframes.map(([frame, frameValue]) => ({ t: frame, s: [frameValue].flat(), ...easing })) }
}

/** Returns the red, green and blue values of a colour such as "#5fa98c", from 0 to 1. */
const parseColour = (colour: string) =>
  [1, 3, 5].map((start) => Number((parseInt(colour.slice(start, start + 2), 16) / 255).toFixed(3)))

export const createFill = (colour: string): LottieShape => ({
  ty: 'fl',
  c: createProperty(parseColour(colour)),
  o: createProperty(100),
})

export const createStroke = (colour: string, width: number): LottieShape => ({
  ty: 'st',
  c: createProperty(parseColour(colour)),
  o: createProperty(100),
  w: createProperty(width),
  lc: 2,
  lj: 2,
})

/** Shows only a part of the previous lines in the list of shapes, for example from 0 to 50 percent of their length. */
export const createTrimPath = (
  startPercent: Value | AnimatedValue,
  endPercent: Value | AnimatedValue,
): LottieShape => ({
  ty: 'tm',
  s: createProperty(startPercent),
  e: createProperty(endPercent),
  o: createProperty(0),
  m: 1,
})

export const createEllipse = (width: number, height = width, x = 0, y = 0): LottieShape => ({
  ty: 'el',
  s: createProperty([width, height]),
  p: createProperty([x, y]),
})

export const createRectangle = (width: number, height: number, cornerRadius = 0, x = 0, y = 0): LottieShape => ({
  ty: 'rc',
  s: createProperty([width, height]),
  p: createProperty([x, y]),
  r: createProperty(cornerRadius),
})

/** Each point is [x, y] or, with the control points of a Bézier curve, [x, y, inX, inY, outX, outY]. */
export const createPath = (points: number[][], isClosed = true): LottieShape => ({
  ty: 'sh',
  ks: {
    a: 0,
    k: {
      c: isClosed,
      v: points.map(([x, y]) => [x, y]),
      i: points.map(([, , inX = 0, inY = 0]) => [inX, inY]),
      o: points.map(([, , , , outX = 0, outY = 0]) => [outX, outY]),
    },
  },
})

export const createStar = (radius: number, spikes = 5, innerRadius = radius * 0.45): LottieShape =>
  createPath(
    Array.from({ length: spikes * 2 }, (_, index) => {
      const angle = (index / spikes - 0.5) * Math.PI
      const distance = index % 2 ? innerRadius : radius
      return [Math.cos(angle) * distance, Math.sin(angle) * distance].map(Math.round)
    }),
  )

interface Transform {
  position?: Value | AnimatedValue
  scale?: Value | AnimatedValue
  rotation?: Value | AnimatedValue
  opacity?: Value | AnimatedValue
  /** The point of the layer that is placed at `position`. The layer rotates and grows around this point. */
  anchor?: Value
}

const createTransform = ({
  position = [0, 0],
  scale = [100, 100],
  rotation = 0,
  opacity = 100,
  anchor = [0, 0],
}: Transform) => ({
  p: createProperty(position),
  s: createProperty(scale),
  r: createProperty(rotation),
  o: createProperty(opacity),
  a: createProperty(anchor),
})

export const createShapeGroup = (shapes: LottieShape[], transform: Transform = {}): LottieShape => ({
  ty: 'gr',
  it: [...shapes, { ty: 'tr', ...createTransform(transform) }],
})

export interface AnimationLayer extends Transform {
  shapes: LottieShape[]
}

/** Returns the content of a Lottie file. The first layer is in front of the others. */
export const createLottieAnimation = (
  width: number,
  height: number,
  frameCount: number,
  framesPerSecond: number,
  layers: AnimationLayer[],
) => ({
  v: '5.7.0',
  fr: framesPerSecond,
  ip: 0,
  op: frameCount,
  w: width,
  h: height,
  ddd: 0,
  assets: [],
  layers: layers.map(({ shapes, ...transform }, index) => ({
    ty: 4,
    ind: index + 1,
    ip: 0,
    op: frameCount,
    st: 0,
    sr: 1,
    bm: 0,
    ks: createTransform(transform),
    shapes,
  })),
})
