/** The storage folder for images that users upload in forum posts. */
export const forumImageFolder = 'media/html_images/courses/forum'
