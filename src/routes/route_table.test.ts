import { expect, it } from 'vitest'
import type { RouteGroup } from './route_group'
import { routeGroups } from './route_table'

it('courses, events and activities in a trail have the same pages as outside of it', () => {
  const pages = new Map(
    (routeGroups as readonly RouteGroup[]).flatMap(({ layoutProps, routes }) =>
      routes.map(({ name, screen, props }) => [name, { layoutProps, screen, props }]),
    ),
  )
  const trailRoutes = [...pages.keys()].filter((name) => name.startsWith('trail_'))
  expect(trailRoutes).not.toEqual([])
  for (const name of trailRoutes) expect(pages.get(name), name).toEqual(pages.get(name.replace('trail_', '')))
})
