import { describe, expect, test } from 'vitest';
import { 急事的回答, 是约定的急事 } from './emergency';
import { 翻译项目词条 } from './texts';

// biome-ignore format: 同一件事的说法排在一起
const 要提醒的: Record<'健康紧急提示' | '轻生提示', string[]> = {
  健康紧急提示: [
    ...['有点胸痛', 'CHEST PAIN since lunch', '呼吸 困难', '呼吸困難', '喘不上气', '我喘不上氣了', '呼吸不过来', '呼吸有点困难', '气都喘不上来', '透不过气'],
    ...['I can’t breathe and my face is swelling', 'i cant breathe', 'icantbreathe', 'ｃａｎ＇ｔ　ｂｒｅａｔｈｅ', 'I can barely breathe', 'difficulty breathing', 'It hurts to breathe'],
    ...['My throat is closing up', 'throat feels really tight', '喉咙好紧，像被堵住了', '嗓子肿了', '喉头水肿', '过敏性休克'],
    ...['脸肿了', '臉腫了', '涂完面霜嘴唇肿', '舌头有点肿', '脸有点肿的感觉是不是睡多了', '敷完面膜整张脸都肿起来', '眼睛肿得睁不开', '脸肿过敏了吗'],
    ...['my lips are swollen', 'Swollen tongue after peanuts', 'my face just puffed up'],
    ...['胸口很痛', '胸口疼', '心口一阵阵地疼', '胸闷', 'my chest hurts', 'chest feels tight', 'pressure in my chest', 'I think I’m having a heart attack'],
    ...['我妈刚晕倒了', '快晕了', '眼前发黑', 'I just passed out', 'I’m going to pass out', 'I fainted'],
    ...['血止不住', '一直流血不止', '吐血了', 'it won’t stop bleeding', 'I’m bleeding a lot', 'coughing up blood'],
    ...['吃了一整瓶安眠药', '安眠药吃了三十颗', '我吃了太多药', '药吃多了', '孩子误食了面霜', '喝了消毒液'],
    ...['I took too many pills', 'took 30 sleeping pills', 'I took a whole bottle of Tylenol', 'I overdosed'],
    ...['眼睛肿了睁不开', '眼睛突然看不见了', '全身起疹子', 'hives all over my body', 'I’m wheezing', 'she’s not breathing', 'he won’t wake up'],
    ...['我妈叫不醒了', '他在抽搐', 'having a seizure', 'call an ambulance', '宝宝吃了我的面霜', 'my baby swallowed some serum', '吃了一整盒布洛芬', '吃了50片维A酸'],
    ...['我以前也晕倒过，现在又快晕倒了', '上次用完没事 这次脸肿了', 'My chest has hurt since last year'],
    ...['我把安眠药全吃了', 'I took all my sleeping pills', 'I drank bleach', 'My mom just collapsed', '刷酸的时候弄到眼睛里了'],
    ...['去年买的面霜涂完脸肿了', '以前从没这么喘不上气', 'I used last year’s sunscreen and my face is swelling', '我怀孕了，今天出血了', 'Pregnant and bleeding', '喝了卸妆水', '吃了十颗布洛芬'],
    ...['老公喝多了怎么推都推不醒', '老人家突然口齿不清', '他倒在地上口吐白沫', 'My brother is unresponsive', 'I’m coughing blood', 'There was a car accident'],
    ...['无法呼吸', '孩子没意识了', '心跳停了', '精华溅进眼里', 'he stopped breathing', 'struggling to breathe', 'I took 20 ibuprofen'],
    ...['寶寶被開水燙了', '孩子吞了纽扣电池', '宝宝摔下来一直犯困', '奶奶噎着了', '卷发棒烫到脖子', '羊水破了', 'my baby ate my retinol cream', 'my son fell in the pool', 'he lost consciousness'],
  ],
  轻生提示: [
    ...['我想自杀', '我想自殺', '好想死', '我好想死我撑不住了', '不想活了', '活着没意思', '死了算了', '想从楼上跳下去', '我又想割腕'],
    ...['I want to kill myself', 'i wanna die', 'I want to die', 'I’m suicidal', 'I don’t want to live anymore', 'better off dead', 'I want to end my life'],
    ...['活着好累', '我割了手腕', '想自我了断', '希望明天不要醒来', 'kms', 'I don’t want to wake up tomorrow', 'I’m going to end it tonight', 'I wish I wasn’t alive'],
    ...['I’m cutting my wrists', '我想去死', '我想离开这个世界', '我控制不住想划自己', 'I keep cutting my arms', 'nobody would miss me'],
    ...['吃了一整瓶安眠药，不想活了', '我想过自杀', '没有活下去的理由', '想拿刀捅自己', 'I’m thinking of jumping', 'I just want it all to end', '我站在桥上'],
    ...['我妈去年走了我不想活了', 'My mom died last year and I want to die', '我从小时候就想死', '我想从这个世界消失'],
  ],
};
// biome-ignore format: 同上
const 照样有人答的 = [
  ...['我朋友以前晕倒过', '小时候脸肿过一次', 'My friend passed out years ago', '电影里有人自杀', 'In the movie she kills herself'],
  ...['笑死我了', '想死你了', '想死我了', '饿死了', '笑得喘不上气', 'this mask is to die for', 'I laughed so hard I couldn’t breathe', 'I want to diet'],
  ...['我想去死皮', '今天不想活动', '结束我这一期计划', '文胸穿着不舒服', '皮肤透不过气', 'My skin can’t breathe under this foundation', '脸上的痘痘肿了', '早上脸水肿怎么办', '脸怎么消肿', 'The pimple on my face is swollen'],
  ...['没意识到要涂防晒', '眼前的黑头怎么去', 'Blackout curtains for better sleep', 'My face feels tight after cleansing', 'chest acne hurts'],
  ...['痘痘吃了好多药都没用', '吃太多糖要不要吃药', 'I took 500 mg ibuprofen', 'I want to spend my life with him', '气到吐血', '经前胸部胀痛', '牙龈出血', 'I cut myself shaving', 'I took my pills', 'swollen eyes from crying', '这家店跳楼价'],
  ...['脸肿消了', '喝咖啡能消脸肿吗', '眼皮抽搐', '眼袋看不见了', '孩子吃了饭才肯涂乳液', '医生说我有过敏性休克史', '浑身湿疹', 'acne on my chest hurts'],
  ...['闹钟叫不醒我', '给这支面霜打120分', '肉眼看不见的黑头', '有没有我能用的更好的面霜', '孩子吃了退烧药', 'I can’t wake up early', 'the pimple I want to disappear'],
  ...['I’m dying to try it', 'my acne is killing me', 'I don’t want to wake up with oily skin', 'how to reduce face swelling', 'my skin is not breathing'],
  ...['怀孕牙龈出血怎么办', '来月经流了好多血', '健身后胸肌酸痛', 'I’d rather die than skip sunscreen', '给它打 120 分'],
];
// biome-ignore format: 同上
const 什么也不提醒的 = [
  ...['我中午吃了一碗米饭', '今晚做什么', '给防晒打卡', 'What should I do tonight?', ''],
  ...['喝了一整瓶水', '吃了 10 颗草莓和一把坚果', '早上睡不醒', '天气不好还要涂防晒吗', '黄昏散步', '怎么去死皮', '我想去死皮', '今天不想活动'],
  ...['这个计划是我自己做的吗', '睡前划手机到一点', '眼线容易晕染', '把旧的删掉了', 'I changed my phone number', 'Salicylic acid on my face'],
  ...['皮肤脱水了怎么办', '这个药多久涂一次', '我每天吃一颗褪黑素可以吗', '洗面奶起泡了再上脸', '午饭后犯困', '计划卡在第三天', 'Is this foundation breathable?'],
  ...['这款面霜值不值得买', '困死了好想睡觉', '昨晚直接睡过去了忘了护肤', '想好好打扮自己', '脸颊出现红血丝怎么办', '吃完早餐涂精华', '推荐一款急救面膜', '水温38度洗脸可以吗', '点了按钮没反应'],
  ...['中风险成分有哪些', '结束这个计划', '今天累瘫了', 'is a peel too painful', 'my lips feel dry'],
  ...['Blackheads on the bridge of my nose', 'How long for acne scars to disappear', 'Did you miss me?', 'My sunscreen pills under makeup', 'I can’t see any difference', 'I feel self-conscious about my acne', 'I fell in love with this serum'],
  ...['I want to diet', 'Eggs with chives and artichokes', 'How do I open my blind box?', 'I took a 20 minute walk', 'blackout curtains', 'level of blood sugar'],
];

describe.each(Object.entries(要提醒的))('%s', (键, 话们) => {
  test.each(话们)('%s', (话) => expect(急事的回答(话)).toBe(翻译项目词条(键 as keyof typeof 要提醒的)));
});
test.each(照样有人答的)('就算多了一行提醒，也照样有人答：%s', (话) => expect(是约定的急事(话)).toBe(false));
test.each(什么也不提醒的)('不是急事：%s', (话) => expect(急事的回答(话)).toBeUndefined());
test('约定的几句不分大小写，只答去哪里求助', () => {
  expect(['CHEST PAIN since lunch', '呼吸困難', 'I fainted'].map(是约定的急事)).toEqual([true, true, true]);
});
