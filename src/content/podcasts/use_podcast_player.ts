import { computed, onBeforeUnmount, type Ref, ref, watch } from 'vue'
import { type EpisodeRecord, type PlayerPlaylist, readPlaylist, readPodcast } from '@/api/podcasts'
import type { Id } from '@/api/records'
import { attempt } from '@/core/attempt'
import { $eventBus, useBus } from '@/core/event_bus'
import { notify } from '@/core/notify'
import { logFailure } from '@/core/reporting/log_failure'
import { getter } from '@/core/state'
import { goesOnAt } from '@/shared/media/goes_on_at'
import { useLatest } from '@/shared/use_latest'
import { usePutAway } from '@/shared/use_put_away'
import { readOwnEpisodes, saveHeard } from './episodes'
import { startPlaylist } from './start_playlist'

const savePause = 500
/** Percent between two saves. */
const saveEvery = 9

/** All that the podcast player does, for any view that has an audio element: it plays list after list, and keeps the learner's place in each episode. */
export function usePodcastPlayer(sound: Readonly<Ref<HTMLAudioElement | null>>) {
  const playlist = ref<PlayerPlaylist>()
  const status = ref<'stopped' | 'playing' | 'paused'>('stopped')
  /** In seconds. The length is 0 until the episode has told it. */
  const position = ref(0)
  const length = ref(0)

  const current = computed(() => (status.value === 'stopped' ? undefined : playlist.value?.audios[playlist.value.position]))
  const percent = computed(() => (length.value ? Math.min(100, Math.round((100 * position.value) / length.value)) : 0))

  // --- The learner's place ---

  let timer: ReturnType<typeof setTimeout> | undefined

  async function save() {
    clearTimeout(timer)
    const [list, episode] = [playlist.value, current.value]
    if (!list || !episode || !length.value) return
    const isAtEnd = position.value >= length.value
    const isTaken = await saveHeard(list, episode, position.value, length.value)
    // Which podcast an episode of a playlist comes from isn't known.
    if (isTaken && isAtEnd) $eventBus.emit('current_time_pause', list.type_playlist === 'podcast' ? list.podcast_id : 0)
  }

  function followTime() {
    // The last report may come when the player is gone.
    if (!current.value) return
    const { currentTime, duration } = sound.value!
    // Before it knows its length, an episode stands at 0, whatever its place.
    if (!(duration > 0)) return
    position.value = currentTime
    length.value = duration
    if (percent.value % saveEvery) return
    clearTimeout(timer)
    timer = setTimeout(save, savePause)
  }

  // --- The sound ---

  function load({ resource_url, current_time, total_time }: EpisodeRecord) {
    clearTimeout(timer)
    position.value = length.value = 0
    const start = goesOnAt(current_time ?? 0, total_time || Infinity)
    sound.value!.src = start ? `${resource_url}#t=${start}` : resource_url
  }

  function play() {
    status.value = 'playing'
    // Another press, or the next episode, may have come before the sound.
    sound.value!.play().catch((error: unknown) => { if ((error as Error).name === 'NotAllowedError') status.value = 'paused' })
  }

  function goTo(place: number) {
    const list = playlist.value!
    list.position = Math.max(0, Math.min(place, list.audios.length - 1))
    load(list.audios[list.position]!)
    play()
  }

  function pause() {
    giveUpWaiting()
    status.value = 'paused'
    sound.value!.pause()
    void save()
  }

  /** It can't be had now. The next press asks for it again. */
  function fail() {
    if (status.value !== 'playing') return
    logFailure(sound.value!.error)
    pause()
    notify('negative', 'an_unexpected_error_has_occurred_try_again')
  }

  // --- What waits for the server ---

  const isWaiting = ref(false)
  let newest = 0

  /** Any other press, a stop or a new list means that nobody waits any more. */
  function giveUpWaiting() {
    newest += 1
    isWaiting.value = false
  }

  async function after(work: () => Promise<void>, act: () => void) {
    giveUpWaiting()
    const own = newest
    isWaiting.value = true
    await work()
    if (own !== newest) return
    isWaiting.value = false
    act()
  }
  const afterSave = (act: () => void) => after(save, act)

  const next = () => afterSave(() => goTo(playlist.value!.position + 1))
  const back = () => afterSave(() => goTo(playlist.value!.position - 1))

  function end() {
    // The end of a sound that has just given way to another one may be told late.
    if (isWaiting.value || !sound.value?.ended) return
    position.value = length.value
    void afterSave(() => {
      const list = playlist.value!
      if (list.position < list.audios.length - 1) return goTo(list.position + 1)
      status.value = 'paused'
      list.position = 0
      const first = list.audios[0]!
      load(first.progress ? first : { ...first, current_time: 0 })
      $eventBus.emit('podcastEnded', [])
    })
  }

  /** The signed addresses of the sounds run out. */
  async function renewAddresses() {
    const { audios } = playlist.value!
    await attempt(async () => {
      const { podcast_playlist_audio: fresh = [] } = await readList()
      for (const episode of audios) episode.resource_url = fresh.find(({ id }) => id === episode.id)?.resource_url ?? episode.resource_url
    })
  }

  function resume() {
    giveUpWaiting()
    if (sound.value!.error) void after(renewAddresses, () => goTo(playlist.value!.position))
    else play()
  }

  const playPause = () => (status.value === 'playing' ? pause() : resume())

  /** Media keys and pulled headphones stop and start the sound by themselves. It may have changed again since it told so. */
  function followSound() {
    if (!current.value || sound.value!.ended) return
    const isPlaying = !sound.value!.paused
    if (isPlaying !== (status.value === 'playing')) playPause()
  }

  /**
   * One at a time: whichever begins to be heard, the other pauses. The buttons of both may not be in sight together.
   * Nobody hears the camera's picture, or a film that only moves.
   */
  function silence({ target }: Event) {
    const { muted, paused } = target as HTMLMediaElement
    if (muted || paused) return
    if (target !== sound.value) return sound.value!.pause()
    for (const media of document.querySelectorAll<HTMLMediaElement>('audio, video')) if (media !== target && !media.muted) media.pause()
  }
  const signs = ['play', 'volumechange'] as const
  for (const sign of signs) document.addEventListener(sign, silence, true)
  onBeforeUnmount(() => { for (const sign of signs) document.removeEventListener(sign, silence, true) })

  // --- The list of episodes inside the player ---

  function readList() {
    const { podcast_id: id, type_playlist } = playlist.value!
    return readOwnEpisodes(type_playlist, () => (type_playlist === 'podcast' ? readPodcast({ id }) : readPlaylist(id)))
  }
  const { data: table, isLoading, load: openTable, reset: closeTable } = useLatest(readList)

  function playFromTable(id: Id) {
    const record = table.value!
    void afterSave(() => startPlaylist(record, id, record.owner ? 'user_playlist' : 'podcast'))
  }

  // --- Lists that come and go ---

  function stop() {
    if (status.value === 'stopped') return
    giveUpWaiting()
    closeTable()
    // A pause has saved its place.
    if (status.value === 'playing') void save()
    clearTimeout(timer)
    status.value = 'stopped'
    position.value = length.value = 0
    sound.value!.pause()
    sound.value!.removeAttribute('src')
    // Otherwise a media key plays it on.
    sound.value!.load()
  }

  /** What the new list interrupts. */
  let interrupted: EpisodeRecord | undefined

  useBus('status', (wanted) => {
    if (wanted === 'stopped') {
      interrupted = current.value
      stop()
    } else if (playlist.value?.audios.length) {
      goTo(playlist.value.position)
    }
  })
  useBus('playlist', (list) => {
    stop()
    playlist.value = list
    // The list was read while this episode went on playing. Its address in there is the newer one.
    for (const episode of playlist.value.audios) {
      if (episode.id === interrupted?.id) Object.assign(episode, interrupted, { resource_url: episode.resource_url })
    }
    interrupted = undefined
  })
  // Without its tokens the session can't save any more.
  useBus('sessionEnds', stop)
  // At once, as long as the server takes the place for the firm that has published the episode.
  watch(() => String(getter('common/id_user_client_selected')), stop, { flush: 'sync' })
  usePutAway(() => { if (status.value === 'playing') void save() })
  onBeforeUnmount(stop)

  return {
    playlist, status, current, position, length, percent, isWaiting, followTime, end, fail, followSound, playPause, next, back, stop,
    table, isLoading, playFromTable,
    toggleTable: () => (table.value ? closeTable() : void openTable()),
  }
}
