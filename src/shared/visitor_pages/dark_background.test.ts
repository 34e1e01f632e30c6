import { expect, it } from 'vitest'
import { isDarkBackground } from './dark_background'

it.each([
  ['#fff', false],
  ['#1e1e1e', true],
  ['#00f', true],
  ['#0f0', false],
  ['rgb(40, 40, 40)', true],
  ['rgba(250,250,250,0.5)', false],
  ['rgb(250 250 250)', true],
  ['/media/image.webp', true],
  ['', false],
])('the background %j needs light text: %s', (background, needsLightText) => {
  expect(isDarkBackground(background)).toBe(needsLightText)
})
