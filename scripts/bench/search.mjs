import { home, median, tell } from './stage.mjs'

async function timeSearch(keyword) {
  const start = performance.now()
  await (await fetch(new URL(`/api/v1/search?q=${encodeURIComponent(keyword)}`, home))).json()
  return performance.now() - start
}

await timeSearch('道') // loads the books
for (const keyword of ['学而时习之', '之', '程伯衡 周易']) {
  const times = []
  for (let round = 0; round < 15; round++) times.push(await timeSearch(keyword))
  tell(`a search for ${keyword}`, `${median(times).toFixed(0)} ms`, 'under 50 ms')
}
