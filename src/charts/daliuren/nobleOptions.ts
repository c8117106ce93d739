/** Whether the noble of the day or that of the night leads the generals. */
export const nobleTimes = { auto: '卯酉区分', day: '白天', night: '夜晚' }
