export const attachmentTypes = [
  '.pdf',
  '.doc',
  '.docx',
  '.xls',
  '.xlsx',
  '.ppt',
  '.pptx',
  '.txt',
  '.md',
  '.zip',
]

const largest = 50 * 1024 * 1024

/** Why a file cannot hang on a post; undefined when it can. */
export function findFileFault({ name, size }: { name: string; size: number }): string | undefined {
  if (!attachmentTypes.some((type) => name.toLowerCase().endsWith(type))) return `不支持的文件类型：${name}`
  if (size > largest) return `文件超过 50MB：${name}`
}
