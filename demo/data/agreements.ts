import type { LocalizedBody } from '@/api/agreements'
import { languageIds } from './platform'

const texts = (portuguese: string, english: string): LocalizedBody[] => [
  { language: languageIds.portuguese, body: portuguese },
  { language: languageIds.english, body: english },
]

export const terms = texts(
  '<h2>Uso da plataforma</h2><p>Sua conta é pessoal. Não compartilhe sua senha.</p><h2>Seus dados</h2><p>Guardamos o que você conclui para emitir certificados.</p>',
  `<h2>Using the platform</h2><p>Your account is personal. Don't share your password, and sign out on devices that others use.</p>
  <h2>Your data</h2><p>We keep what you have completed, so that you can show your certificates. Your team lead sees <b>which</b> courses you have finished, not your answers.</p>
  <h2>Our content</h2><p>Courses, films and texts are for you. Ask before you pass them on: <a href="https://example.com/contact">contact us</a>.</p>`,
)

export const cookiesPolicy = texts(
  '<p>Cookies lembram seu acesso e seu idioma. <b>Nenhum</b> deles segue você em outros sites.</p>',
  '<p>Cookies remember that you are signed in, and in which language.</p><p><b>None</b> of them follows you to other sites.</p>',
)
