import { calligrapherId, memberId, poetId, practitionerId } from '@server/base/accounts'
import {
  banshan,
  chengBoheng,
  guHuaizhi,
  heYiqin,
  luZhibai,
  qingnang,
  suMing,
  wuLi,
  zhouWanqing,
} from '@server/base/authors'
import { fellows } from '@server/base/fellows'
import { sowComments, type TalkRow } from '@server/content/comments'
import { ageOfFilm } from './firstVideos'

// biome-ignore format: one thread to a line
const talks: Record<string, TalkRow[]> = {
  3001: [
    [fellows[0], '十天干怎么只剩八个了？', 86, [qingnang, '戊己属土，居中央，不占方位。', 214, [fellows[0], '八加十二再加四，这下对上了。', 19]]],
    [fellows[5], '原来壬子癸三山都归坎卦管，一卦三山。', 47],
    [fellows[9], '在屋里量总是飘，离开冰箱两米就稳了。', 31],
  ],
  3002: [[fellows[2], '明明只有五画，为什么叫八法？', 64, [wuLi, '第二画里有勒、努、趯，第三画里有策、掠。', 150]], [fellows[7], '捺脚练了半个月，还是像扫帚。', 38]],
  3003: [[fellows[3], '看了三遍，忘了自己本来要做什么。', 203], [fellows[11], '松烟偏冷，油烟偏暖，入水更分明。', 72]],
  3004: [[fellows[4], '背了一年没记住，伸出手就会了。', 91], [fellows[13], '六冲也能这样找吗？', 26, [{ id: practitionerId }, '能，顺着数到第七位便是，如子与午。', 58]]],
  3005: [[fellows[6], '家里没有茶筅，打蛋器行不行？', 44, [suMing, '起得了沫，只是粗，一会儿就散。', 67]], [fellows[15], '黑盏衬白沫，难怪宋人爱建盏。', 52]],
  3006: [[fellows[8], '窗外正好也在下雨。', 77, [heYiqin, '那就把灯调暗些。', 41]]],
  3007: [[fellows[10], '从前只读出决绝，今天读出了盼望。', 118], [fellows[17], '出自哪一篇？', 6, [guHuaizhi, '《里仁》，可与“士志于道”一章连着读。', 49]]],
  3008: [
    [{ id: memberId }, '贴在书桌前了。出差那几天漏了怎么办？', 128, [luZhibai, '回来补上就是，春天不会因此晚到。', 342]],
    [{ id: poetId }, '外婆从前用胭脂点，一天一瓣，我总想替她多点两瓣。', 96, [fellows[1], '我也是，盼着过年。', 3]],
    [{ id: calligrapherId }, '也可以写“亭前垂柳珍重待春風”，九个字，每字九笔。', 71],
  ],
  3009: [[fellows[12], '三个都是背面算什么？', 35, [chengBoheng, '三三得九，是老阳，这一爻要变。', 88]], [fellows[19], '地在天上反而叫泰，第一次见时很不解。', 40]],
  3010: [[fellows[14], '几点起的？', 12, [banshan, '四点半。墨磨好，天就有一点青了。', 63]]],
  3011: [[fellows[16], '首句里“风急”对“天高”，自己就对上了。', 55, [zhouWanqing, '这叫当句对，“渚清”“沙白”也是。', 61]]],
  3012: [[fellows[18], '差点请人来砸墙，先去买帘子了。', 83, [qingnang, '帘子选阻燃的，离火远一些。', 97]]],
  3013: [[fellows[20], '刻工留名是为了算工钱，如今倒成了断代的凭据。', 46]],
  3014: [[fellows[21], '三沸以后呢？', 21, [suMing, '陆羽说再煮水就老了，该提壶了。', 54]]],
  3015: [[fellows[22], '红纸不吃墨，总是发灰。', 18, [{ id: calligrapherId }, '墨磨浓些，少兑水，写完平放晾干。', 33]]],
}

for (const [targetId, rows] of Object.entries(talks))
  sowComments({ targetType: 'VIDEO', targetId }, rows, ageOfFilm(targetId))
