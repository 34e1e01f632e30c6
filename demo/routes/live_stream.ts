import { Hono } from 'hono'

// Simulates a live stream (HLS) that never ends.

const segmentSeconds = 5
/** Number of files per track in `demo/assets/stream`. The live stream repeats these files endlessly. */
const segmentCount = 8
/** Number of segments in a playlist. Users can rewind the live stream by this number of segments. */
const playlistLength = 6

const mainPlaylist = `#EXTM3U
#EXT-X-VERSION:7
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="sound",NAME="sound",DEFAULT=YES,URI="sound/"
#EXT-X-STREAM-INF:BANDWIDTH=182600,RESOLUTION=640x360,CODECS="avc1.64001f,mp4a.40.2",AUDIO="sound"
high/
`

/** Returns the current HLS playlist of an audio or video track. */
function createTrackPlaylist(track: string) {
  const lastSegment = Math.floor(Date.now() / 1000 / segmentSeconds)
  const firstSegment = lastSegment - playlistLength + 1
  const segments = Array.from({ length: playlistLength }, (_, index) => firstSegment + index)
  return [
    '#EXTM3U',
    '#EXT-X-VERSION:7',
    `#EXT-X-TARGETDURATION:${segmentSeconds}`,
    `#EXT-X-MEDIA-SEQUENCE:${firstSegment}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor(firstSegment / segmentCount)}`,
    `#EXT-X-MAP:URI="/media/stream/${track}.mp4"`,
    ...segments.flatMap((segment) => [
      // Tell the player where the stream starts again with the first file.
      ...(segment % segmentCount === 0 && segment !== firstSegment ? ['#EXT-X-DISCONTINUITY'] : []),
      `#EXT-X-PROGRAM-DATE-TIME:${new Date(segment * segmentSeconds * 1000).toISOString()}`,
      `#EXTINF:${segmentSeconds}.0,`,
      `/media/stream/${track}_${segment % segmentCount}.m4s`,
    ]),
    '',
  ].join('\n')
}

const playlistType = 'application/vnd.apple.mpegurl'

export const createLiveStreamRoutes = () =>
  new Hono()
    .get('/academy/live/', (context) => context.body(mainPlaylist, 200, { 'content-type': playlistType }))
    .get('/academy/live/:track{high|sound}/', (context) =>
      context.body(createTrackPlaylist(context.req.param('track')), 200, {
        'content-type': playlistType,
        'cache-control': 'no-store',
      }),
    )
