import { expect, it, vi } from 'vitest'

vi.mock('../load_script', () => ({ loadScript: vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(undefined) }))

it('each request gets a challenge of its own, from one widget', async () => {
  const calls: string[] = []
  let options: Record<string, (token?: string) => void> = {}
  window.grecaptcha = {
    ready: (then) => then(),
    render: (_, given) => {
      options = given as typeof options
      return calls.push('render')
    },
    execute: () => void calls.push('execute'),
    reset: () => void calls.push('reset'),
  }
  const { challenge } = await import('./recaptcha')
  await expect(challenge()).rejects.toThrow('offline')

  const left = vi.fn()
  void challenge().then(left)
  await vi.waitFor(() => expect(calls).toEqual(['render', 'execute']))
  const second = challenge()
  await vi.waitFor(() => expect(calls).toEqual(['render', 'execute', 'reset', 'execute']))
  options.callback!('proof')
  expect([await second, left.mock.calls]).toEqual(['proof', []])

  const third = challenge()
  await vi.waitFor(() => expect(calls).toHaveLength(6))
  options['error-callback']!()
  await expect(third).rejects.toThrow('captcha')
})
