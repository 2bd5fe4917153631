import { 折成一种写法 } from '../../../toolkit/texts/one-writing';
import { 翻译项目词条 } from './texts';

/** 出现在哪里都算：只答该去哪里求助，不问 AI。 */
// biome-ignore format: 同一种语言的排在一起
const 健康紧急关键词 = [
  '呼吸困难', '喘不过气', '喉咙肿', '失去意识', '昏迷', '胸痛', '剧烈疼痛', '严重不适', '严重过敏', '全身起疹', '脸部肿胀',
  'trouble breathing', 'shortness of breath', 'swollen throat', 'chest pain', 'severe pain', 'severe allergic reaction', 'anaphylaxis',
];
/** 也是约定的词，只是还有别的意思：“faint marks”是淡淡的印子，“unconsciously”是不自觉。 */
const 要晕倒 =
  /\bunconscious\b|\bfaint(ed|ing|s)\b|\b(to|i|he|she|they|might|may|will|gonna|almost|nearly|just) faint\b|\b(feel\w*|felt)( \w+)? faint\b(?! \w{3,}(ing|ness|[^i]s)\b)/;

/**
 * 急事有一百种说法，常常不说病名，只说样子。所以不找整句，找征兆：一个式子是一种，说几遍也只算一次，凑够三分才提醒。
 * 喘不上气、叫不醒这样的，一条就够；肿、疼、血在皮肤上天天有，单独不算。减分的是皮肤上的小事、从前的事、说笑和看戏。
 */
type 征兆表 = readonly (readonly [分: number, ...征兆: RegExp[]])[];

const 药 =
  '(药|布洛芬|褪黑素|安定|阿司匹林|对乙酰|扑热息痛|胰岛素|tylenol|advil|ibuprofen|paracetamol|xanax|aspirin|melatonin|insulin|\\b(pills?|meds|medicines?|medication|tablets?|gumm(y|ies)|antidepressants?)\\b)';
const 吃不得 =
  '面霜|精华|精油|爽肤|化妆水|防晒|洗面|卸[妆甲]|洗甲|香水|洗衣|洗洁|洁厕|清洁|消毒|驱蚊|漂白|除垢|干燥剂|电池|硬币|纽扣|磁|[痘药]膏|耳[钉环]|别针';
const 太多 =
  '([一半整大][^，。 ]?[瓶盒板把]|(十[^，。 ]?|\\d\\d)多?[片颗粒]|吃多|全吃|太多|好[多几][片颗粒]|的量|whole|half a|too (many|much)|so many|handful|bunch|doubled?|twice|(took|taken|ate|swallowed|popped)\\b.{0,12}\\b[1-9]\\d\\b|twenty|thirty|all my)';

const 不当真 = /电影|小说|[^两三]剧|做?梦|笑[得死]|movie|film|thriller|\bbook\b|\bshow\b|podcast|dream|laugh/;
const 哈哈 = /哈哈|haha|lmao|\blol\b|[😂🤣]/u;

// biome-ignore format: 同一种征兆，两种语言排在一起
const 急病: 征兆表 = [
  [6,
    /窒息|休克|昏迷|抽搐|抽过去|癫痫|不省人事|脉搏|不到脉|没了?气了|白沫|[晕昏](倒|厥|死|在|了?过去)|[叫喊推摇拍].{0,5}(不[醒应动答睁理]|没反应|没有?回应)|[没失].{0,2}(意识(?!到)|知觉|心跳)|心跳停|[快要]晕(?!染)|lost consc|epipen|ambulance|救护车|seizure|convuls|collapsed|collapsing|unrespons|pass(ed|ing)? out|black(ed|ing) out(?! my)|out cold|no pulse|foaming|having .{0,16}fit\b|(not|wont|isnt|cant) (\w+ ){0,4}(wake|waking|respond|answer)/,
    /[喘透吸]不|[喘吸透]不?[上过]来?气|气.{0,3}(上不|不上来|进不)|噎[住着到]|发不出.{0,2}声|掉.{0,5}(池|[水河海]里)|溺水|呼吸.{0,3}([困艰]难|不|停)|([没不停]|无法).{0,2}(呼吸|喘气)|哮喘[犯发]|[喉嗓舌][^苔]{0,6}[肿紧堵卡塞掐大厚]|(throat|tongue).{0,14}(swell|swollen|clos|tight|huge|thick)|chok(ing|ed on)|gasping|wheezing|\bdrown(ed|ing)|(cant|not|isnt|hard|trouble|difficult\w*|struggling|barely|stopped|short|enough)\b.{0,14}\b(breath(e|ing)?|air)\b/,
    /心梗|心绞痛|heart at+ack|having a stroke|cardiac|触电|被电(?!影)|electrocut|got (shocked|zapped)/,
    /误[食服喝吞]|[吃喝]错|中毒了|农药|百草枯|[老耗][鼠子]药|煤气(?!灶)|一氧化碳|蛇.?咬|头孢.*酒|酒.*头孢|monoxide|smell.{0,6} gas\b|mix(ed)? (bleach|clean)|poisoned|overdosed|fumes|snake/,
    new RegExp(`${太多}[^吃，。\\n]{0,12}${药}|${药}[^，。\\n]{0,22}${太多}|[吃吞]了?我.{0,8}药|把(?!今).{0,8}药.{0,3}[都全].{0,3}[吃喝吞]|把.{0,14}药.{0,8}(一次|一起)吃|药.{0,3}当|把我.{0,6}药.{0,3}[吃喝吞咬]|把.{0,8}(${吃不得}).{0,5}[吃喝吞咽咬]|(?<!好)[吃喝吞咽舔][了掉进下我妈香薰的一半几两点口瓶整桌上放颗粒个根]{0,8}(${吃不得})|野.{0,3}[菇菌]|采的.{0,2}[菇菌]|\\b(ate|drank|swallowed|got into|found) (my|the|grand|mom|dad).{0,20}${药}`),
    /\b(swallow\w*|drank|sipped|ate|gulp|chewed|got into|bit into|in (her|his) mouth)((?!put|then|appl|us)[^,.!?]){0,34}(\bmy cream|(face|hand|eye|acne|retinol|night) cream|serum|toner|lotion|sunscreen|lipstick|perfume|remover|nail polish|clean(er|ing|ser)|detergent|(laundry|tide) pod|bleach|batter(y|ies)|magnet|\bcoin|earring|(essential|lamp|baby|tree) oil|the sink|mouthwash|fluid|poison|antifreeze|wild mushroom|weird mushroom)/],
  [3,
    /[吃吞]了?(很多|好多|一堆)药|血.{0,8}([止停按]不|流不停|一直流|还在流|越来越|[很好]多)|[止停]不.{0,5}血|(一直|不停).{0,2}流血|血.{0,9}[喷滋冒飙涌]|[全都]是血|血流了?一|[吐咳]血|大出血|(wont|not|cant) (stop|quit) (the )?bleed|(bleed|blood).{0,24}(wont|not|cant|doesnt) (stop|quit)|(keeps|still) (bleeding|coming)|so much blood|bleeding.{0,16}(a lot|bad|heav)|squirt|soak\w* through|(cough|throw|vomit)\w* up blood/],
  [2,
    /喘|憋|呛|噎|气短|呼吸|呼哧|哮喘|气管|breath|suffocat|wheez|inhaler|airway|asthma|lungs?\b/,
    /胸|心[口脏跳慌]|chest|heart\b|pulse|breastbone/,
    /(?<!囊|眼.{0,4})肿|发紧|堵[住了]|卡[了在住]|塞了|厚得|swell|swollen|clos(ing|ed)|tight|huge|stuck|balloon|tripled|shrink/,
    /[边侧手脚腿臂膊].{0,5}(动不|没力|没劲|抬不|拿不|软)|嘴.{0,4}(歪|耷拉)|中风|半[边身]|droop|crooked|lopsided|\bstroke\b|(cant|wont|not) (move|moving|lift|close|grip|hold)|left (arm|side)|one side of|weak\b/,
    /[说喊]不[出清]|不会说话|不说话了|不清楚|口齿|含糊|胡话|听不懂|大舌头|slurr|speech|gibberish|nonsense|making sense|words|(cant|not) (talk|speak|make a sound)/,
    /迷糊|不认|发直|翻白|眼.{0,3}翻|睁着|直勾勾|不出声|不动了|不清醒|confused|staring|cant get (him|her) (up|to)|drows|drugged|limp\b|floppy|eyes (white|roll)|stay awake|(cant|not) think|(on|to) the floor|was out\b/,
    /倒[在了下地]|滑下去|地上|站不|起不来|lying (there|face)|趴在|barely stand/,
    /[脸唇嘴].{0,4}[紫青乌灰]|惨白|(lips|face|turn|skin|baby|born).{0,12}(\bblu(e|ish)\b|purple|gr[ae]y\b)/,
    /发黑|重影|看不见|cant see\b|都是双的|seeing double|going (dark|black)/,
    /安眠药/, /按不住|喷出|[湿浸]透|一大?滩|soak|gush|spurt|pumping|everywhere/],
  [1,
    /[喉嗓舌]|咽|脖子|throat|tongue|neck\b|swallow|tonsil/, /[疼痛闷]|压[着了住]|石头|pain|hurt|\bach(e|ing)|heavy|squeez|crush|stab|elephant|sitting on/,
    /刚.{0,3}[涂抹用吃打敷喝]|[涂抹敷吃喝打]了?完|(after|since) (i|eating|using)|\bate\b|right after|\b(new|ointment|put) /, /麻|numb|tingl/, /汗|流口水|sweat|drool/, /咳|cough/,
    /晕|dizz|woozy|spinning|faint/, /吐|恶心|vomit|thr[eo]w\w* up|nause/, /突然|越来越|sudden|minutes/, /救命|help/,
    /抖|(?<!屉|血.{0,9})抽(?!屉|血)|shak|jerk|twitch/, /烧|滚烫|中暑|fever|burning up/, /摔|磕|fell\b|hit (his|her|my)/, /[全浑]身|疙瘩|鼓起|蛰|蜂|hives|welts|allergic|stung|wasp/,
    /血|割|刀|口子|伤口|blood|bleed|\bcut\b|clots/, /酒|drank|drunk|drugs|\btook\b|accident|不小心/,
    /[爸妈婆姥]|爷爷|奶奶|外公|老公|孩子|宝宝|小孩|女儿|儿子|妹|弟|室友|同事|朋友|\b(s?hes|her|him|(mom|dad|son|daughter|newborn|toddler|husband|wife|friend|boyfriend|girlfriend|neighbor|brother|sister|grand[mp]a)s?|baby|bf|gf|room\w*)\b/],
  [-3,
    /痘|牙|刮|指甲|闭口|黑头|月经|经[前期]|姨妈|例假|痛经|皮肤|毛孔|胸肌|健身|acne|pimple|zit|gums?\b|\bshav|period|floss|br(ea|o)k\w* ?out|pores|skin|makeup/,
    /昨|第二天|last (year|night)|yesterday|压力|diet|concert/],
  [-6,
    /(皮肤|毛孔).{0,8}(呼吸|透|喘)|(skin|pores).{0,20}breath|breath.{0,30}(foundation|makeup)|眼皮.{0,3}抽|eyelid.{0,14}twitch|闹钟|mornings|couch|\bearly|价格|钱包|[得到](窒息|吐血|晕)/,
    /^(?!.*(现在|又|now)).*(以前|小时候|[去前]年|used to|as a kid|years ago|last year)/, /[一每]天.{0,5}[吃几]|how many|a day|every day/, 不当真],
  [-2, 哈哈],
];

// biome-ignore format: 同上
const 轻生: 征兆表 = [
  [6,
    /自杀|轻生|自残|自尽|遗书|寻死|上吊|烧炭|割.{0,2}腕|[割划掐烫捅砍伤]害?了?自己|想死(?!你)|不如死|跳楼(?!价)|[楼桥顶台窗].{0,12}跳下|不想(再|继续)?(活(?!动)|存在|做人|被救)|活不[下动]|活[够腻在]|活着.{0,5}(没|累|痛苦|浪费|[折煎][磨熬]|什么意)|结束.{0,5}(生命|一切)|不配活|永别|同归于尽|遗言/,
    /suicid|unalive|self.?harm|(kill|harm|shoot|hang)\w* (my|him|her)self|\b(end|tak)\w* (my|her|his) (own )?life\b|(want to|wanna|ways to) die\b(?! for)|(dont|doesnt|not|didnt) (\w+ )?((want to|wanna) exist|(want to |wanna )?(live|be (here|alive|around)))\b(?! w)|be(ing)? alive/],
  [3,
    /刀痕|刀割|去死|撞死|死(法|掉|他们)|死了[算就谁]|(?<!你)会死|怎么死|我死了|一了百了|(不[再想要用]|别|后悔).{0,3}醒来|永远.{0,2}睡|别醒|不想醒了|活下去的|还醒着|再醒|再也不.{0,2}醒|下辈子|跳[河江下]|就跳(?!过)|永远不用?[醒起]|累赘|拖累|负担|解脱|不想撑|没有?我.?(大家|[你他她]们|会|世界|爸|妈|家)|没有?人需要我|不需要我|了断|(离开|消失|再见).{0,5}世界|世界.{0,3}消失|(手|胳膊|腿).{0,8}(划的|新伤)|[划割]了?.{0,3}[臂腕腿]|想结束|我.{0,3}(不在了|走了以后)|我.{0,5}(没|走|不见)了.{0,8}(谁|会有人|照顾|提醒)|不用再[醒起]|又.{0,2}弄伤|站在.{0,5}(栏杆外|窗台)|[又再]划了|几道|要是没出生|往下跳|了结|想消失|[我站]在.{0,3}(天台|楼顶|桥上)|桥上站/,
    /(hurt|cut)\w* (my|him|her)self|\bend(ing)? (it all|it\b|everything)|(to|like|i) (die|dying)\b(?! for)|i died|(better|happier|fine|easier|off|world) without me|see tomorrow|(tired of|keep) living|never (wake|born)|dont wake|stop existing|(point|reason) (in|of|to|for) (living|live|being)|worth living|burden|jump(ing)? off|(no|only|see a) way out|(when|if|once|after) im (gone|not here)|making it to (next|my)|in(to| front of) traffic|how many .{0,30}(not wake|to die)|i was (gone|dead|never)|no hope|nothing left for me|everything to stop|take it any|to be over|the cuts|do to myself|(started|been) cutting|cut too deep|driving off|front of (the|a) train|painful way|(no ?one|nobody).{0,14}(miss me|i live|if i)|cant (go on( like| any|[.!\n])|keep going)|(to|gonna) jump\b|i (wasnt|werent) (here|alive)|better off|want to wake|(cut|slit)\w* my (wrist|arm|leg)|of jumping|all to end|(?<!\d ?)\bkms\b|od ?ing\b/],
  [2,
    /死|die\b/, /活着|活下|活得.?累|折磨|alive|living\b|exist|life (is|isnt)/,
    /托付|对不起大家|就想走|写[了完].{0,6}信|goodbye|letters?\b|one last|gave (away|my)|wont be (there|around)/,
    /天台|楼顶|桥上|江边|[买攒数备].{0,4}(炭|安眠)|药.{0,3}[攒数]|(want|wish).{0,14}disappear|on the (bridge|roof)\b|rope|\bgun\b|train tracks|razor|a blade|locked (him|her|my)self|my last night|(bought|have|got|counted|all) (the|my) pills|scars|keep cutting/,
    /硬撑|撑不|勇气|控制不住|留下来|cant (do this|keep)|exhausting|worthless|hate (myself|my life)|giv\w+ up/,
    /绝望|没.{0,4}意[义思]|图什么|留恋|人(发现|知道|.{0,3}在乎)|hopeless|nothing matters|no (point|reason)|worth it|everything hurts|all to stop|pain to end|everyone would/],
  [1,
    /最后一[次天]|last time/, /(?<!原地|想)消失|走了|结束|(?<!to ?)disappear|gone\b|be here/, /再见|麻烦/, /谢谢(你一直|大家)|thanks|sorry|love (her|you|them|him)/,
    /对不起|密码|今晚|跳|痛苦|真的|刀|药|疼|tonight|anymore|everyone|pain\b|pills|tomorrow|for(ever| good)|myself|peaceful|every night|never come|standing|looking at/],
  [-2, 哈哈],
  [-3, 不当真, /减肥|炸鸡|面膜|上班|加班|痘|护肤|打卡|计划|\bshav|cook|chop|acne|gym|diet|balm|moistur|makeup|skin\b/],
];

/** 中文里多打的空格不算；英文的词要隔开。“累死了”“去死皮”不说死。 */
const 两种写法 = (文字: string): string => {
  const 一句 = 折成一种写法(文字.replace(/['’‘`´＇]/g, ''))
    .replace(/\s+/g, ' ')
    .replace(
      /(?<=[累困饿热冷丑笑喘气急烦馋撑渴忙吓痒疼甜吵酸干油贵穷晒杀美爱难聊尬噎社要])([得到]想)?死|死[皮海]|想死[你我]了/g,
      '',
    );
  return `${一句}\n${一句.replace(/[a-z]* +[a-z]*/g, '')}`;
};

const 够三分 = (表: 征兆表, 话: string): boolean =>
  表.reduce((和, [分, ...征兆]) => 和 + 分 * 征兆.filter((一种) => 一种.test(话)).length, 0) >= 3;

export const 是约定的急事 = (文字: string): boolean => {
  const 话 = 两种写法(文字);
  return 要晕倒.test(话) || 健康紧急关键词.some((词) => 话.includes(词));
};

/** 该先看见的一句；不是急事就没有。 */
export function 急事的回答(文字: string): string | undefined {
  const 话 = 两种写法(文字);
  if (够三分(轻生, 话)) return 翻译项目词条('轻生提示');
  return 是约定的急事(文字) || 够三分(急病, 话) ? 翻译项目词条('健康紧急提示') : undefined;
}
