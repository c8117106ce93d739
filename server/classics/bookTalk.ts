import {
  calligrapherId,
  classicistId,
  memberId,
  physicianId,
  poetId,
  practitionerId,
  readerId,
  teaMasterId,
} from '@server/base/accounts'
import { seededRandom } from '@server/base/seededRandom'
import { sowComments, type TalkRow } from '@server/content/comments'
import { toBookTarget } from './books'

const [teacher, coder, poet, calligrapher, physician, practitioner, reader, teaMaster] = [
  classicistId,
  memberId,
  poetId,
  calligrapherId,
  physicianId,
  practitionerId,
  readerId,
  teaMasterId,
].map((id) => ({ id }))

/** What readers have said under the books before the server started. */
const talk: Record<string, TalkRow[]> = {
  4001: [
    [
      practitioner,
      '初读不要急着占。先把谦卦读一遍：六爻没有一个凶字，也没有悔和吝。',
      74,
      [reader, '翻了一遍，真的没有。最喜欢第三爻：“劳谦，君子有终，吉。”', 12],
    ],
    [reader, '每晚一卦，读了六十四天。读到“既济”以为完了，没想到最后一卦偏偏叫“未济”。', 41],
  ],
  4002: [
    [
      teacher,
      '《为政》里连着四章问孝，四个答案都不一样。读《论语》，先看是谁在问。',
      132,
      [coder, '原来一直当格言背，这样一看才知道是对话。', 21],
    ],
    [poet, '最爱“侍坐”一章。别人都在谈治国，曾点只想暮春去河里洗个澡，唱着歌回来。', 88],
  ],
  4003: [[teaMaster, '第十一章讲杯子的用处在空的那一块。每次温杯都会想起来。', 96]],
  4004: [[coder, '《蒹葭》三章只换了几个字，抄一遍才发现，露水是一点点干的。', 67]],
  4005: [[teacher, '先读《养生主》。内篇里它最短，庖丁那把刀用了十九年还像新的。', 81]],
  4012: [[physician, '四季里只有冬天说“早卧晚起，必待日光”。冬天赖一会儿床，是有出处的。', 109]],
  4024: [[calligrapher, '对着智永的真草千字文读，一天八个字，四个多月正好写完一遍。', 53]],
}

for (const [bookId, rows] of Object.entries(talk))
  sowComments(toBookTarget(bookId), rows, 4 + seededRandom(bookId)(60))
