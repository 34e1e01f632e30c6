import MarkdownIt from 'markdown-it'
import taskLists from 'markdown-it-task-lists'

// Markup in the text stays text. A single line end is a line break, as in the editors that write these texts.
const renderer = new MarkdownIt({ html: false, breaks: true }).use(taskLists)

/** Editors write an empty line as `<br />`; with any attribute it is markup like all other. */
renderer.inline.ruler.before('html_inline', 'line_break', (state, silent) => {
  const tag = /<br\s*\/?>/iy
  tag.lastIndex = state.pos
  if (!tag.test(state.src)) return false
  if (!silent) state.push('hardbreak', 'br', 0)
  state.pos = tag.lastIndex
  return true
})

export const renderMarkdown = (text: string) => renderer.render(text)
