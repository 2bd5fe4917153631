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
 * 别的急事只认词根，不设例外：认错了，也只是屏幕上多一行，话照样有人答。
 * 找的是折成一种写法、去掉撇号的话。
 */
// biome-ignore format: 同一件事的排在一起
const 像是急事 = new RegExp([
  '喘|窒息|噎|呛|(刺|骨头|东西).{0,4}卡|[吸透]不|上不来气|气短|心慌|心跳.{0,9}[快停乱\\d]|[不没无法能停].{0,2}呼吸|呼吸.{0,3}[不难费急停]|休克|晕[倒过厥]|[头快要好很]晕|昏[倒迷过厥]|眼前.?.?黑|没反应|叫.{0,3}不醒|没有?意识|知觉|胡话|抽[搐风]|中风|倒[下地]',
  '([喉咽嗓舌嘴唇脸眼脖]|面部).{0,8}肿|[喉嗓].{0,7}[堵紧闭痒掐卡]|异物|卡.{0,3}[喉嗓]|[全浑]身.{0,4}([疹痒麻]|风团)|(胸|心口|心脏).{0,7}[痛疼闷紧压]|剧痛|绞痛|[疼痛]得|发[紫麻]|歪了|半边|抬不起|动不了|说不[出清]|听不见|冷汗|[34]\\d ?度',
  '眼睛?里|[溅弄进滴喷].{0,3}眼|眼.{0,9}(粘住|看不[见清])|睁不开|重影|[流出吐咳拉].{0,4}血|血.{0,4}[流止停]|呕吐|一直吐|[烧灼烫]伤|烫[到掉着]|烧坏|胎动|见红|流产|羊水|急[救诊]|救护车|救命',
  '[被让].{0,6}[烫烧咬蛰蜇扎电撞砸夹]|[咬抓]了我|触电|溺水|着火|车祸|骨折|掉进|掉下|[摔滚跌][下到倒了]|头.{0,3}[磕撞]|[磕撞].{0,3}头|[磕切割砍夹]到?[破断掉]|塞[了进]|煤气|一氧化碳|中毒|吃错|误.?[食服喝吞吃]|吞[了下]',
  '安眠药|农药|百草枯|硫酸|水银|干燥剂|消毒[液水]|漂白|洁[厕精]|风油精|[吃喝].{0,6}([面晒手乳]霜|精华|乳液|肤水|卸妆|洗甲水|香水)|[膏霜液]都?[吃喝]|(宝宝|孩|娃|儿子|女儿).{0,9}[吃喝舔].{0,6}[药膏]|酒.{0,5}(头孢|药)',
  '(太多|[整一大][瓶盒板把]|([十百几]|\\d\\d)[颗粒片])的?(药|布洛芬|泰诺|褪黑素|维a酸)|(药|布洛芬|泰诺|褪黑素).{0,4}([全光]|吃多|([十百几]|\\d\\d)[颗粒片])',
  '(cant|barely|hard|trouble|difficult|hurts?|stop|not|struggl).{0,14}breath|\\bchok(e|ing)|suffocat|drown|gasping|wheez|asthma|inhaler|airway|throat|tongue|swell|swollen|puffed up|face.{0,9}puff|\\bhives|itching all|anaphyla|epi.?pen|pass(ed|ing)? out|black(ed|ing) out|collaps|conscious|unrespons|convuls|(not|isnt|stopped) (respond|mov|talk)',
  'seizure|having a fit|a stroke|turning blue|droop|slurr|crooked|cant (feel|move|see|open|stand|get up)|numb\\b|dizzy|spinning|palpitation|heart (is |attack|hurts|rac|wont)|vomit|throwing up|im dying|ambulance|emergency room|call 911|call 999|(wont|cant|isnt|not) wak',
  'chest.{0,14}(hurt|pain|ach|tight|press)|(pain|press|tight).{0,8}chest|worst (headache|pain)|stabb|in(to)? (my|his|her|their) eye|eye.{0,4} shut|bleed|(up|much|lots? of) blood|blood (is|all|every)|water broke|fever of|high fever|oozing',
  'burn(ed|t|s)? (my|his|her|from|off)|chemical burn|boiling|hot oil|blister|scald|on fire|electrocut|\\b(bit (me|my|his|her)|bitten|stung|slammed)|fell (in|off|from|down|out)|rolled off|(hit|bumped) (my|his|her) head|up (his|her) nose|fracture|fingers? off',
  'poison|bleach|acid spill|detergent|antifreeze|monoxide|swallow|(baby|toddler|kid|child|son|daughter) (just )?(ate|drank|got into)|pills|overdos|double (my|the|his|her) dose|alcohol with|took (a|the|my) (whole|entire|full)',
  '(\\d\\d|all|many|much|handful|box|bottle) .{0,9}(tablets|meds|medic|tylenol|paracetamol|ibuprofen|advil|aspirin|melatonin|xanax)',
].join('|'));

// biome-ignore format: 同上
const 像是不想活 = new RegExp([
  '自杀|轻生|自残|自尽|遗书|想死|去死[了吧，。！\\n]|不如死|死(了.{0,4}[算就才好轻解是]|是)|不想(再|继续)?活[了着下在，。！\\n]|活不下|活着|活[够腻]|活得.{0,2}累|撑不[下住]|想不开|解脱|了断|了结自|一了百了|跳楼|跳下|上吊|烧炭|绳子|站在.{0,6}[桥顶台窗]',
  '割.{0,3}[腕手自]|想划|划手[臂腕]|几刀|[不别].{0,4}醒[来过]|一睡不醒|睡过去|不想.{0,4}明天|(离开|消失).{0,4}世|世界.{0,2}消失|想消失|结束.{0,3}(生命|自己|一切)|[伤恨打].{0,3}自己|[我己](是多余|不在了)|没了?有?我.{0,4}(好|轻松)|别找我|[囤攒].{0,3}药|不值得',
  'suicid|unalive|self.?harm|(kill|hurt|harm|hang|shoot|cut|burn|hate)(t?ing|ed)? (myself|my (wrist|arm|thigh)s?)|\\bslit|cant (go on|live|do this any|take it any)|(to|wanna|rather|should|just) die\\b|(to|wanna|gonna) (jump|disappear|end everything)|(be|off|wish i was|wish i were) dead|\\bkms\\b|a rope',
  '(dont|not|no longer) (want to|wanna|deserve to) (live|be alive|be here|exist|wake up)|(never|not|dont) wake up|wasnt alive|\\bend(ing)? (my (own )?life|it\\b)|(without|miss) me\\b|(done|tired) (with|of) (life|living)|worth living|(reason|point) (to|in) liv|all to stop|goodbye (note|letter)|on (a|the) (bridge|ledge|roof)',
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
