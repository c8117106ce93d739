import type { Season } from '@/charts/seasons/terms/seasonPalette'

// Suggestions to read: none of them is sold here.

export const seasonGoods: Record<Season, { name: string; category: string; reason: string }[]> = {
  春: [
    { name: '明前龙井', category: '茶饮', reason: '头采的嫩芽清鲜提神，正好解春困' },
    { name: '重瓣玫瑰花茶', category: '茶饮', reason: '香气舒缓，心里发闷时泡上三五朵' },
    { name: '春日健脾粥料（山药、红枣、小米）', category: '食养', reason: '合于春天少酸多甘的老规矩' },
    { name: '薄棉护颈围巾', category: '起居', reason: '早晚风硬，春捂先捂后颈' },
  ],
  夏: [
    { name: '古法酸梅汤', category: '茶饮', reason: '汗后生津，放到微凉再喝最解渴' },
    { name: '荷叶大麦茶', category: '茶饮', reason: '不含茶碱，晚上喝也不扰短夜的睡眠' },
    {
      name: '消暑三豆汤料（绿豆、赤小豆、黑豆）',
      category: '食养',
      reason: '一锅煮开，闷热没胃口时可当点心',
    },
    { name: '苎麻凉席', category: '起居', reason: '吸汗透气，又不像竹席那样冰背' },
  ],
  秋: [
    { name: '润燥甜汤料（银耳、百合、莲子）', category: '食养', reason: '慢炖出胶，口鼻发干的日子喝着舒服' },
    { name: '桂花乌龙', category: '茶饮', reason: '不寒不热，宜于由暑入凉的时候' },
    { name: '秋梨膏料（雪梨、红枣、蜂蜜）', category: '食养', reason: '熬好后温水化一勺，说话多的人可常备' },
    { name: '桑蚕丝薄被', category: '起居', reason: '前半夜不闷，后半夜不凉' },
  ],
  冬: [
    { name: '陈皮熟普', category: '茶饮', reason: '汤色红浓，吃过肉食后暖胃解腻' },
    { name: '暖冬羊肉汤料（生姜、红枣、枸杞）', category: '食养', reason: '去膻添暖，一周炖一回就够' },
    { name: '艾叶足浴包', category: '起居', reason: '睡前泡暖双脚，冷被窝里也容易入睡' },
    { name: '梅花合香', category: '香熏', reason: '长夜读书点半支，过后记得开窗' },
  ],
}

export const seasonCourses: Record<Season, { title: string; level: string; desc: string }[]> = {
  春: [
    { title: '春三月的起居与饮食', level: '入门', desc: '从“发陈”二字讲起，弄清春捂该捂哪里、捂到几时' },
    { title: '跟着七十二候认草木', level: '入门', desc: '五日一候，学着记一本自己的物候笔记' },
  ],
  夏: [
    { title: '安度长夏：睡眠与消暑', level: '入门', desc: '午觉睡多久，空调怎么开，汗后喝什么' },
    { title: '细读“春夏养阳”', level: '进阶', desc: '比较历代注家对这一句的不同解释' },
  ],
  秋: [
    { title: '秋日润燥的家常做法', level: '入门', desc: '分清初秋的温燥与深秋的凉燥，各配几道汤羹' },
    { title: '六字诀与调息', level: '进阶', desc: '嘘、呵、呼、呬、吹、嘻，逐字练口型与呼吸' },
  ],
  冬: [
    { title: '冬藏：不急着进补', level: '入门', desc: '先认清自己的体质，再决定锅里放什么' },
    { title: '《四气调神大论》精读', level: '进阶', desc: '用一个冬天读完四季，理解何为“治未病”' },
  ],
}
