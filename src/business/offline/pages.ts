import { joinTables } from '@/core/navigation/pageTable'

export const pages = joinTables(import.meta.glob('./*/pages.ts', { eager: true, import: 'pages' }))
