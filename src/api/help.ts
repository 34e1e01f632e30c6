import { $http, form } from '@/core/http'
import type { Id } from './records'

export interface FaqEntry {
  id: Id
  question: string | null
  faq_question_answer: string | null
  faq_category: Id
}

export interface FaqCategory {
  id: Id
  title: string
}

export interface HelpMessage {
  name: string
  email: string
  subject: string
  message: string
  /** Addresses of uploaded pictures. */
  attachments: string[]
}

export const readFaq = () => $http.list<FaqEntry>('/zandrel_faq/faq/')

export const readFaqCategories = () => $http.list<FaqCategory>('/zandrel_faq/categories/')

/** The subjects that the firm offers; none where it leaves them to the sender. */
export const readHelpTopics = async (language_id: Id) =>
  (await $http.list<{ title: string }>('/clients/help_topics/', { params: { language_id } })).map(({ title }) => title)

export const sendHelpMessage = ({ attachments, ...message }: HelpMessage) => $http.post('/admin_faq/help/', form({ ...message, document: '', attachments }))
