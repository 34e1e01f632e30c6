/** The folder of the pictures that learners upload for their texts. */
export const picturePath = 'media/html_images/courses/forum'
