/** What the platform sends in place of a picture that nobody has uploaded. */
export const emptyPicture = '/media/no_image.png'
