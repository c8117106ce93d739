import { classicistId, describePerson, poetId, practitionerId, teaMasterId } from '@server/base/accounts'
import { describeBook, pickBooks } from './books'
import { hasExplanations } from './explanations'

const bookLists = [
  {
    id: '4501',
    title: '四书次第',
    desc: '照朱子的次序读',
    description:
      '朱熹说：先读《大学》以定其规模，次读《论语》以立其根本，次读《孟子》以观其发越，次读《中庸》以求古人之微妙。',
    curatorId: classicistId,
    cover: 'brown',
    tags: ['儒家', '入门'],
    likes: 2864,
    names: 'daxue lunyu mengzi zhongyong',
  },
  {
    id: '4502',
    title: '陪孩子开蒙',
    desc: '先出声，后讲理',
    description: '都是有韵或句子短的书。不急着讲道理，先读顺、读熟，意思过几年自己会来。',
    curatorId: classicistId,
    cover: 'cream',
    tags: ['蒙学', '亲子'],
    likes: 1937,
    names: 'sanzijing qianziwen xiaojing shijing',
  },
  {
    id: '4503',
    title: '心乱时读',
    desc: '一盏茶的工夫',
    description: '每一部都可以只读一页。它们不替人解决事情，只是把事情放回它原来的大小。',
    curatorId: teaMasterId,
    cover: 'green',
    tags: ['老庄', '静心'],
    likes: 3412,
    names: 'daodejing zhuangzi xinjing taoyuanming chajing',
  },
  {
    id: '4504',
    title: '从风骚到宋词',
    desc: '一千多年的歌',
    description: '四言、骚体、五言、长短句，按年代排下来，听得见汉语的节拍怎样一步步变化。',
    curatorId: poetId,
    cover: 'red',
    tags: ['诗词', '诵读'],
    likes: 2205,
    names: 'shijing chuci taoyuanming dongpo shuyu',
  },
  {
    id: '4505',
    title: '排盘之前',
    desc: '术语的来处',
    description: '会点按钮不算会看盘。先认得卦与干支，再读两部子平的书，盘上的字才有着落。',
    curatorId: practitionerId,
    cover: 'blue',
    tags: ['易学', '命理'],
    likes: 1578,
    names: 'zhouyi meihua ziping ditiansui',
  },
]

export const describeBookLists = () =>
  bookLists.map(({ curatorId, names, ...list }) => {
    const books = pickBooks(names).map((book) => ({
      ...describeBook(book),
      hasTranslation: hasExplanations(book),
    }))
    const curator = describePerson(curatorId).nickname
    const count = books.length
    return { ...list, curator, author: curator, books, count, bookCount: count, viewCount: list.likes * 7 }
  })
