export const firstReports = (): any[] => []
