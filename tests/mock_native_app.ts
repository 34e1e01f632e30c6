import type { Page } from '@playwright/test'

/**
 * Simulates the native app (Capacitor). `folder` is the path of the app's files on the device.
 * Returns a function that lists the files that the client has written.
 */
export async function mockNativeApp(page: Page, { folder = 'app' } = {}) {
  await page.addInitScript((folder) => {
    const writtenFiles: Record<string, string> = {}
    const describeMethods = (...names: string[]) => names.map((name) => ({ name, rtype: 'promise' }))
    Object.assign(window, {
      writtenFiles,
      androidBridge: {},
      Capacitor: {
        Plugins: {},
        PluginHeaders: [
          { name: 'Filesystem', methods: describeMethods('writeFile', 'getUri', 'deleteFile') },
          { name: 'SplashScreen', methods: describeMethods('hide') },
          { name: 'StatusBar', methods: describeMethods('setBackgroundColor') },
          { name: 'App', methods: [{ name: 'addListener' }, ...describeMethods('minimizeApp')] },
        ],
        // Makes the client's event listeners global. Tests can call `backButton()` and `appUrlOpen({ url })`.
        nativeCallback: (
          _plugin: string,
          _method: string,
          { eventName }: { eventName: string },
          listener: () => void,
        ) => Object.assign(window, { [eventName]: listener }),
        nativePromise: async (
          _plugin: string,
          method: string,
          { path, data, directory } = { path: '', data: '', directory: '' },
        ) => {
          if (method === 'writeFile') writtenFiles[`${directory} ${path}`] = data
          if (method === 'deleteFile') delete writtenFiles[`${directory} ${path}`]
          // Changes the title, so that tests can see that the app was minimized.
          if (method === 'minimizeApp') document.title = 'minimized'
          return { uri: `file:///${folder}/${path}` }
        },
        convertFileSrc: (uri: string) => uri.replace('file:///', '/media/audio/lesson.mp3?stored='),
      },
    })
  }, folder)
  return () =>
    page.evaluate(() => {
      const { writtenFiles } = window as unknown as { writtenFiles: Record<string, string> }
      return Object.entries(writtenFiles)
        .map(([path, data]) => `${path} ${data.slice(0, 22)}`)
        .sort()
    })
}
