import { openWithGaps } from '@/testing/openWithGaps'

await openWithGaps((area) => area === 'charts')
