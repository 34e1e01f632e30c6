import type { Plugin } from 'vite'

const signIn = 'sign_in'

/**
 * Puts what every visit starts with into one file and what the sign-in page adds into a second, which the
 * entry page asks for at once, like the texts: found one after another, they would cost a trip to the server each.
 */
export const firstPage = (): Plugin => ({
  name: 'first-page',
  apply: 'build',
  config: () => ({
    build: {
      rolldownOptions: {
        output: {
          codeSplitting: {
            groups: [
              { name: 'start', tags: ['$initial'], priority: 2 },
              { name: signIn, test: /src\/(?:layouts\/open\/LayoutOpen|screens\/open\/Login)\.vue/, priority: 1 },
            ],
          },
        },
      },
    },
  }),
  transformIndexHtml: {
    order: 'post',
    handler(_, { bundle = {} }) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      const textsOf = (folder: string, pack: string) => chunks
        .filter(({ facadeModuleId }) => facadeModuleId?.endsWith(`/texts/${folder}/first.ts`) || facadeModuleId?.endsWith(`/quasar/lang/${pack}.js`))
        .map(({ fileName }) => `/${fileName}`)
      const texts = { pt: textsOf('pt-BR', 'pt-BR'), en: textsOf('en-US', 'en-US'), es: textsOf('es-ES', 'es'), fr: textsOf('fr-FR', 'fr') }
      const page = chunks.find(({ name }) => name === signIn)
      const link = (rel: string, file: string) => ({ tag: 'link', attrs: { rel, crossorigin: true, href: `/${file}` }, injectTo: 'head' as const })
      return [
        ...(page ? [link('modulepreload', page.fileName), ...[...page.viteMetadata?.importedCss ?? []].map((file) => link('stylesheet', file))] : []),
        // The texts depend on the browser's language. Where a policy forbids this script they only come later.
        {
          tag: 'script',
          children: `for (const href of (${JSON.stringify(texts)})[navigator.language.slice(0, 2)] ?? []) `
            + `document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', crossOrigin: '', href }))`,
          injectTo: 'head-prepend',
        },
      ]
    },
  },
})
