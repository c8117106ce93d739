import { elementSteps } from '@/charts/calendar/stemsBranches'
import { trigramByNumber, trigramElements } from './trigrams'

/** What the use trigram (用) does to the body trigram (体), with the level and the verdict of each relation. */
export const tiyongVerdicts: Record<string, { level: string; text: string }> = {
  用生体: {
    level: '大吉',
    text: '用卦生体卦，主有进益之喜，得外力相助，所求之事顺遂可成。',
  },
  体克用: {
    level: '小吉',
    text: '体卦克用卦，主所谋可控，事在把握之中，虽稍费周折，终可成就，但得利较缓。',
  },
  比和: { level: '吉', text: '体用比和，主谋事顺利，同心同德，所求遂意，诸事和合可成。' },
  体生用: {
    level: '小凶',
    text: '体卦生用卦，主耗泄之象，付出多而收获少，恐有破费损耗，谋事费力难成。',
  },
  用克体: {
    level: '大凶',
    text: '用卦克体卦，主受制于人，事多阻逆，所求难成，防有祸患损失，宜守不宜进。',
  },
}

/** By `elementSteps` from the body's element to the use's. */
const relations = ['比和', '体生用', '体克用', '用克体', '用生体']

/** The trigram that holds the moving line is the use, the other the body. Without a moving line the upper one is. */
export function findTiYong(upper: number, lower: number, moving: number) {
  const movingInLower = moving > 0 && moving <= 3
  const [ti, yong] = (movingInLower ? [upper, lower] : [lower, upper]).map(
    (number) => trigramByNumber[number],
  )
  const relation = relations[elementSteps(trigramElements[ti], trigramElements[yong])]
  return { movingInLower, ti, yong, relation }
}

export const isFavourableLevel = (level: string) => level.includes('吉') && !level.includes('凶')

/** By topic, in the order of display, then by relation. */
export const topicVerdicts: Record<string, Record<string, string>> = {
  运势: {
    用生体: '运势上扬，贵人扶助，进取有成，宜积极行事。',
    体克用: '运势平稳向好，凡事操之在我，稳中求进为宜。',
    比和: '运势平顺，人际和睦，随遇而安即有收获。',
    体生用: '运势耗泄，多劳少得，宜守成蓄力，不宜大动。',
    用克体: '运势受阻，压力较大，凡事谨慎，避险为先。',
  },
  求财: {
    用生体: '财路通畅，有人相助，经营仍须量力。',
    体克用: '财可求得，但需主动出击，利润适中。',
    比和: '财运平稳，合伙经营有利，细水长流。',
    体生用: '破财之象，投资需谨慎，防止损耗。',
    用克体: '财路受阻，不宜投资借贷，防被劫夺。',
  },
  婚恋: {
    用生体: '对方有情，主动示好，婚恋可成，情投意合。',
    体克用: '自己主动可成，但需尊重对方感受，勿强求。',
    比和: '两情相悦，门当户对，婚恋和美。',
    体生用: '自己付出多，对方回应少，感情恐有单向之象。',
    用克体: '对方强势或有阻力，感情多波折，宜缓不宜急。',
  },
  事业: {
    用生体: '得上司提携、平台助力，事业上升，宜进取。',
    体克用: '能掌控局面，可担重任，稳步发展。',
    比和: '同事协作顺畅，团队和谐，按部就班即有成。',
    体生用: '为他人作嫁，付出难见回报，宜调整方向。',
    用克体: '职场受制，压力大，防小人，宜韬光养晦。',
  },
  健康: {
    用生体: '元气较足，宜勤加保养，旧疾仍须复查。',
    体克用: '小恙宜及时调理，久不好便就医。',
    比和: '身心平和，保持规律作息。',
    体生用: '精力耗损，易感疲惫，注意休息进补。',
    用克体: '防疾病侵扰，对应体卦五行之脏腑尤需留意，宜就医勿拖。',
  },
  寻物: {
    用生体: '失物可寻，多在体卦方位附近，有人送还之象。',
    体克用: '失物可找回，需主动寻找，在低处或容器中。',
    比和: '失物未远，多在原处附近或熟人处。',
    体生用: '失物难寻，恐已转手他处。',
    用克体: '失物被人拿去，寻回希望渺茫。',
  },
  出行: {
    用生体: '出行顺利，途中有贵人相助，收获颇丰。',
    体克用: '出行可，行程在控，注意安排周全。',
    比和: '出行平安，结伴而行更佳。',
    体生用: '出行劳顿破费，收获不及预期。',
    用克体: '不宜出行，途中恐有阻碍风险，改期为宜。',
  },
  官讼: {
    用生体: '官讼有人相助，宜把凭据理齐，据理陈述。',
    体克用: '主动在我，先把证据备齐，再作陈述。',
    比和: '宜和解调停，双方让步则两利。',
    体生用: '官讼耗财费神，宜求和了结。',
    用克体: '官讼不利，防败诉受罚，宜和解止损。',
  },
}
