import type { LocalizedText } from '@/api/agreements'
import { languageIds } from './platform'

const createTranslations = (portugueseBody: string, englishBody: string): LocalizedText[] => [
  { language: languageIds.portuguese, body: portugueseBody },
  { language: languageIds.english, body: englishBody },
]

export const termsAndConditions = createTranslations(
  '<h2>Uso da plataforma</h2><p>Sua conta é pessoal. Não compartilhe sua senha.</p><h2>Seus dados</h2><p>Guardamos o que você conclui para emitir certificados.</p>',
  `<h2>Using the platform</h2><p>Your account is personal. Don't share your password, and sign out on devices that others use.</p>
  <h2>Your data</h2><p>We keep what you have completed, so that you can show your certificates. Your team lead sees <b>which</b> courses you have finished, not your answers.</p>
  <h2>Our content</h2><p>Courses, films and texts are for you. Ask before you pass them on: <a href="https://example.com/contact">contact us</a>.</p>`,
)

export const cookiesPolicy = createTranslations(
  '<p>Cookies lembram seu acesso e seu idioma. <b>Nenhum</b> deles segue você em outros sites.</p>',
  '<p>Cookies remember that you are signed in, and in which language.</p><p><b>None</b> of them follows you to other sites.</p>',
)

export const aboutPageText = createTranslations(
  '<h2>Quem somos</h2><p>Reunimos em um só lugar o que as nossas equipes precisam aprender.</p>',
  `<h2>Who we are</h2><p>We bring together what the teams of our firms need to learn: in the shop, in the office and on the road.</p>
  <h2>How we work</h2><p>Every course is written with people who do the job. Tell us what is missing: <a href="https://example.com/contact">contact us</a>.</p>`,
)

export const privacyPolicy = createTranslations(
  '<h2>O que guardamos</h2><p>Seu nome, seu e-mail e o que você conclui.</p>',
  `<h2>What we keep</h2><p>Your name, your e-mail address, and what you have completed.</p>
  <h2>Who sees it</h2><p>Your firm. We pass nothing on to others, and delete everything when you close your account.</p>`,
)
