import { home, openPhone, tellLongestTask } from './stage.mjs'

/** The fullest plate follows a sensor that speaks sixty times a second, twice around. */
async function measureTurning() {
  const page = await openPhone()
  await page.goto(`${home}pkg-paipan3/luopan/index`, { waitUntil: 'networkidle' })
  await page.getByRole('button', { name: '三元盘' }).click()
  await page.getByRole('radio', { name: /综合盘/ }).click()
  await page.getByText('选择盘面制式').waitFor({ state: 'hidden' })
  await page.waitForTimeout(1000) // the Song font is asked for late, and sets the plate anew once
  await page.evaluate(() => document.fonts.ready)

  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await tellLongestTask(page, 'compass turning, processor slowed 4 times', 50, () =>
    page.evaluate(async () => {
      for (let step = 0; step < 300; step++) {
        const alpha = (step * 2.4) % 360
        dispatchEvent(new DeviceOrientationEvent('deviceorientationabsolute', { alpha, absolute: true }))
        await new Promise(requestAnimationFrame)
      }
    }),
  )
  await page.getByText('手机顶部指向待测方向').waitFor()
  await page.context().close()
}

await measureTurning()
