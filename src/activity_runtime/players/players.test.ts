import { expect, it } from 'vitest'
import { followWww, slideFrame } from './frame_addresses'
import { isSavedPage } from './saved_pages'
import { youtubeId } from './youtube_id'

it.each([
  ['https://www.youtube.com/watch?v=aqz-KE-bpKQ&t=10', 'aqz-KE-bpKQ'],
  ['https://www.youtube.com/watch?app=desktop&v=aqz-KE-bpKQ', 'aqz-KE-bpKQ'],
  ['https://youtu.be/vqz-KE-bpKQ?si=x', 'vqz-KE-bpKQ'],
  ['https://www.youtube.com/embed/aqz-KE-bpKQ#t=1', 'aqz-KE-bpKQ'],
  ['https://www.youtube.com/watch?v=short', undefined],
  ['https://elsewhere.example/aqz-KE-bpKQ', undefined],
])('finds the video of %s', (address, id) => expect(youtubeId(address)).toBe(id))

it.each([[12, [3, 6, 9, 12]], [6, [2, 4, 6]], [5, [1, 2, 3, 4, 5]], [17, [4, 8, 12, 16, 17]]])('of %d pages saves %j', (total, saved) => {
  const pages = Array.from({ length: total }, (_, index) => index + 1)
  expect(pages.filter((page) => isSavedPage(page, total))).toEqual(saved)
})

it.each([
  ['https://www.firm.example', 'https://packages.example/1', 'https://www.packages.example/1'],
  ['https://firm.example', 'https://www.packages.example/1', 'https://packages.example/1'],
  ['https://firm.example', 'https://www.own.example/1', 'https://www.own.example/1'],
  ['https://firm.example', 'javascript:alert(1)', ''],
  ['https://firm.example', null, ''],
])('on %s a page at %s is opened at "%s"', (origin, given, opened) => expect(followWww(given, origin, 'www.own.example')).toBe(opened))

it.each([
  ['<iframe src="//www.slides.example/embed/1"></iframe><script>alert(1)</script>', 'https://www.slides.example/embed/1'],
  ['<iframe src="http://slides.example/embed/1"></iframe>', 'https://slides.example/embed/1'],
  ['<iframe src="https://slides.example.evil.example/1"></iframe>', ''],
  ['<iframe src="javascript:alert(1)"></iframe>', ''],
  ['<b>No frame</b>', ''],
])('of %s shows "%s"', (markup, shown) => expect(slideFrame(markup, ['slides.example'])).toBe(shown))
