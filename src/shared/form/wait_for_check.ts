const longestWait = 10_000

/** A check that takes too long holds no form back: the server looks again at what it is sent. */
export const waitForCheck = <Answer>(check: Promise<Answer>) =>
  Promise.race([check, new Promise<undefined>((resolve) => setTimeout(resolve, longestWait))])
