/** Whether this is the second click of a double click. Prefer `SingleClickButton`, which ignores such clicks. */
export const isDoubleClick = (click: Event) => (click as MouseEvent).detail > 1
