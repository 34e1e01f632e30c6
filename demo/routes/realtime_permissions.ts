/**
 * Paths of the documents that users may read and write. ":me" is the user's id. Parameters such as
 * ":id" match any value.
 */
const allowedPaths = {
  read: [
    'notifications/:me',
    'timeline/:document',
    'ranking/:document',
    'webcast/:id',
    'live_class/:id',
    'webcast_chat/:webinar/public/:id',
  ],
  write: [
    'webcast_user_online/:me',
    'webcast_user_status/:event/:me/:id',
    'live_class_user_online/:me',
    'live_class_user_status/:event/:me/:id',
  ],
}

function matchesPath(path: string, allowedPath: string, userId: string) {
  const segments = path.split('/')
  const allowedSegments = allowedPath.split('/')
  return (
    allowedSegments.length === segments.length &&
    allowedSegments.every((allowedSegment, index) => {
      if (allowedSegment === ':me') return segments[index] === userId
      return allowedSegment.startsWith(':') ? segments[index] !== '' : segments[index] === allowedSegment
    })
  )
}

/** Whether the user may read or write a document of the realtime database. */
export const isAllowed = (action: keyof typeof allowedPaths, path: string, userId: string) =>
  allowedPaths[action].some((allowedPath) => matchesPath(path, allowedPath, userId))
