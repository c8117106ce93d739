export type SharedReadingStatus = 'RECRUITING' | 'READING' | 'COMPLETED' | 'EXPIRED'
