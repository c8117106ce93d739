import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { approveAtDesk } from './desk'
import { appAddress, openApp, openPage } from './openApp'
import { fill, press, see } from './steps'

async function upload(page: Page, tile: string) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, tile)])
  await chooser.setFiles({ name: 'paper.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await page.getByRole('button', { name: tile, exact: true }).locator('img').waitFor()
}

async function applyAndSign(page: Page) {
  await press(page, '《商家入驻协议》')
  await press(page, '我已阅读并同意')
  await press(page, '开始入驻')
  const answers = {
    '主体名称 / 店铺名': '知夏纸铺',
    统一社会信用代码: '92330106MA2B000005',
    法定代表人: '温知夏',
    注册地址: '杭州市西湖区孤山路 1 号',
    身份证号: '11010519491231002X',
    联系人姓名: '温知夏',
    联系电话: '13800000005',
  }
  for (const [name, text] of Object.entries(answers)) await fill(page, name, text)
  for (const tile of ['上传营业执照', '人像面', '国徽面']) await upload(page, tile)
  for (const name of ['长期有效', '文房四宝', '我同意平台', '我承诺材料'])
    await page.getByRole('checkbox', { name }).click()
  await press(page, '提交审核')
  await page.waitForURL(/application-status/)
  await approveAtDesk(page, '知夏纸铺')
  await press(page, '刷新')
  await press(page, '签署协议，完成开通')
  await page.getByRole('checkbox', { name: '我已完整阅读' }).check()
  await press(page, '同意并签署，开通店铺')
  await see(page, '店铺已开通')
}

async function listNotepaper(page: Page) {
  await openPage(page, '/pkg-merchant/products/index')
  await see(page, '还没有商品')
  await press(page, '发布第一个商品')
  await upload(page, '商品主图')
  await fill(page, '商品标题', '木版水印花笺')
  await press(page, '类目：请选择')
  await press(page, /文房四宝/, 'radio')
  await page.getByRole('switch').click()
  await fill(page, '规格名 1', '花样')
  for (const [value, price] of [
    ['梅', '36'],
    ['竹', '42'],
  ]) {
    await fill(page, '规格值 1', value)
    await page.keyboard.press('Enter')
    await fill(page, `${value} 售价`, price)
    await fill(page, `${value} 库存`, '0')
  }
  await see(page, '¥36 ~ ¥42')
  await press(page, '预览')
  await press(page, '收起')
  await press(page, '保存并上架')
  await page.waitForURL(/products\/index/)
  await page.getByRole('article', { name: '木版水印花笺' }).waitFor()
  await approveAtDesk(page, '木版水印花笺')
}

async function receiveStock(page: Page) {
  await openPage(page, '/pkg-merchant/inventory/index')
  await page
    .getByRole('article', { name: /花笺，竹/ })
    .getByRole('button', { name: '发起采购' })
    .click()
  await fill(page, '供应商名称', '桃花坞木刻社')
  await fill(page, '采购数量', '20')
  await fill(page, '采购单价', '18.5')
  await press(page, '创建采购草稿，金额370.00元')
  await press(page, /确认采购单.*下单/)
  await press(page, /分批验收/)
  await fill(page, '合格数量', '18')
  await fill(page, '拒收数量', '2')
  await fill(page, '拒收原因', '套色错位')
  await press(page, /确认验收/)
  await press(page, '实时库存', 'tab')
  await page.getByRole('article', { name: '竹，账面现货18件，可售18件' }).waitFor()
}

test('a person opens a shop, lists goods and receives them; a buyer buys, and the stock follows', async () => {
  const merchant = await openApp('pkg-merchant/join/index', { visitor: '13800000005' })
  await applyAndSign(merchant)
  await listNotepaper(merchant)
  await receiveStock(merchant)

  const found = await merchant.request.get(new URL('/api/v1/shop/products?keyword=花笺', appAddress).href)
  const buyer = await openApp(`pkg-mall/product/detail?id=${(await found.json()).data[0].id}`, {
    visitor: '13800000001',
  })
  await see(buyer, '知夏纸铺')
  await keepAlipayShut(buyer)
  await press(buyer, '立即购买')
  await press(buyer, /竹/, 'radio')
  await press(buyer, '立即购买')
  await Promise.all([buyer.waitForResponse(/\/huifu\/pay$|\/mini-program-link$/), press(buyer, /提交订单/)])
  await payAtCashier(buyer, '付款')
  await buyer.waitForURL(/pkg-order\/detail|pay-success/)

  await press(merchant, '刷新')
  await merchant
    .getByRole('article', { name: '竹，账面现货18件，可售17件' })
    .getByRole('button', { name: '查看木版水印花笺库存档案' })
    .click()
  await see(merchant, '结存 18 → 17')
  expect(await merchant.getByRole('dialog', { name: '库存档案' }).innerText()).toMatch(
    /销售出库[\s\S]*采购入库[\s\S]*结存 0 → 18/,
  )
}, 300_000)
