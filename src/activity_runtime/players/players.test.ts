import { expect, it } from 'vitest'
import { followWww, slideFrame } from './frame_addresses'
import { isSavedPage } from './saved_pages'
import { followWatchedPart } from './watched_part'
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

it.each<[string, (number | 'seek')[], number, boolean]>([
  ['in small steps', [0.2, 0.9, 1.8, 2.7, 3.6], 3.6, true],
  ['with a gap, once the next update comes', [0.5, 2.5, 2.7], 2.7, true],
  ['not by a jump ahead', [0.5, 'seek', 3.5, 3.7], 0.5, false],
  ['nor when the update comes before the seek is told', [0.5, 3.5, 'seek', 3.6, 3.8], 0.5, false],
  ['on from where a jump was taken back', [0.5, 'seek', 3.5, 'seek', 0.7, 1.5], 1.5, true],
  ['no further by watching a part again', [0.9, 1.8, 'seek', 0.2, 0.8], 1.8, true],
])('a film is watched %s', (_, events, reached, isWatchedToEnd) => {
  const film = followWatchedPart()
  for (const event of events) if (event === 'seek') film.jump(); else film.time(event)
  expect([film.reached(), film.end(4)]).toEqual([reached, isWatchedToEnd])
})
