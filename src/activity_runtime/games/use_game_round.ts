import { computed, onBeforeUnmount, reactive, ref, type Ref } from 'vue'
import { usePutAway } from '@/shared/use_put_away'

/** What every game tells the wrapper that opened it. */
export interface GameEvents {
  game_completed: [how: { forfeit: boolean }]
  go_back: []
}

type Emit = ((event: 'game_completed', how: { forfeit: boolean }) => void) & ((event: 'go_back') => void)

interface Verdict {
  score: number
  won: boolean
}

interface Rules<Item> {
  /** Lays out a fresh board and gives its items, of which the learner gets each right or wrong. */
  build: () => Item[]
  /** Marks the items as they stand when the round ends. */
  judge: (items: Item[]) => Verdict
  /** Milliseconds from the end of a round to its result card, to the outcome on it and to the report of a win. */
  timing: { finish: number; outcome: number; report: number }
}

/** The rounds of a game, from one board to the next. All games share them; their rules come from the board. */
export function useGameRound<Item>(emit: Emit, { build, judge, timing }: Rules<Item>) {
  const items = ref([]) as Ref<Item[]>
  /** Lost rounds since the board was opened. */
  const attempts = ref(0)
  /** The board takes no more moves. */
  const ended = ref(false)
  /** The result card is shown. */
  const finished = ref(false)
  const outcome = ref<Verdict>()

  const timers = new Map<unknown, number>()
  /** What an ended round still has to do, even if the learner leaves it early or closes the tab. */
  const owed = new Set<() => void>()

  /** A timer that dies with its round. Of two for the same item, the newer one counts. */
  function after(milliseconds: number, act: () => void, item: unknown = act) {
    clearTimeout(timers.get(item))
    timers.set(item, window.setTimeout(act, milliseconds))
  }

  function owe(milliseconds: number, act: () => void) {
    const pay = () => {
      if (owed.delete(pay)) act()
    }
    owed.add(pay)
    after(milliseconds, pay)
  }

  function end() {
    if (ended.value) return
    ended.value = true
    const verdict = judge(items.value)
    after(timing.finish, () => { finished.value = true })
    owe(timing.outcome, () => {
      outcome.value = verdict
      if (!verdict.won) attempts.value += 1
    })
    if (verdict.won) owe(timing.report, () => emit('game_completed', { forfeit: false }))
  }

  const settle = () => owed.forEach((pay) => pay())

  function close() {
    ended.value = true
    timers.forEach((timer) => clearTimeout(timer))
    timers.clear()
    settle()
  }

  function playAgain() {
    close()
    outcome.value = undefined
    finished.value = false
    ended.value = false
    items.value = build()
  }

  function back() {
    close()
    emit('go_back')
  }

  function forfeit() {
    emit('game_completed', { forfeit: true })
    back()
  }

  onBeforeUnmount(close)
  usePutAway(settle)
  items.value = build()

  const total = computed(() => items.value.length)
  const score = computed(() => outcome.value?.score ?? 0)
  const won = computed(() => outcome.value?.won ?? false)
  return { items, round: reactive({ total, attempts, ended, finished, outcome, score, won, after, end, playAgain, back, forfeit }) }
}

export type GameRound = ReturnType<typeof useGameRound>['round']
