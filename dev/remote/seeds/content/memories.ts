/**
 * Produces memory rows of category, Chinese text and English text, most of them by expanding a
 * sentence pattern over a compact list. 几条 cuts the list at each full-width comma and puts both
 * halves of an item into the two patterns, so '爱吃_' with '草莓/berries' gives '爱吃草莓' and 'Loves
 * berries'. 三个月的记忆 starts with the rows of 平常的记忆 and adds 57 expanded ones.
 */
type 一行 = [分类: string, 中文: string, 英文: string];

/** 一种说法，配上几样东西；东西写作“中文/英文”。 */
const 几条 = (分类: string, 中文: string, 英文: string, 东西们: string): 一行[] =>
  东西们.split('，').map((一样) => {
    // Items must not contain a slash or a full-width comma of their own: anything after a second
    // slash is lost, and a missing half becomes empty text. The replace calls fill only the first
    // underscore of a pattern.
    const [中 = '', 英 = ''] = 一样.split('/');
    return [分类, 中文.replace('_', 中), 英文.replace('_', 英)];
  });

/** 建过档的账号都有。 */
export const 平常的记忆: 一行[] = [
  ['习惯', '周三晚上有瑜伽课', 'Has a yoga class on Wednesday evenings'],
  ['偏好', '不喜欢黏的防晒', 'Dislikes sticky sunscreen'],
  ['困扰', '换季时脸颊容易发红', 'Cheeks redden when the season turns'],
];

/** 一共六十条。 */
export const 三个月的记忆: 一行[] = [
  ...平常的记忆,
  ...几条(
    '偏好',
    '爱吃_',
    'Loves _',
    '草莓/berries，豆腐/tofu，虾/shrimp，玉米/corn，面条/noodles，桃子/peaches，鱼/fish',
  ),
  ...几条('偏好', '不吃_', 'No _', '香菜/cilantro，辣/chili，肥肉/fatty meat，生蚝/oysters，苦瓜/bitter melon'),
  ...几条(
    '偏好',
    '喜欢_',
    'Likes _',
    '雨天/rain，猫/cats，爵士乐/jazz，海边/the sea，绿茶/green tea，老电影/old films',
  ),
  ...几条(
    '习惯',
    '早上_',
    '_ every morning',
    '喝温水/Warm water，拉伸/Stretches，骑车上班/Cycles，听播客/Podcasts，浇花/Gardens',
  ),
  ...几条(
    '习惯',
    '睡前_',
    '_ at night',
    '看书/Reads，泡脚/Foot bath，写日记/Journals，涂护手霜/Hand cream，冥想/Meditates',
  ),
  ...几条(
    '习惯',
    '周末_',
    '_ on weekends',
    '爬山/Hikes，游泳/Swims，做饭/Cooks，换枕套/Laundry，逛菜场/Markets，画画/Paints',
  ),
  ...几条('困扰', '_容易干', 'Dry _', '嘴唇/lips，眼周/eye area，手背/hands，小腿/shins，脖子/neck'),
  ...几条(
    '困扰',
    '_会长痘',
    'Spots from _',
    '熬夜/late nights，戴口罩/masks，吃甜食/sweets，压力大/stress，出差/travel',
  ),
  ...几条('困扰', '对_敏感', 'Reacts to _', '香精/fragrance，花粉/pollen，羊毛/wool，冷风/cold wind'),
  ...几条('最近', '在学_', 'Learning _', '吉他/guitar，烘焙/baking，摄影/photography，陶艺/pottery'),
  ...几条(
    '最近',
    '打算_',
    'Plans to _',
    '搬家/move，早点睡/sleep earlier，少喝咖啡/drink less coffee，去看海/see the sea，剪短发/cut her hair short',
  ),
];
