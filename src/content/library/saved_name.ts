/** What some device or other refuses in a name; slashes, also encoded ones, would lead into another folder. */
const unusable = /[/\\%:*?"<>|\u0000-\u001f]/g

/** The name under which a file is kept: its title, with the ending of its address. */
export function savedName(title: string | null, address: string) {
  const last = new URL(address, window.location.href).pathname.split('/').at(-1)!
  const ending = last.slice(Math.max(0, last.lastIndexOf('.')))
  // A name of dots alone would be a folder, too long a one none at all.
  return `${(title || 'file').slice(0, 100)}${ending}`.replace(unusable, '_').replace(/^\.+/, '_')
}
