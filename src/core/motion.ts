/** Who asks the device for less motion gets everything at its place at once. */
export const isCalm = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** How a page moves to what is shown next. */
export const scrollBehavior = (): ScrollBehavior => (isCalm() ? 'auto' : 'smooth')
