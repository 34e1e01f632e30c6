const tolerance = 1

/** The second at which a medium goes on: from its start when it was left at its end. */
export const goesOnAt = (saved: number, total: number) => (saved >= total - tolerance ? 0 : saved)
