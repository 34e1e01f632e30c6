/** Returns the video id (11 characters) from any YouTube URL. */
export const getYouTubeVideoId = (url: string) =>
  /^.*(?:youtu\.be\/|v\/|\/u\/\w\/|embed\/|watch\?(?:.*&)?(?=v=))\??(?:v=)?([^#&?]{11})(?:[#&?]|$)/.exec(url)?.[1]
