/** In development other web sites lie on the app's own origin: https://host/path is <mirror>/host/path. */
const mirror = import.meta.env.VITE_SITE_MIRROR ?? ''

export const hasSiteMirror = Boolean(mirror)

/** Where to fetch an address of another web site. */
export function toFetchableUrl(url: string): string {
  if (!mirror) return url
  const { host, pathname, search } = new URL(url)
  return `${mirror}/${host}${pathname}${search}`
}

export function fromMirroredUrl(url: string): string {
  const { pathname, search } = new URL(url)
  return `https:/${pathname.slice(mirror.length)}${search}`
}
