import { computed, reactive } from 'vue'
import {
  type MicroPageBlock,
  type MicroPageBlockType,
  nameBlock,
  nextSortOrder,
  sortBlocks,
} from '@/business/promo/microPage'
import { type BlockChanges, microPageApi } from '@/business/promo/microPageApi'
import { type ActionOptions, useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { confirm, toast } from '@/platform/dialogs'
import { createUuid } from '@/platform/uuid'

/** The page that is wanted, else the station's first; a station without any gets one. */
async function openMicroPage(wantedId?: string) {
  const pages = await microPageApi.getMy()
  const { id } =
    pages.find((page) => page.id === wantedId) ?? pages[0] ?? (await microPageApi.create('分站首页'))
  const { status, components } = await microPageApi.getDetail(id)
  return reactive({ id, isPublished: status === 'PUBLISHED', blocks: sortBlocks(components ?? []) })
}
type OpenPage = Awaited<ReturnType<typeof openMicroPage>>

/** A micro-page under edit. It takes one change at a time, and ignores those that come meanwhile. */
export function useMicroPage(wantedId?: string) {
  const content = usePageContent(() => openMicroPage(wantedId), undefined, {
    needsAccount: true,
    once: true,
    keepOnFailure: true,
  })
  const { busy, run } = useAction()

  /** A change that fails may have been made all the same, or have met one from another tab: the page is read anew. */
  async function change(work: (page: OpenPage) => unknown, options: ActionOptions): Promise<boolean> {
    let isDone = false
    const send = async () => {
      await work(content.value!)
      isDone = true
    }
    await run(send, { ...options, reload: () => isDone || content.load() })
    return isDone
  }

  /** By type, kept until the outcome is known: a block whose answer was lost is not added twice. */
  const requestIds: Partial<Record<string, string>> = {}

  async function add({ type, defaultTitle: title, defaultConfig: config }: MicroPageBlockType) {
    let added: MicroPageBlock | undefined
    await change(
      async ({ id, blocks }) => {
        requestIds[type] ??= createUuid()
        const block = { type, title, config, sortOrder: nextSortOrder(blocks), requestId: requestIds[type] }
        added = await microPageApi.addComponent(id, block)
        delete requestIds[type]
        if (!blocks.some((known) => known.id === added?.id)) blocks.push(added)
      },
      { fallback: '添加失败' },
    )
    return added
  }

  const save = (block: MicroPageBlock, changes: BlockChanges) =>
    change(
      async ({ id }) => {
        await microPageApi.updateComponent(id, block.id, changes)
        Object.assign(block, changes)
      },
      { done: '已保存', fallback: '保存失败' },
    )

  const move = (from: number, to: number) =>
    change(
      async ({ id, blocks }) => {
        blocks.splice(to, 0, ...blocks.splice(from, 1))
        await microPageApi.sortComponents(
          id,
          blocks.map((block) => block.id),
        )
        for (const [place, block] of blocks.entries()) block.sortOrder = place
      },
      { failed: '排序失败' },
    )

  async function remove(block: MicroPageBlock) {
    if (
      !(await confirm({
        title: '删除组件',
        message: `确定删除「${nameBlock(block)}」吗？`,
        isDangerous: true,
      }))
    )
      return
    await change(
      async (page) => {
        await microPageApi.deleteComponent(page.id, block.id)
        page.blocks = page.blocks.filter(({ id }) => id !== block.id)
      },
      { failed: '删除失败' },
    )
  }

  async function publish() {
    if (!content.value?.blocks.length) return toast('请先添加至少一个楼层')
    await change(
      async (page) => {
        await microPageApi.publish(page.id)
        page.isPublished = true
      },
      { done: '发布成功', fallback: '发布失败' },
    )
  }

  return { content, isBusy: computed(() => Boolean(busy.value)), add, save, move, remove, publish }
}
