/**
 * Keeps texts up to date while the browser translates the page.
 *
 * Chrome and Edge replace each text node with a `<font>` element, but Vue goes on changing and removing the old text node. A user
 * who has just enrolled in a course would still see "Enroll", and the next click would undo the enrolment.
 *
 * So each replaced text node is put into a fragment outside of the page, where it can be observed:
 * - When Vue changes the text node, the text node replaces the `<font>` element. The browser then translates it again.
 * - When Vue removes the text node, the `<font>` element is removed too.
 */
export function updateTranslatedTexts() {
  /** The `<font>` elements, by the fragment that contains the old text node. */
  const translations = new WeakMap<Node, ChildNode>()

  const fragmentObserver = new MutationObserver((changes) => {
    for (const { target, removedNodes } of changes) {
      const [removedText] = removedNodes
      if (removedText) {
        const translation = translations.get(target)
        // To show the original text again, the browser may move the text node into the `<font>` element.
        if (!translation?.contains(removedText)) translation?.remove()
      } else {
        const changedText = target as Text
        // If Vue has changed the text node and then removed it, there is no fragment any more.
        const fragment = changedText.parentNode
        if (fragment) translations.get(fragment)?.replaceWith(changedText)
      }
    }
  })

  const pageObserver = new MutationObserver((changes) => {
    for (const { removedNodes, addedNodes, previousSibling } of changes) {
      const [text] = removedNodes
      // If the browser inserts the translation first and then removes the text, the translation is the previous sibling.
      const translation = addedNodes[0] ?? previousSibling
      // Some translators keep the text node inside the `<font>` element. Then Vue's changes are visible.
      const isReplaced = text instanceof Text && !text.parentNode && translation?.nodeName === 'FONT'
      if (!isReplaced) continue
      const fragment = new DocumentFragment()
      fragment.append(text)
      translations.set(fragment, translation as HTMLElement)
      fragmentObserver.observe(fragment, { childList: true, characterData: true, subtree: true })
    }
  })
  pageObserver.observe(document.body, { childList: true, subtree: true })
}
