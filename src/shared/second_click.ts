/** The second half of a double click. On a fast line it would begin the same anew, or already press the next screen's button. */
export const isSecondClick = (event: Event) => (event as MouseEvent).detail > 1
