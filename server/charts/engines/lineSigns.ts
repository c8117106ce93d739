import { lineNames } from '@/charts/hexagrams/hexagrams'
import { hexagramTexts } from '@/charts/hexagrams/hexagramTexts'
import { palaceOfHexagram } from '@/charts/hexagrams/palaces'
import type { ZhugeSign } from '@/charts/zhuge/zhugeResult'
import { hexagramLineTexts } from './hexagramLineTexts'

// The 384 signs are the 384 lines of the Book of Changes in their received order.

interface Grade {
  luck: string
  advice: string
  verdict: string[]
}

const grades: Record<string, Grade> = {
  great: {
    luck: '上上',
    advice: '此签大吉。所谋之事天时人和俱备，宜放手去做；得意之时仍存谦敬，福泽方能长久。',
    verdict: [
      '求谋可成，求财有得，婚姻和合，行人将至，病者得安。',
      '眼前正是好时机，不必再三犹豫，照着本心去做便好。',
    ],
  },
  good: {
    luck: '上吉',
    advice: '此签为吉。事情向好的方向走，只要守住正道、按部就班，自有所成。',
    verdict: [
      '求谋渐成，求财可望，婚姻可议，行人有信，病者渐愈。',
      '大方向不错，踏实走好每一步，结果不会让你失望。',
    ],
  },
  mended: {
    luck: '中吉',
    advice: '此签先难后易。起初有波折或担忧，能警醒自省、坚持正道，终得吉利。',
    verdict: [
      '求谋先阻后通，求财迟得，婚姻多磨，行人稍迟，病者宜慎养。',
      '先把难处想清楚，留出余地，过了这一关便会顺畅。',
    ],
  },
  even: {
    luck: '中平',
    advice: '此签平稳。无大得亦无大失，守住本分、不贪不躁，便可平安度过。',
    verdict: [
      '求谋宜守，求财平平，婚姻随缘，行人在途，病者静养。',
      '眼下不是大进大退的时候，把手边的事做好就是最好的选择。',
    ],
  },
  warned: {
    luck: '中下',
    advice: '此签有阻。条件尚未具备，强行则生悔吝，宜放慢脚步，先求不失。',
    verdict: [
      '求谋多阻，求财难聚，婚姻宜缓，行人迟滞，病者宜早医。',
      '先停下来看清问题出在哪里，调整之后再动不迟。',
    ],
  },
  bad: {
    luck: '下下',
    advice: '此签示警。所行之路有险，宜及早回头，止步自守，可免大失。',
    verdict: [
      '求谋不利，求财防损，婚姻难合，行人有阻，病者速治。',
      '签辞是提醒而不是定局，避开锋芒，退一步便有转机。',
    ],
  },
}

/** What the old words of a line say: 吉 and 凶 first, then what may still be mended. */
function gradeLine(text: string): Grade {
  const hasDanger = /厉|吝|悔(?!亡)|艰|眚|灾|疾/.test(text.replace('无悔', ''))
  if (text.includes('凶')) return text.includes('吉') ? grades.warned : grades.bad
  if (/元吉|大吉|无不利/.test(text)) return grades.great
  if (text.includes('吉')) return hasDanger ? grades.mended : grades.good
  if (/无攸利|勿用|不利|羞/.test(text)) return grades.warned
  if (hasDanger)
    return /喜|庆/.test(text) ? grades.mended : text.includes('无咎') ? grades.even : grades.warned
  return /利|亨|誉|喜|庆|福/.test(text) ? grades.good : grades.even
}

const places = [
  '初爻在下，事方起头，根基未固，宜慎其始。',
  '二爻居内卦之中，得中而安，宜守正而应。',
  '三爻处内外之交，进退未定，多劳多虑。',
  '四爻近于君位，事将有变，宜谨慎承接。',
  '五爻居尊得中，事当其时，可以有为。',
  '上爻处卦之终，事已到头，宜知止知变。',
]

/** Signs run from 1 to 384. */
export function findSign(number: number): { sign: ZhugeSign; verdict: string[] } {
  const name = Object.keys(hexagramLineTexts)[Math.floor((number - 1) / 6)]
  const line = (number - 1) % 6
  const text = hexagramLineTexts[name][line]
  const { luck, advice, verdict } = gradeLine(text)
  const image = hexagramTexts[name].split('象曰：')[1]
  return {
    sign: {
      luck,
      gong: `${palaceOfHexagram(name)}宫`,
      gua: `${name}（${lineNames[line]}）`,
      text,
      jie: [`卦象：${image}`, `爻位：${places[line]}`, `解签：${advice}`],
    },
    verdict,
  }
}
