import { type LocalFile, releaseFile } from '@/platform/pickers'

/** One after the other, so that they keep their order. Resolves how many have failed. */
export async function uploadEach(
  files: LocalFile[],
  upload: (file: LocalFile) => Promise<void>,
): Promise<number> {
  let failures = 0
  for (const file of files) {
    await upload(file).catch(() => failures++)
    releaseFile(file)
  }
  return failures
}
