import { expect, it } from 'vitest'
import { createTextWidget, type Format } from './text_widget'

// The cursor stands in the last line.
it.each<[Format[], string, on?: Format[]]>([
  [['heading'], 'one\n\n## two', ['heading']],
  [['heading', 'heading'], 'one\n\ntwo'],
  [['ul'], 'one\n\n* two', ['ul']],
  [['ol'], 'one\n\n1. two', ['ol']],
  [['task'], 'one\n\n* [ ] two', ['task']],
  [['ul', 'task'], 'one\n\n* [ ] two', ['task']],
  [['task', 'ol'], 'one\n\n1. two', ['ol']],
  [['ol', 'ul'], 'one\n\n* two', ['ul']],
  [['ol', 'ol'], 'one\n\ntwo'],
  [['task', 'outdent'], 'one\n\ntwo'],
])('%j makes of two lines %j', async (presses, expected, on = []) => {
  let text = ''
  let formats: Format[] = []
  const widget = await createTextWidget({
    host: document.body.appendChild(document.createElement('div')), label: 'Answer', onText: (markdown) => { text = markdown }, onFormats: (now) => { formats = now },
  })
  widget.replace('one\n\ntwo')
  presses.forEach(widget.format)
  expect([text.trim(), formats]).toEqual([expected, on])
  await widget.destroy()
})
