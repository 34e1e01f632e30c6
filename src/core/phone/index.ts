import { Platform } from 'quasar'
import { logFailure } from '../reporting/log_failure'

/** Whether the client runs inside the native phone app. In a browser nothing below does anything or loads anything. */
export const isPhoneShell = Platform.is.capacitor === true

/** For what is only looks: a shell that can't do it changes nothing for the user. */
const decorate = (call: () => Promise<unknown>) => {
  if (isPhoneShell) call().catch(logFailure)
}

export const hideSplashScreen = () => decorate(async () => {
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide()
})

export const setStatusBarColour = (color: string) => decorate(async () => {
  const { StatusBar } = await import('@capacitor/status-bar')
  await StatusBar.setBackgroundColor({ color })
})

/** Calls the handler with each address that opens the app, the one that started it included. */
export async function onOpenedAddress(handler: (address: string) => void) {
  if (!isPhoneShell) return
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => handler(url))
}

/**
 * Writes a file to the device's external storage, from a data address ("data:…;base64,…"), and makes the folders
 * in its name. Gives the address under which this page can play it.
 */
export async function saveFile(name: string, dataAddress: string): Promise<string> {
  const [{ Capacitor }, { Directory, Filesystem }] = await Promise.all([import('@capacitor/core'), import('@capacitor/filesystem')])
  // The app's own folder there; newer phones refuse the shared one.
  const { uri } = await Filesystem.writeFile({ path: name, data: dataAddress, directory: Directory.External, recursive: true })
  return Capacitor.convertFileSrc(uri)
}
