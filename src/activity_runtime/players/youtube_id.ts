/** The 11 characters that name a video, from any of the service's addresses. */
export const youtubeId = (address: string) =>
  /^.*(?:youtu\.be\/|v\/|\/u\/\w\/|embed\/|watch\?(?:.*&)?(?=v=))\??(?:v=)?([^#&?]{11})(?:[#&?]|$)/.exec(address)?.[1]
