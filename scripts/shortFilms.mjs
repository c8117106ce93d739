// Makes the stand-in's short films and their covers anew: all, or those that are named. Needs ffmpeg.
import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { launchBrowser } from './chromium.mjs'
import { pluckTune } from './pluckTune.mjs'

const target = resolve('server/video/films')
const seconds = 12
const framesPerSecond = 15
const coverSecond = 11

// The scenes are modules that draw on a canvas; the browser gets them, the font and the strokes from this folder.
const browser = await launchBrowser()
const page = await browser.newPage()
await page.route('**/*', (route) =>
  route.fulfill({ path: `.${decodeURI(new URL(route.request().url()).pathname)}` }),
)
await page.goto('http://localhost/scripts/shortFilms/studio.html')
await page.waitForFunction(() => window.studio)
const allNames = await page.evaluate(() => studio.names)
const asked = process.argv.slice(2)

const folder = mkdtempSync(join(tmpdir(), 'films-'))
const ffmpeg = (words, input) =>
  execFileSync('ffmpeg', ['-y', '-v', 'error', ...words.split(/\s+/)], { cwd: folder, input })

for (const name of asked.length ? asked : allNames) {
  const shot = await page.evaluate((take) => studio.shoot(...take), [name, seconds, framesPerSecond])
  const frames = shot.map((frame) => Buffer.from(frame, 'base64'))
  writeFileSync(join(folder, 'tune.raw'), pluckTune(16_000, seconds, allNames.indexOf(name)))
  ffmpeg(
    `-f image2pipe -framerate ${framesPerSecond} -i - -f f32le -ar 16000 -i tune.raw -c:a aac -b:a 14k
     -vf scale=out_range=tv -c:v libx264 -preset veryfast -tune animation -crf 31 -g ${framesPerSecond * 4}
     -pix_fmt yuv420p -movflags +faststart ${join(target, name)}.mp4`,
    Buffer.concat(frames),
  )
  ffmpeg(`-f image2pipe -i - -quality 60 ${join(target, name)}.webp`, frames[coverSecond * framesPerSecond])
}
await browser.close()
rmSync(folder, { recursive: true })
