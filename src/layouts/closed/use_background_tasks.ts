import { onMounted } from 'vue'
import { $eventBus } from '@/core/event_bus'
import { waitUntilBrowserIdle } from '@/core/helpers/browser_tasks'
import { importUntilLoaded } from '@/core/missing_chunks'
import { isNativeApp } from '@/core/native_app'
import { logError } from '@/core/reporting/log_error'
import { loadIcons } from '@/shared/icons'
import { usePageRestore } from '@/shared/use_page_restore'

/** Sends the progress reports that were still unsent when the user closed a tab. */
async function sendReportsOfEarlierVisits() {
  await waitUntilBrowserIdle()
  const { sendPendingProgressReports } = await importUntilLoaded(() => import('@/content/progress_report_sender'))
  await sendPendingProgressReports()
}

/** What the layout for signed-in users does in the background. */
export function useBackgroundTasks() {
  // The native app may go offline later, so load all icons at the start.
  if (isNativeApp) void loadIcons()

  onMounted(() => sendReportsOfEarlierVisits().catch(logError))

  // While the user was on another website, the points may have changed. Safari may also have cancelled the request for them.
  usePageRestore(() => $eventBus.emit('updateUserPoints', []))
}
