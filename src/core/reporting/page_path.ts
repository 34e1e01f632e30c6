import { type RouteName, router } from '../router'

const pathsWithSecrets: string[] = ['webservice-login', 'set_password', 'recover_password'] satisfies RouteName[]

/** The page as outside services may know it: never its query, and only the pattern of a path that holds a secret. */
export function pagePath({ name, path, matched } = router.currentRoute.value) {
  return pathsWithSecrets.includes(String(name)) ? matched.at(-1)!.path : path
}
