import type { FaqCategory, FaqEntry } from '../../src/api/help'
import { languageIds } from './platform'

export const faqCategories: FaqCategory[] = [
  { id: 1, title: 'Access' },
  { id: 2, title: 'Courses' },
  { id: 3, title: 'Points' },
]

const faqRows: [category: number, question: string, answer: string][] = [
  [
    1,
    'I forgot my password. What now?',
    'Press “Forgot password” on the sign-in page and type your user name. You get an e-mail with a link to choose a new one; the link works once.',
  ],
  [
    1,
    'Can I use the same account on my phone?',
    'Yes. Sign in with the same user and password. What you have done on one device is there on the other.',
  ],
  [1, 'Who sees what I write in a forum?', 'Everybody who takes the same course, and the people who look after it.'],
  [
    2,
    'Why can’t I open the next lesson?',
    'Some lessons wait for the one before them, others for a date. The lock beside the lesson says which.',
  ],
  [
    2,
    'How often may I take a test?',
    'The test’s first page says how many attempts are left. When none is left, ask your manager for another.',
  ],
  [
    2,
    'Where do I find my certificates?',
    'On your profile, under “Progress”. Each course that has one also shows it on its own page, once you have passed.',
  ],
  [
    3,
    'What do I get points for?',
    'For finished lessons, passed tests and won games. Your profile lists every one of them.',
  ],
  [3, 'Do my points expire?', 'No. They stay as long as you have an account.'],
]

export const faqEntries: FaqEntry[] = faqRows.map(([faq_category, question, faq_question_answer], index) => ({
  id: index + 1,
  question,
  faq_question_answer,
  faq_category,
}))

/** Subjects in the contact form, by language id. If a language has no subjects, users type their own. */
export const contactFormSubjects: Record<string, string[]> = {
  [languageIds.english]: ['I can’t sign in', 'A course doesn’t work', 'My points are wrong', 'Something else'],
  [languageIds.portuguese]: [
    'Não consigo entrar',
    'Um curso não funciona',
    'Meus pontos estão errados',
    'Outro assunto',
  ],
}
