import type { QiName, QiStep } from '@/charts/wuyunliuqi/wuyunliuqiChart'

type Care = Pick<QiStep['guest'], 'climate' | 'ailments' | 'principle' | 'favorFoods' | 'diets'>

/** What a guest qi brings, and how to live with it. */
export const seasonalCare: Record<QiName, Care> = {
  风: {
    climate: '风气偏盛，冷暖多变，草木萌动',
    ailments: '头目眩晕、肩颈拘急、皮肤瘙痒、鼻敏感',
    principle: '疏肝柔筋，避风护颈，早睡早起',
    favorFoods: '菠菜、荠菜、芹菜、枸杞、红枣',
    diets: [
      { name: '菊花枸杞茶（清肝）', desc: '菊花五朵、枸杞一撮，沸水焖十分钟，目涩时代茶饮。' },
      { name: '荠菜豆腐羹', desc: '荠菜切碎与嫩豆腐同煮，清淡和中，宜作晚餐。' },
      { name: '山药红枣粥', desc: '山药、红枣、粳米慢熬，健脾以防肝气过旺。' },
    ],
  },
  君火: {
    climate: '阳气渐旺，暖热和畅，偶有骤热',
    ailments: '心烦少寐、口舌生疮、目赤咽干',
    principle: '清心安神，少怒少躁，午间小憩',
    favorFoods: '莲子、百合、苦瓜、番茄、小麦',
    diets: [
      { name: '莲子百合汤', desc: '莲子留心，与百合同炖，睡前一小碗以安心神。' },
      { name: '麦冬竹叶茶（清心）', desc: '麦冬、淡竹叶少许，煎水代茶。脾胃虚寒或正在服药的人，先问医生。' },
      { name: '番茄鸡蛋面', desc: '酸甘开胃，养心阴而不滋腻。' },
    ],
  },
  相火: {
    climate: '炎暑当令，热气外发，时有暴雨',
    ailments: '中暑乏力、汗多口渴、痈肿疮疡、血压波动',
    principle: '清热益气，避开烈日，及时补水',
    favorFoods: '绿豆、西瓜、冬瓜、丝瓜、乌梅',
    diets: [
      { name: '绿豆薏米汤', desc: '绿豆与薏米同煮至开花，放温再饮，不宜冰镇。' },
      { name: '乌梅山楂饮（生津）', desc: '乌梅、山楂、陈皮煎煮，少加冰糖，汗后饮之。' },
      { name: '冬瓜老鸭汤', desc: '冬瓜连皮与老鸭慢炖，清暑而不伤正气。' },
    ],
  },
  湿: {
    climate: '雨湿偏多，闷热黏滞，云雾常见',
    ailments: '脘腹胀满、食欲不振、肢体困重、关节酸痛',
    principle: '健脾化湿，居处通风，少食生冷',
    favorFoods: '薏米、赤小豆、山药、扁豆、陈皮',
    diets: [
      { name: '赤豆薏米粥', desc: '赤小豆、炒薏米各半，煮至软烂，晨起温食。' },
      {
        name: '陈皮茯苓茶（化湿）',
        desc: '陈皮、茯苓少许，煎水代茶，饭后一杯。阴虚口干或正在服药的人，先问医生。',
      },
      { name: '山药扁豆排骨汤', desc: '山药、白扁豆与排骨同炖，健运脾胃。' },
    ],
  },
  燥: {
    climate: '燥气行令，天高风劲，昼夜温差大',
    ailments: '干咳少痰、咽痒鼻干、皮肤皲裂、便秘',
    principle: '润肺生津，早卧早起，收敛神气',
    favorFoods: '梨、银耳、蜂蜜、芝麻、莲藕',
    diets: [
      { name: '冰糖炖雪梨', desc: '雪梨去核，加冰糖隔水炖一小时，连汤食用。' },
      { name: '银耳百合羹（润肺）', desc: '银耳泡发，与百合炖至出胶，午后食一碗。' },
      { name: '莲藕排骨汤', desc: '莲藕切块与排骨慢炖，润燥而养胃。' },
    ],
  },
  寒: {
    climate: '寒气凛冽，阳气潜藏，易见霜雪',
    ailments: '畏寒肢冷、腰膝酸痛、胸闷心悸、受凉咳喘',
    principle: '温阳固肾，保暖防寒，早卧晚起',
    favorFoods: '羊肉、核桃、桂圆、生姜、黑豆',
    diets: [
      {
        name: '当归生姜羊肉汤',
        desc: '当归、生姜与羊肉同炖，出自《金匮要略》，宜午间食用。怀孕、内热或正在服药的人，先问医生。',
      },
      { name: '桂圆红枣茶（温养）', desc: '桂圆、红枣煮水，手足不温时饮。' },
      { name: '黑豆核桃粥', desc: '黑豆先泡一夜，与核桃、粳米同煮，补肾御寒。' },
    ],
  },
}
