import type { ActivityRecord } from '@/api/activities'
import { $eventBus } from '@/core/event_bus'

// `ActivityLayout` listens to these two events. It loads the activity list again, which updates the menu and the
// "next activity" button. The pages of courses, events and trails also listen to `getActivities`, because the user may
// already be back there.

/** Loads the activity list again. The open test or evaluation stays in its current step. */
export const reloadActivityList = () => $eventBus.emit('getActivities', [])

/** Loads the activity list again and restarts the given test or evaluation. Its intro then shows the new result. */
export const reloadAndRestartActivity = ({ uid }: ActivityRecord) => $eventBus.emit('forceGetActivities', uid)
