import type { PageTable } from '@/core/navigation/pageTable'

export const pages: PageTable = {}
