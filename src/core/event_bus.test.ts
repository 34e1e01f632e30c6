import { expect, it } from 'vitest'
import { createApp } from 'vue'
import { $eventBus, useEventBusListener } from './event_bus'

it('a component’s listener ends with the component, and those of other components stay', () => {
  const received: string[] = []
  const [page] = ['page', 'header'].map((name) => {
    const component = createApp({
      setup: () => {
        useEventBusListener('updateUserPoints', () => received.push(name))
        return () => null
      },
    })
    component.mount(document.createElement('div'))
    return component
  })
  page!.unmount()
  $eventBus.emit('updateUserPoints', [])
  expect(received).toEqual(['header'])
})
