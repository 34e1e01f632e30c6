import { expect, it } from 'vitest'
import { isDoubleClick } from './double_click'

/** Presses the page, and returns whether the click counts as the second one of a double click. */
function press(timeStamp: number, { clientX = 50, pointerType = 'touch', detail = 1 } = {}) {
  const pointerDown = new PointerEvent('pointerdown', { clientX, pointerType })
  Object.defineProperty(pointerDown, 'timeStamp', { value: timeStamp })
  document.dispatchEvent(pointerDown)
  return isDoubleClick(new MouseEvent('click', { detail }))
}

it('recognises a double tap on iPhones, where `detail` of a click is always 1', () => {
  expect(press(1000)).toBe(false)
  expect(press(1200)).toBe(true)
  // A key press after a double tap isn't a click.
  expect(isDoubleClick(new MouseEvent('click', { detail: 0 }))).toBe(false)

  expect(press(2000)).toBe(false)
  expect(press(2200, { clientX: 150 })).toBe(false)
  expect(press(2700, { clientX: 150 })).toBe(false)
})

it('relies on `detail` for clicks with the mouse', () => {
  expect(press(5000, { pointerType: 'mouse' })).toBe(false)
  expect(press(5100, { pointerType: 'mouse' })).toBe(false)
  expect(press(5200, { pointerType: 'mouse', detail: 2 })).toBe(true)
})
