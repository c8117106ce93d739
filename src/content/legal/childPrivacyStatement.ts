import { type DocumentBlock, makeListBlock, makeParagraphBlock } from '@/ui/documentBlocks'
import type { LegalDocument } from './legalDocApi'
import type { LegalSection } from './legalText'

const section = (id: string, title: string, ...blocks: (string | DocumentBlock)[]): LegalSection => ({
  id,
  title,
  level: 2,
  blocks: blocks.map((block) => (typeof block === 'string' ? makeParagraphBlock(block) : block)),
})

/** Comes with the app, so that a guardian can read it without a connection. */
export const childPrivacyStatement: LegalDocument = {
  type: 'child-privacy',
  title: '儿童隐私保护声明',
  version: '1.0',
  effectiveDate: '2026-01-01',
  sections: [
    section(
      'intro',
      '一、引言',
      '我们深知儿童个人信息需要格外的保护，并依照《中华人民共和国个人信息保护法》《中华人民共和国未成年人保护法》与《儿童个人信息网络保护规定》处理这些信息。本声明所说的“儿童”，指不满十四周岁的未成年人。',
      '如果你是儿童，请和父母或其他监护人一起读完本声明，在监护人同意之后，再使用本应用的各项功能。',
    ),
    section(
      'collect',
      '二、我们如何收集和使用儿童个人信息',
      '只有在提供服务确有必要、并且监护人已经同意时，我们才收集儿童的个人信息，范围如下：',
      makeListBlock(
        '注册与登录所需的账号信息，如手机号码、昵称；',
        '提供内容服务所需的学习记录与偏好，如读到哪一章、学到哪一课；',
        '保障账号与内容安全所需的设备信息和日志。',
      ),
      '我们不收集与服务无关的信息，也不把信息用在监护人同意的范围之外。',
    ),
    section(
      'consent',
      '三、监护人的同意与选择',
      '收集、使用、转移或披露儿童个人信息之前，我们会征求监护人的同意。监护人可以查阅、更正、删除这些信息，也可以撤回同意，或为孩子注销账号。',
      '如果您作为监护人不同意本声明，请让孩子停止使用本应用；孩子在您知情的情况下继续使用的，视为您已同意。',
    ),
    section(
      'storage',
      '四、儿童个人信息的存储与保护',
      '我们以加密传输、访问控制和最少存储来保护儿童个人信息。除法律另有规定外，保存时间不超过实现目的所必需的期限。',
      '一旦发生或可能发生信息泄露、毁损、丢失，我们会立即启动应急预案，并把情况和补救办法告知监护人。',
    ),
    section(
      'share',
      '五、对外提供',
      '未经监护人单独同意，或非因法定义务，我们不向他人共享、转让或披露儿童个人信息。确需委托他人代为处理的，我们先作安全评估，并以协议要求其提供同等的保护。',
    ),
    section(
      'contact',
      '六、如何联系我们',
      '监护人可以通过本页的“监护人联系方式”找到我们。核实监护人身份之后，我们会尽快处理您的请求。',
    ),
  ],
}
