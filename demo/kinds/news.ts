import type { NewsRecord } from '@/api/news'
import { createNewsComments, createNewsRecords, type DemoNewsArticle } from '../data/news'
import { createContentRepository, getProgressFromOpenedDate } from './content_repository'

/** Creates the repository with the news articles and their comments. */
export function createNewsRepository() {
  const comments = createNewsComments()
  const articleRepository = createContentRepository<DemoNewsArticle, NewsRecord>({
    createRecords: createNewsRecords,
    urls: { list: '/zandrel_news/news/' },
    searchResultField: 'news',
    toResponse: (record) => ({ ...record, qty_comments: comments.getByArticle(record.id).length }),
    getImage: ({ images_news: images }) => images?.[0]?.image_url,
    getProgress: ({ read_date }) => getProgressFromOpenedDate(read_date),
  })
  return Object.assign(articleRepository, { comments })
}
