const youTubeUrl =
  /^.*(?:youtu\.be\/|v\/|\/u\/\w\/|embed\/|live\/|shorts\/|watch\?(?:.*&)?(?=v=))\??(?:v=)?([^#&?]{11})(?:[#&?]|$)/

/**
 * Returns the video id (11 characters) from a YouTube URL, such as "https://www.youtube.com/watch?v=aqz-KE-bpKQ",
 * "https://youtu.be/aqz-KE-bpKQ" or "https://www.youtube.com/embed/aqz-KE-bpKQ". The unit tests contain more examples.
 */
export const getYouTubeVideoId = (url: string) => youTubeUrl.exec(url)?.[1]
