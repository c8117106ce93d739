import { takeBackPress } from './backPress'

/** Shows pictures over the whole screen, to swipe and zoom, beginning with the given one. */
export async function previewImages(images: string[], start: string | number = 0): Promise<void> {
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
  ])
  const index = typeof start === 'number' ? start : images.indexOf(start)
  const preview = showImagePreview({
    images,
    startPosition: Math.max(0, index),
    closeOnPopstate: false,
    closeable: true,
    ...{ tabindex: 0 }, // so that it takes the focus; its type does not know that
    onClose: () => release(),
  })
  const release = takeBackPress(() => preview?.close())
}
