import { Platform } from 'quasar'
import { logError } from '../reporting/log_error'

/** Whether the app runs as a native app. In a browser the Capacitor plugins aren't loaded. */
export const isNativeApp = Platform.is.capacitor === true

/**
 * Calls a plugin of the native app without waiting for the result. Errors are only logged, because the app works
 * without these features.
 */
const callPlugin = (call: () => Promise<unknown>) => {
  if (isNativeApp) call().catch(logError)
}

export const hideSplashScreen = () =>
  callPlugin(async () => {
    const { SplashScreen } = await import('@capacitor/splash-screen')
    await SplashScreen.hide()
  })

export const setStatusBarColour = (color: string) =>
  callPlugin(async () => {
    const { StatusBar } = await import('@capacitor/status-bar')
    await StatusBar.setBackgroundColor({ color })
  })

/**
 * Calls the handler with each URL that opens the native app, including the URL that has started it. Resolves when the
 * handler is registered, because the app's start waits for this.
 */
export async function onAppUrlOpen(handler: (url: string) => void) {
  if (!isNativeApp) return
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => handler(url))
}

/** Calls the handler when the user presses Android's back button in the native app. */
export const onAndroidBackButton = (handler: () => void) =>
  callPlugin(async () => {
    const { App } = await import('@capacitor/app')
    await App.addListener('backButton', handler)
  })

/** Minimizes the native app. The current page stays open. */
export const minimizeApp = () =>
  callPlugin(async () => {
    const { App } = await import('@capacitor/app')
    await App.minimizeApp()
  })

/**
 * Saves a data URL ("data:…;base64,…") as a file on the device, and creates the folders in `name`. Returns a URL from
 * which the app can play the file. With `isVisibleToUser`, users find the file in their phone's file manager.
 */
export async function saveFileOnDevice(name: string, dataUrl: string, isVisibleToUser = false): Promise<string> {
  const [{ Capacitor }, { Directory, Filesystem }] = await Promise.all([
    import('@capacitor/core'),
    import('@capacitor/filesystem'),
  ])
  const file = { path: name, data: dataUrl, recursive: true }
  const saveInAppFolder = () => Filesystem.writeFile({ ...file, directory: Directory.External })
  // Android 10 denies access to the shared documents folder, and older versions may do so, too.
  // Then use the app's own folder.
  const { uri } = await (isVisibleToUser
    ? Filesystem.writeFile({ ...file, directory: Directory.Documents }).catch(saveInAppFolder)
    : saveInAppFolder())
  return Capacitor.convertFileSrc(uri)
}

/**
 * The path of a saved file, for Capacitor. This only works for files that were saved without folders in their name, and without
 * `isVisibleToUser`.
 */
const getSavedFilePath = (url: string) => url.slice(url.lastIndexOf('/') + 1)

/** Returns the current URL of a saved file. iOS moves the app's files to another folder with each update of the app. */
export async function getSavedFileUrl(oldUrl: string): Promise<string> {
  const [{ Capacitor }, { Directory, Filesystem }] = await Promise.all([
    import('@capacitor/core'),
    import('@capacitor/filesystem'),
  ])
  const { uri } = await Filesystem.getUri({
    path: getSavedFilePath(oldUrl),
    directory: Directory.External,
  })
  return Capacitor.convertFileSrc(uri)
}

/** Deletes a saved file, so that the phone can use its storage again. */
export const deleteSavedFile = (url: string) =>
  callPlugin(async () => {
    const { Directory, Filesystem } = await import('@capacitor/filesystem')
    await Filesystem.deleteFile({ path: getSavedFilePath(url), directory: Directory.External })
  })
