import { toHttpUrl, upgradeToHttps } from '@/core/helpers/http_url'
import { settings } from '@/core/settings'

/**
 * Returns a URL that works in an iframe.
 *
 * Some pages only work if their host and the app's host both start with "www.", or neither does. So this function adds
 * or removes "www.". URLs that contain `ownPages` (the platform's own host) stay unchanged.
 */
export function toEmbeddableUrl(
  url: string | null | undefined,
  currentOrigin = window.location.origin,
  ownPages = settings.ownPages,
): string {
  const httpUrl = toHttpUrl(url)
  const isOwnPage = ownPages && httpUrl.includes(ownPages)
  if (isOwnPage || !currentOrigin.startsWith('https://')) return httpUrl
  // Only change the start of the URL. It may contain a second URL, for example of a document that the page shows.
  const urlWithoutWww = httpUrl.replace(/^https:\/\/www\./, 'https://')
  const needsWww = currentOrigin.startsWith('https://www.')
  return needsWww ? urlWithoutWww.replace(/^https:\/\//, 'https://www.') : urlWithoutWww
}

const slideHosts = __IS_DEMO__
  ? [...settings.slideHosts.split(','), window.location.hostname]
  : settings.slideHosts.split(',')

/** Returns the URL of a presentation from its embed code. If the host isn't allowed, returns an empty string. */
export function getSlidesUrlFromEmbedCode(embedCode: string | null | undefined, allowedHosts = slideHosts): string {
  // Inside a `<template>` element, the browser loads no images and runs no scripts.
  const template = document.createElement('template')
  template.innerHTML = embedCode ?? ''
  const src = template.content.querySelector('iframe')?.getAttribute('src') ?? ''
  const url = toHttpUrl(upgradeToHttps(src))
  if (!url) return ''
  const { hostname } = new URL(url)
  const isAllowed = allowedHosts.some((host) => hostname === host || hostname.endsWith(`.${host}`))
  return isAllowed ? url : ''
}
