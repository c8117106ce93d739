import { onTestFinished } from 'vitest'
import { createApp, h, nextTick, type VNodeChild } from 'vue'
import PageFrame from '@/platform/pageStack/PageFrame.vue'
import { createPage, type PageHook, runHooks } from '@/platform/pageStack/page'
import BrokenPage from '@/ui/BrokenPage.vue'
import './screen'

/** Shows a shared piece as a page of its own, without the app. The result makes things happen to that page. */
export async function showPage(setup: () => () => VNodeChild) {
  const page = createPage({ id: 1, address: '/' })
  page.component = { setup }
  const place = document.body.appendChild(document.createElement('div'))
  const app = createApp(() => h(PageFrame, { page, active: true, brokenPage: BrokenPage }))
  app.mount(place)
  onTestFinished(() => {
    app.unmount()
    place.remove()
  })

  async function happen(hook: PageHook) {
    await runHooks(page, hook)
    await new Promise((resolve) => setTimeout(resolve))
    await nextTick()
  }
  await happen('show')
  return happen
}
