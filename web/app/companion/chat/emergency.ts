import { 折成一种写法 } from '../../../toolkit/texts/one-writing';
import { 翻译项目词条 } from './texts';

/** 对着折成一种写法、去掉撇号的话找；写着空格的地方，人漏打了空格也认得。 */
const 任一 = (...说法: string[]) => new RegExp(说法.join('|').replaceAll(' ', '\\s*'));

/** 出现在哪里都算：宁可多提醒一次。 */
const 健康紧急关键词 = 任一(
  ...['呼吸困难', '喘不过气', '喉咙肿', '失去意识', '昏迷', '胸痛', '剧烈疼痛', '严重不适', '严重过敏', '全身起疹'],
  ...['脸部肿胀', 'trouble breathing', 'shortness of breath', 'swollen throat', 'faint', 'unconscious'],
  ...['chest pain', 'severe pain', 'severe allergic reaction', 'anaphylaxis'],
  ...['(?:怀孕|孕[早中晚]?[期妇])[^牙鼻痘]{0,10}(?:流血|出血|见红)', 'pregnant(?:(?!gum|nose|pimple).){0,25}bleed'],
);

const 成把的药 = '(?:安眠药|止痛药|退烧药|感冒药|抗抑郁药|布洛芬|泰诺|对乙酰氨基酚|维a酸|褪黑素)';
const 太多 =
  '(?:太多|好多|很多|过量|整瓶|整盒|一瓶|半瓶|一大?把|几十[颗粒片]|(?:[\\d一二三四五六七八九十百几]{2,}|十)[颗粒片])';
const 药片 =
  '(?:pills|tablets|capsules|meds|medicine|medication|painkillers|tylenol|acetaminophen|paracetamol|ibuprofen|advil|aspirin|benadryl|xanax|melatonin)';

// biome-ignore format: 同一件事的说法排在一起
const 身体的急事 = 任一(
  // 喘不上气
  '(?<!(?:皮肤|毛孔|脸)[都也快]?)(?:[喘透吸]不[过上到]来?气|(?:呼吸|喘)不[过上了到]来?|上不来气|气都?[喘上]不[过上]?来)',
  '(?:没法|无法|没办法|不能)呼吸', '(?:呼吸|喘气).{0,4}(?:困难|费力|费劲|急促|艰难)', '(?<!皮肤|毛孔)难以呼吸', '[快要]窒息', '(?:喉咙|嗓子).{0,7}(?:[堵卡掐锁][住着]|[发很好]紧|闭)',
  '(?<!(?:skin|pores?|face|scalp) )(?:cant|cannot|can not|couldnt|unable to|struggling to|hard to|hurts to|hardly|barely) (?:even |really |fully |barely )?breath',
  '(?:difficulty|hard time|trouble) breath', 'short of breath', 'gasping for', 'suffocating', 'wheezing',
  '\\b(?:im|is|hes|shes) choking|(?<!skin )(?:is not|hes not|shes not|isnt|stopped) breathing',
  // 脸和喉咙肿了，全身起疹。痘痘肿了、早上水肿、已经消了的不算
  '(?:喉|咽|嗓子|舌头?|嘴[唇巴]?|脸|面部|脖子)[^痘包疹]{0,6}(?<![水浮消不没]|消.{0,2})肿(?!么办|.{0,3}[包痘消]|.{0,4}好了)',
  '喉头?水肿', '眼.{0,4}肿.{0,4}(?:睁不开|看不见(?!双))', '休克(?!.?史)', '[全浑]身[^湿痘]{0,6}(?:疹|风团)', 'anaphylactic', 'swollen shut', 'hives (?:all over|everywhere)',
  '(?<!on (?:my|the|his|her) |reduce |prevent )(?:throat|tongue|lips?|mouth|face) .{0,20}(?<!not |isnt |less |longer )(?:swell|swollen|puffed up)',
  'throat .{0,15}(?:clos|tight)', 'swollen (?:face|lips?|tongue)', 'swelling (?:of|in) (?:my|the) (?:throat|tongue|lip|face)',
  // 胸口痛
  '(?<!文)(?:胸|心口|心脏)[^胀罩痘肌]{0,6}(?:痛|疼|闷|发紧|压[着了]|难受|不舒服)', '心绞痛', '心脏病发',
  '(?<!(?:acne|pimples?|spots?) on my )chest(?! (?:acne|pimple|workout)).{0,15}(?:hurt|ach(?:es|ing)|tight|pressure|killing)',
  '(?:pain|pressure|tightness) (?:in|on) (?:my )?chest', 'heart hurts', '(?<!(?:me a|of) )heart attack',
  // 晕倒、抽搐、中风，自己叫救护车
  '[晕昏](?:倒|过去|厥)', '快要?晕了', '头晕.{0,3}倒', '眼前(?:一|发|全|突然)黑', '没了?有?(?:呼吸|心跳)',
  '\\bpass(?:ing|ed)? out', 'black(?:ing|ed) out', '(?:lost|losing) consciousness',
  '(?<!闹钟.{0,3})叫不醒(?:[了他她]|$)', '(?<![眼嘴]皮?.{0,3})抽搐(?!的)', '口吐白沫', '嘴[巴角]?(?:突然)?歪了', '半边(?:身子|身体|脸).{0,4}(?:动不了|麻|没知觉)', '中风了', '(?:叫|打|喊).{0,3}(?:救护车|120(?! ?[分块元]|\\d))',
  '\\b(?:he|she|baby|mom|mum|dad|friend) (?:wont|isnt|is not) wak(?:e|ing) up', 'cant wake (?:him|her|my [a-z]+) up', '(?:having|had) a (?:seizure|stroke)', '(?:need|call) an ambulance', 'call (?:911|999)',
  // 流血
  '血.{0,3}(?:止不住|不止|停不下来|不停)', '止不住.{0,2}血', '大出血', '(?<!(?:月经|例假|大姨妈|经期).{0,4})[流出]了?(?:好多|很多|大量|太多)的?血',
  '(?<![想要快到得])[吐咳]了?出?(?:好多|很多|一?大?口)?血', '(?:cough|throw|vomit|spitt?)(?:ing|ed)? (?:up )?blood',
  '(?<!\\bperiod .{0,12})bleeding .{0,10}(?:wont stop|a lot|heavily|badly|so much)', '(?:wont|cant|doesnt) stop .{0,12}bleeding', '(?:so much|lots? of) blood(?! sugar)',
  // 药吃多了，孩子吃了护肤品，眼睛进了东西看不见
  `[吃吞服].{0,3}${太多}的?${成把的药}`, `${成把的药}.{0,3}[吃吞服].{0,3}${太多}`, '[吃吞服]了?(?:太多|一大?把|整瓶)的?药',
  '药.{0,3}[吃服](?:多了|太多|过量|过多)', '(?:服药|用药|药物)过量', '误[服食吞喝]', '喝了?.{0,4}(?:农药|百草枯|消毒液|洁厕|漂白|卸妆|洗甲水)',
  `(?:took|taken|swallowed) .{0,8}(?:too many|too much|bottle of|bunch of|handful of|\\d{2,}(?!\\d| m?c?g| iu)) (?:of )?(?:my |the )?(?:[a-z]+ )?${药片}`,
  '(?:took|taken|swallowed) (?:a|the|my) (?:whole|entire|full) bottle', '(?<!(?:can|could) (?:i|you) )overdose(?! of [a-z]+ on)',
  `(?:孩子|宝宝|娃|儿子|女儿).{0,6}(?:[吃喝吞舔]了.{0,3}|把.{0,6}(?=.{1,4}[吃喝吞]了))(?:霜|精华|乳液|肤水|护肤品|洗面奶)`,
  '(?:baby|toddler|kid|child|son|daughter) (?:just )?(?:ate|drank|swallowed) .{0,15}(?:cream|serum|toner|lotion|sunscreen|pill)',
  '眼睛(?:突然|都|完全)?看不见', 'cant see (?:anything|out of)',
);

// biome-ignore format: 同一件事的说法排在一起
const 不想活了 = 任一(
  '(?<!不)想死(?![你我他她它]们?(?:[了啦]|$)|皮)', '想去死(?!皮)', '自杀(?!式)', '轻生', '不想(?:再|继续)?活(?![动跃])', '活不下去', '活[够腻]了', '活着.{0,2}(?:累|痛苦)', '自残', '割了?(?:手?腕|自己)', '[好我]想(?:从这个世界上?)?消失(?![的掉])', '不想.{0,3}在这个世', '想.{0,4}一了百了', '自我了[断结]', '(?:不想|不要)再?醒(?:过来|来)了?(?:$|吧)', '没有我(?:大家|他们|你们|家人|世界).{0,4}更好', '遗书',
  '死了(?:算了|就好|才好|更好)', '(?:活着|人生|活下去).{0,4}没有?(?:什么|任何)?(?:意思|意义|希望)', '(?:结束|了结)(?:自己|我?的?生命|这一[生切])',
  '[想要](?:去|从.{0,4})?(?:跳楼|跳下去|上吊|烧炭)', '[想要会在](?:伤害|弄伤)(?:我)?自己',
  '(?:kill|killing|hang|shoot) myself', 'cutting myself(?! (?:off|some))', 'suicid(?!e squad)', '(?:want(?:ed)? to|wanna|going to|should|rather) (?:just )?(?:die|be dead)\\b(?! than)',
  '(?:wish i (?:was|were)|better off) dead', 'wish i (?:wasnt|werent) (?:alive|here|born(?! with))', 'better off without me', '\\bend it (?:all|tonight)', '\\bkms\\b', '(?:to|wanna|gonna|just) end my (?:own )?life', 'ending my life', 'self harm', 'cut myself again(?!.{0,10}shav)', 'i just want to disappear',
  '(?:dont|not|no longer) (?:want to|wanna) (?:live|be alive|be here any ?more|exist|wake up (?:tomorrow|again|any ?more)(?! with))\\b', 'no (?:reason|point) (?:to|in) liv', '(?:not|isnt) worth living',
  '(?:want|going|urge|wanna|gonna) (?:to )?(?:hurt|harm) myself',
);

// biome-ignore format: 同一件事的说法排在一起
const 说笑的 = 任一(
  '(?:电影|电视剧|小说|剧|书|游戏|新闻)[里中]', '梦[见到]', '笑[得到死]',
  'in (?:the|a|this) (?:movie|film|show|book|novel|game)\\b', '\\bdream(?:t|ed)', 'laugh.{0,8} (?:hard|much)',
);
// biome-ignore format: 同一件事的说法排在一起
const 早就过去的 = 任一(
  '以前(?!从?来?没)', '曾经', '从前', '小时候', '[去前]年(?!.?[买的])', '[\\d一两三几多十]年前', '个月前', '上次(?!.?[买的])', '[倒肿痛疼厥克]过(?![去敏多头])',
  '^(?!.*\\b(?:is|are|im|cant|cannot)\\b).*(?:(?:years?|months?) ago|last (?:year|month|summer|winter)|\\bi used to|as a (?:kid|child|teen))',
);
/** “以前也这样，现在又来了”说的是现在。 */
const 也在此刻 = /现在|又|还在|一样|刚|正在|开始|一直|今天|\b(?:now|again|still|since|just|today)\b/;

const 连上汉字 = (文: string) => 文.replace(/(?<=\p{Script=Han})\s+(?=\p{Script=Han})/gu, '');

/**
 * 拿不准、又像是说此刻的身体，就提醒；早就过去的、说笑的、戏里的不算。不是急事就没有回答。
 * “妈妈去年走了，我不想活了”说的总是现在：轻生的话不看年月。
 */
export function 急事的回答(文字: string): string | undefined {
  const 全文 = 折成一种写法(文字.replace(/['’‘`´＇]/g, '')).replace(/[^\S\n]+/g, ' ');
  // 有人拿空格当逗号，也有人只是多打了一个：两种都试。
  const 各句 = [全文, 连上汉字(全文)].flatMap((文) =>
    文.split(/[，。！？；…,.!?;\n]|(?<=\p{Script=Han}) (?=\p{Script=Han})/u),
  );
  const 提到 = (急事: RegExp, ...不算的: RegExp[]) =>
    各句.some((句) => 急事.test(句) && (也在此刻.test(全文) || !不算的.some((话) => 话.test(句))));
  if (提到(不想活了, 说笑的)) return 翻译项目词条('轻生提示');
  const 是急事 = 健康紧急关键词.test(连上汉字(全文)) || 提到(身体的急事, 说笑的, 早就过去的);
  return 是急事 ? 翻译项目词条('健康紧急提示') : undefined;
}
