import { expect, it } from 'vitest'
import { isDoubleClick } from './double_click'

/** Clicks the page, and returns whether this counts as the second click of a double click. */
function click(timeStamp: number, { clientX = 50, pointerType = 'touch', detail = 1 } = {}) {
  const event = new PointerEvent('click', { clientX, pointerType, detail })
  Object.defineProperty(event, 'timeStamp', { value: timeStamp })
  document.dispatchEvent(event)
  return isDoubleClick(event)
}

it('recognises a double tap on iPhones, where `detail` of a click is always 1', () => {
  expect(click(1000)).toBe(false)
  expect(click(1200)).toBe(true)
  expect(click(1300, { detail: 0 })).toBe(false)

  expect(click(2000)).toBe(false)
  expect(click(2200, { clientX: 85 })).toBe(false)
  expect(click(2700, { clientX: 85 })).toBe(false)
})

it('relies on `detail` for clicks with the mouse', () => {
  expect(click(5000, { pointerType: 'mouse' })).toBe(false)
  expect(click(5100, { pointerType: 'mouse' })).toBe(false)
  expect(click(5200, { pointerType: 'mouse', detail: 2 })).toBe(true)
})
