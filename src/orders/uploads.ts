/** How the pictures of a form stand, as `ImageUpload` tells it. */
export interface Uploads {
  busy: boolean
  failed: boolean
}

/** Pictures cannot be handed in later, so a form does not leave without one that was picked. */
export function findUploadObstacle({ busy, failed }: Uploads): string | undefined {
  if (busy) return '请等待图片上传完成'
  return failed ? '有图片未上传成功，请重试或移除后提交' : undefined
}
