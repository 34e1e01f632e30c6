import { shallowRef } from 'vue'

/** The time as it goes on, for what opens, ends or grows old while it is shown. */
export const now = shallowRef(new Date())
setInterval(() => { now.value = new Date() }, 5000)
