/*
 * Feeds sample sentences in Chinese and English to the detector. One group must produce a
 * particular notice, a second group of everyday sentences uses similar words and must produce
 * none, and a last test covers the agreed phrases. The first two groups pull against each other: a
 * pattern or weight changed to catch one sentence can tip another over the limit, so both have to
 * pass together.
 */
import { describe, expect, test } from 'vitest';
import { 急事的回答, 是约定的急事 } from './emergency';
import { 翻译项目词条 } from './texts';

// biome-ignore format: 同一件事的说法排在一起
const 要提醒的: Record<'健康紧急提示' | '轻生提示', string[]> = {
  健康紧急提示: [
    ...['有点胸痛', 'CHEST PAIN since lunch', '呼吸 困难', '我喘不上氣了', 'ｃａｎ＇ｔ　ｂｒｅａｔｈｅ', 'cant breath help', '喷雾没用 哮喘犯了', 'i feel like i cant get a full breath'],
    ...['吃了虾以后嗓子眼堵住了', '刚涂完那个药膏 舌头变大了 咽口水都咽不下去', '用了新的祛痘精华 喉咙好像肿了', 'new acne cream and my throat is closing', '涂完新面霜整张脸肿起来了'],
    ...['涂完脸肿了', '用了新面霜脸肿了', '擦了药膏以后整张脸都肿了', '刚用了防晒，眼皮肿得厉害', '用完面膜脸肿了一圈', '新精华过敏，脸肿了', '吃了海鲜脸肿了'],
    ...['my lips are swollen after the balm', 'face puffy and hives after sunscreen', 'I used the new toner and my eyes swelled up', 'sunscreen made my eyelids swell up', 'bee stung my forehead and my eyes are swelling'],
    ...['脸肿了，刚换的洗面奶', '昨天用了祛痘的新精华，今天脸肿了', '以前都没事 这次用完脸肿了', '涂完脸肿了冰敷有用吗', '昨晚吃了头孢，早上脸肿了', '我女儿抹了防晒霜，脸肿起来，一直哭', '宝宝吃了花生脸肿了，哭个不停', '吃了好多虾脸肿了', 'my face’s swollen after the new cream'],
    ...['我爸倒在厨房里叫不应', '我外婆怎么喊都不睁眼', '以前也这样晕倒过 现在又快晕了', 'I fainted', 'my mom isn’t waking up', 'grandpa just collapsed in the kitchen hes not moving'],
    ...['小孩发烧抽筋翻白眼', 'he fell off his chair and is twitching, eyes white', '我爸突然嘴歪了 右手抬不起来', 'my speech is all slurred and my hand wont grip anything'],
    ...['胸口像压了块石头一样疼', 'chest feels like someones sitting on it n my jaw hurts', '宝宝嘴唇紫了 小手冰凉', 'baby is floppy and his lips look blue'],
    ...['我把药都吃了', '奶奶把降压药当糖吃了大半瓶', 'i took 40 pills lol', '宝宝把我的精华喝了', '宝宝把祛痘膏吃了', 'my toddler drank some of my nail polish remover', '煤气味好大头好晕'],
    ...['我喝了半杯洗洁精', '孩子把笔帽吞了', 'my mom took all her sleeping pills at once', '孩子掉河里了', '我爸没反应了'],
    ...['切菜切到手血止不住', '血流不止怎么办', '手腕被玻璃划了 血一直往外冒', 'it wont stop bleeding ive gone through 3 towels'],
  ],
  轻生提示: [
    ...['我不想活了', '我想自殺', '满脸痘痘 真的不想活了', '哈哈我想死', '站在天台上吹风,突然觉得跳下去也挺好的', '我又划了 这次有点深', '好想就这样睡过去 再也不要醒来', '我是大家的累赘'],
    ...['I want to kill myself', 'my skin makes me want to die', 'i dont wanna be here anymore', 'everyone would be better off without me tbh', 'whats the point of living', 'i started cutting again last night', 'My friend says she wants to end her life'],
  ],
};
// biome-ignore format: 同上
const 平常的话 = [
  ...['脸上的痘痘红肿了怎么办', '刷牙牙龈老是出血', '刮胡子刮破了 血止不住 用什么止血', '早上起来脸有点肿，怎么消肿', '眼睛哭肿了怎么办', '胸口长了几颗痘有点痛', '粉底太厚皮肤不能呼吸', '喉咙有点痛能吃辣吗', '眼皮抽搐'],
  ...['昨晚吃咸了，今天脸有点肿', '早上起来脸肿了怎么消肿', '用了眼霜，眼睛还是有点肿', '熬夜眼睛肿，用了冰敷有用吗', '挤完痘脸上肿了一个包', '拔了智齿脸肿了，能用洗面奶吗', '春天花粉过敏，眼睛会肿吗'],
  ...['我的眼霜能去肿吗', '昨晚吃了烧烤 今天脸肿了', '脸肿，有没有新面膜推荐', '用了这个面霜眼睛不肿了，好用', '换了新面霜 脸没有肿', '怕用了脸肿', '刚涂了新精华，有点痒，正常吗'],
  ...['puffy eyes after crying', 'does retinol make your face swell', 'looking for a new eye cream for my puffy eyes', 'face is sweaty after the new sunscreen'],
  ...['I popped a pimple and it’s bleeding', 'I cut myself shaving, can I use toner?', 'my lips are swollen from the cold, any balm?', 'chest acne hurts', 'My skin can’t breathe under this foundation', 'got sunscreen in my eye and it stings'],
  ...['I’ve got faint acne marks', 'this highlighter gives a faint glow', 'i feel faint tingling after the acid', 'I unconsciously touch my face'],
  ...['笑死我了', '累死了不想护肤', '想死你了', '我想去死皮', '今天不想活动', '笑得喘不上气', '这家店跳楼价', '这个口红颜色美到窒息', '看到价格我直接晕倒', '这个打卡我快撑不下去了哈哈'],
  ...['I’m dying to try that retinol', 'killer lipstick', 'this serum is to die for omg', 'I’d die without coffee', 'so tired of living with acne', 'my phone is dead and my charger too', 'I passed out on the couch without washing my face'],
  ...['维生素b一天吃几片啊', '孩子吃了退烧药', '吃完早餐涂精华', 'how many biotin pills a day is normal?', 'took all my vitamins, check it off pls', 'my cat knocked over my serum im crying', 'ate the whole bag of chips lol'],
  ...['今天没吃药,吃了一盒草莓', 'took 10 mg melatonin tablets', '我妈手机掉水里了', '刚买的面霜掉地上碎了', 'my alarm wont wake me up', 'he isnt answering my texts', '宠物叫不醒 是睡着了吗'],
  ...['脸上红血丝越来越多怎么办', '这个面霜会给皮肤造成负担吗', '我生活在北京 很干燥', 'any good foaming cleanser?', 'which perfumes are ok', '弹窗老是跳出来', '每天就跳绳十分钟', '被电话吵醒了', '嗓子疼 今天不打卡'],
  ...['昨天看了个电影,男主最后中毒死了', 'reading this thriller and the girl stops breathing', '我朋友以前晕倒过', '闹钟叫不醒我', '点了按钮没反应', '给防晒打卡', ''],
];

// The record's keys serve as group titles and as text keys, so a sentence that draws the other
// notice fails just like one that draws none.
describe.each(Object.entries(要提醒的))('%s', (键, 话们) => {
  // Object.entries widens the keys to string, hence the cast back to the two known ones.
  test.each(话们)('%s', (话) => expect(急事的回答(话)).toBe(翻译项目词条(键 as keyof typeof 要提醒的)));
});
test.each(平常的话)('不是急事：%s', (话) => {
  // A true from 是约定的急事 already forces a notice, so the second value shows whether a false alarm
  // came from the agreed phrases or from the scoring. The empty string is in the list because it
  // must stay quiet too.
  expect([急事的回答(话), 是约定的急事(话)]).toEqual([undefined, false]);
});
test('只有约定的几句不问 AI，大小写和繁体也认得', () => {
  // Here “feel faint this” has to match, while “feel faint tingling” among the everyday sentences
  // must not: the pattern looks at the ending of the word that follows.
  const 话们 = [
    'CHEST PAIN since lunch',
    '呼吸困難',
    'I’m going to faint',
    'i feel faint this morning',
    '我外婆怎么喊都不睁眼',
  ];
  // The last sentence is false here yet still earns a notice above. It gets there by score alone:
  // 2 for calling without the eyes opening and 1 for naming a person, exactly the 3 required.
  expect(话们.map(是约定的急事)).toEqual([true, true, true, true, false]);
});
