/**
 * Resolves like the promise, but to `undefined` if the promise takes too long. Forms use this when
 * the server checks a value before a submit: after 10 seconds the user can submit the form anyway,
 * and the server checks the value again.
 */
export const withTimeout = <Result>(promise: Promise<Result>, maxMilliseconds = 10_000) =>
  Promise.race([promise, new Promise<undefined>((resolve) => setTimeout(resolve, maxMilliseconds))])
