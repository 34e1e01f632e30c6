import type { Messages } from '../translate'

// No key stands in two files, so their order doesn't matter.
const messages: Messages = Object.assign({}, ...Object.values(import.meta.glob('./*.json', { eager: true, import: 'default' })))
export default messages
