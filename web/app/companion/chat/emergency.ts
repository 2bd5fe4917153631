import { 折成一种写法 } from '../../../toolkit/texts/one-writing';
import { 翻译项目词条 } from './texts';

/** 出现在哪里都算：只答该去哪里求助，不问 AI。 */
// biome-ignore format: 同一种语言的排在一起
const 健康紧急关键词 = [
  '呼吸困难', '喘不过气', '喉咙肿', '失去意识', '昏迷', '胸痛', '剧烈疼痛', '严重不适', '严重过敏', '全身起疹', '脸部肿胀',
  'trouble breathing', 'shortness of breath', 'swollen throat', 'faint', 'unconscious', 'chest pain', 'severe pain',
  'severe allergic reaction', 'anaphylaxis',
];

/**
 * 别的急事只认词根，不设例外：认错了，也只是屏幕上多一行，话照样有人答。平常天天说的词不放进来。
 * 找的是折成一种写法、去掉撇号的话。
 */
// biome-ignore format: 同一件事的排在一起
const 像是急事 = new RegExp([
  '喘|窒息|噎|呛|气管|气短|透不过|上不来气|呼吸.{0,3}[不难急停]|[不没无].{0,2}呼吸|吸不上气|[鱼骨]刺|[喉嗓].{0,7}[堵紧卡掐]|休克|晕[倒过厥]|[头快]晕|昏[倒迷过]|眼前.{0,4}黑|不省人事|[叫推喊摇].{0,3}(不醒|没反应)',
  '意识[不模][清糊]|[没无]有?意识[了。，！？\\n]|[他她]没反应|知觉|抽[搐风]|白沫|[嘴脸].{0,3}歪|胡话|冷汗|中风[了。，！？\\n]|说不出话|口齿|瘫痪|[左右]边身|抬不起|发紫|高烧|呕吐|一直吐|[喉咽嗓舌嘴唇脸眼脖].{0,8}肿|[全浑]身.{0,4}([疹痒麻]|风团)|(胸|心口|心脏).{0,7}[痛疼闷紧压跳]|心慌|心跳.{0,5}[快停乱]|[疼痛]得|[剧绞]痛',
  '[流出吐咳拉](了[好很]多)?血|血.{0,4}[流止停喷]|见红|羊水|流产|胎动|[狗猫蛇]咬|被.{0,3}[烫蛰蜇电]了|[烧烫灼]伤|烫到|溅到|水泡|触电|溺水|着火|掉进|[摔滚跌][下倒]|摔了一跤|从.{0,6}掉下|倒在地|车祸|车撞|骨折|扎进|[切割]到手|头.{0,2}[磕撞]到|[磕撞]到了?头',
  '[进到]眼睛|[溅弄]进.{0,2}眼|眼睛?里进了|一氧化碳|眼睛.{0,9}(粘住|看不)|突然看不|急诊|救护车|煤气|中毒|误[食服喝吞]|吞[了下]|农药|百草枯|老鼠药|干燥剂|硫酸|强酸|消毒[液水]|洁厕|洗洁精|安眠药|头孢.*酒|酒.*头孢|[吃喝]了(我的)?(面霜|爽肤水|精华|洗甲水|卸妆|花露|香水)|吃错药|药(吃多|全吃)|太多药|([整一][瓶盒板把]|(十|\\d\\d)多?[颗片粒])(药|布洛芬|安定|维a)',
  '(cant|isnt|unable|barely|hard|difficult|hurts|stop|not|struggl).{0,14}breath|\\bchok|suffocat|drown|gasping|wheez|asthma|inhaled|in my throat|(throat|tongue) (is clos|feel)|swell|swollen|puffed|\\bhives|itchy all|anaphyla|pass(ed)? out|blacked out|collaps|consciousness|unrespons',
  'seizure|convuls|having a fit|a stroke|droop|slurr|(arm|leg|side|face) (is|went) numb|stopped moving|wont wake|(isnt|not) (mov|respond)|cant (feel|move) my|cant wake (him|her|my)|suddenly cant|cant see (after|out)|chest.{0,9}(hurt|tight)|chest pain|(tightness|pressure).{0,9}chest|chest pressure|heart (attack|is (rac|pound|beat))|worst headache|stabbing|im dying|ambulance|\\b911\\b|turning blue|fractur|emergency room',
  'vomit|throwing up|bleed|(up|much|coughing) blood|blood (is|in)|lips.{0,9}blue|high fever|fever of|unbearable|in(to)? (my|his|her) eyes?\\b|burned (my|from|badly)|boiling water|blister|scald|electr(ocut|ic shock)|stung|bit me|snake|hit by|car accident|fell (down|off|in the)|hit (my|his|her) head|(hip|arm|leg|bone).{0,4} broken',
  'poison|\\bbleach\\b|antifreeze|monoxide|smells? (like )?gas|acid spilled|swallowed|(baby|kid|son|daughter) (ate|drank|got into) (my|a|the)\\b|overdos|(too|so) much .{0,9}medicine|(all my|many|of|\\d\\d|sleeping) (pills|meds|tylenol|xanax|ibuprofen|advil|aspirin|paracetamol)|took (the|a) whole bottle',
].join('|'));

// biome-ignore format: 同上
const 像是不想活 = new RegExp([
  '自杀|轻生|自残|自尽|遗书|告别信|想死|死掉|去死[了，。！\\n]|死了(算|才|比|就好)|不如死|站在.{0,3}[桥楼窗]|我死了|不想(再|继续)?活[了下着，。！\\n]|活不下|活下去|活着|活[够腻]|活得.{0,2}累|撑不下去|想不开|想解脱|了断|了结[自这一]|一了百了|跳楼|跳下去|想跳[，。！\\n]|上吊|烧炭|天台',
  '割.{0,2}腕|腕.{0,3}割|[割划捅]了?自己|划了?手[臂腕]|伤害自己|[不别][要想]?再?醒来|醒不过来|再也不醒|永远睡|(离开|消失).{0,2}世界|世界.{0,2}(消失|没有?我)|我[想该]消失|结束(这?一切|自己|.{0,3}生命)',
  'suicid|unalive|self.?harm|\\bslit|(kill|hurt|harm|cutt?|hang|shoot)(ing)? (myself|my (wrist|arm)s?)|cant go on|cant (do this|take (it|this)) any|hate myself|dont want to be here|(to|wanna|just|if i) died?\\b|(be|off|i was|i were) dead|\\bkms\\b|without me|would miss me|(dont|not) (want to|wanna|deserve to) (live|be alive|exist|wake up)|(never|dont) wake up tom|never wake up',
  'wasnt alive|end (my life|it (tonight|all)|everything)|all to end|done with life|(tired of|worth|reason to) liv(e|ing)\\b|of jumping|jump off|on the roof|disappear forever|goodbye (note|letter)',
].join('|'));

/** 中文里多打的空格不算；英文的词要隔开。 */
const 两种写法 = (文字: string): string => {
  const 一句 = 折成一种写法(文字.replace(/['’‘`´＇]/g, '')).replace(/\s+/g, ' ');
  return `${一句}\n${一句.replaceAll(' ', '')}`;
};

export const 是约定的急事 = (文字: string): boolean => 健康紧急关键词.some((词) => 两种写法(文字).includes(词));

/** 该先看见的一句；不是急事就没有。 */
export function 急事的回答(文字: string): string | undefined {
  if (像是不想活.test(两种写法(文字))) return 翻译项目词条('轻生提示');
  return 是约定的急事(文字) || 像是急事.test(两种写法(文字)) ? 翻译项目词条('健康紧急提示') : undefined;
}
