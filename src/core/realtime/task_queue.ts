/** Runs asynchronous tasks one after another, in the order in which they are added. */
export function createTaskQueue() {
  let lastTask: Promise<unknown> = Promise.resolve()
  return {
    /** Runs the task after all earlier ones, also if they fail, and returns its result. */
    add<T>(task: () => Promise<T>): Promise<T> {
      const result = lastTask.then(task)
      lastTask = result.catch(() => {})
      return result
    },
    /** Resolves when all tasks that have been added until now have ended. Never rejects. */
    waitForTasks: () => lastTask,
  }
}
