import { beforeAll, expect, it } from 'vitest'
import { addRoutes } from '@/routes'
import { withoutSignIn } from './without_sign_in'

beforeAll(addRoutes)

const { origin } = window.location

const harmless = ['#/online-courses/5?tab=forum', '#chapter', 'https://shop.example/#/home?token=1', 'mailto:ana@firm.example', 'https://', '']

it.each<[string, string?]>([
  ['/#/home?token=bruno', `${origin}/#/home`],
  ['#/online-courses/5?tab=forum&%74oken=bruno&at=1#end', `${origin}/#/online-courses/5?tab=forum#end`],
  [`${origin}/index.html?x=1#nowhere?token`, `${origin}/index.html?x=1#/nowhere`],
  ['/home?token=bruno', `${origin}/home`],
  ['#/login-redirect-v2?at=bruno'],
  ['#/WebService-Login/bruno/'],
  ['/webservice-login/bruno'],
  ...harmless.map((address): [string, string] => [address, address]),
])('a link to "%s" leads to "%s"', (given, expected) => expect(withoutSignIn(given)).toBe(expected))
