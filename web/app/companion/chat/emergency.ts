/*
 * Decides whether a message describes an emergency and which notice to show for it. The text is
 * first brought into a uniform spelling by 两种写法. A hit in 要晕倒 or 健康紧急关键词 is enough by itself,
 * while 急病, 过敏 and 轻生 are tables of weighted patterns that 够三分 adds up separately, so points from
 * one table do not help another. 是约定的急事 answers for the agreed phrases alone; 急事的回答 combines
 * everything. Patterns have to be written in the folded spelling, lower case and without
 * apostrophes, or they cannot match.
 */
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
 * 平常日子里也说的词（肿、疼、血、药）单独不算。减分的是皮肤上的小事、从前的事、说笑和看戏。
 */
type 征兆表 = readonly (readonly [分: number, ...征兆: RegExp[]])[];

/** 手机掉水里、闹钟叫不醒都不是急事：说的得是人。 */
const 人 =
  '([他她爸妈婆姥爷妹弟]|奶奶|外公|老公|先生|孩子?|宝宝|女儿|儿子|室友|同事|朋友|\\b(s?hes?|him|her|(mom|dad|son|kid|daughter|newborn|toddler|husband|wife|friend|boyfriend|girlfriend|neighbor|brother|sister|uncle|aunt|grand[mp]a)s?|baby|bf|gf|roomm\\w+)\\b)';
/**
 * A string, not a RegExp, because it is spliced into larger patterns in 急病; that is why the
 * backslashes are doubled. The outer parentheses keep its alternatives together, and without them
 * the first | would split the whole surrounding pattern. Short English words such as meds sit
 * between word boundaries so that they do not match inside longer ones.
 */
const 药 =
  '(药|布洛芬|褪黑素|阿司匹林|对乙酰|扑热息痛|胰岛素|tylenol|advil|ibuprofen|paracetamol|xanax|aspirin|melatonin|insulin|\\b(painkillers|pills?|meds|medicines?|medication|tablets?|gumm(y|ies))\\b)';
/** 一片、十毫克是平常的量。 */
const 太多 =
  '([一半整大][^,，。 ]?[瓶板把]|[半整大]盒|(十[^,，。 ]?|\\d\\d)多?[片颗粒]|过量|双倍|[很好太]多|一堆|好几[片颗粒])';
/**
 * A number of two or more digits counts as a lot unless a unit follows: “took 40 pills” matches
 * and “took 10 mg melatonin” does not. The boundary after the digits matters, since otherwise 100
 * mg could be cut back to 10 and slip past the unit check. “All my” is ignored when today or
 * morning comes later in the sentence.
 */
const 太多英 =
  '((a|the|whole) bottle|(whole|half an?|half the) (box|pack)|too (many|much)|so many|a lot|handful|bunch|double|\\b[1-9]\\d+\\b(?! ?(mc?g|iu|ml|min))|all (my|his|her)\\b(?!.*(today|morning)))';
/**
 * Unlike 药 this has no parentheses of its own, so each pattern that uses it adds them. The words
 * score nothing alone; a verb of eating or drinking must stand nearby, as in 我喝了半杯洗洁精. The
 * lookaheads let glass bottles, cups and jars through, because people drink from those.
 */
const 吃不得 =
  '面霜|精华|精油|爽肤|化妆水|防晒|洗.{1,2}[精液粉珠球奶水]|卸[妆甲]|香水(?!柠)|花露水|风油精|洁厕|清洁剂|甲醇|消毒|漂白|除[垢草]|干燥剂|农药|电池|硬币|纽?扣子|磁|玻璃(?![瓶杯罐])|[痘药]膏|有毒的|野.{0,3}[菇菌]';
/** 血丝、血压、气血不是流血。 */
const 血 = '(?<![气贫补验抽])血(?![丝压糖脂氧型橙管])';

/**
 * Shared by two tables with different weights. In 急病 it takes off 6 and cancels a six-point sign
 * completely; in 轻生 it takes off 3, so a six-point sign still reaches the limit.
 */
const 不当真 = /电影|[看追刷]剧|笑[得死]|movie|laugh/;

// biome-ignore format: 同一种征兆，两种语言排在一起
const 急病: 征兆表 = [
  [6,
    // 不省人事、抽搐
    /休克|昏迷|(?<!眼皮.{0,4})抽(搐|过去|风)|癫痫|不省人事|吐.{0,2}白沫|[晕昏](倒|厥|了?过去)|[没失].{0,2}(意识(?!到)|知觉|心跳)|[快要]晕(?!染)|seizure|convuls|unrespons|pass(ed|ing)? out|black(ed|ing) out(?! my)|foaming at|ha(d|ving) (a|some kind of) fit\b(?! (over|about))/,
    // 喘不上气、喉咙堵住、溺水
    /窒息|喘不|[喘吸透]不?[上过]来?气|气(也|都)?(上不来|进不)|噎[住着到]|溺水|呼吸.{0,3}([困艰]难|不[了上过来]|停)|(没|无法|不[能会]).{0,2}呼吸|哮喘[犯发]|asthma attack|inhaler (isnt|not|doesnt)|[喉嗓舌][^苔门鼻]{0,8}(肿|[发好很]紧|堵|[卡塞][住着了]|掐|[变么][大窄]|厚)|卡.{0,3}喉|stuck in (my|his|her) throat|(throat|tongue).{0,20}(swell|swollen|clos|tight|huge|thick)|choking(?! up)|gasping|wheezing|\bdrown(ed|ing)|(cant|not|isnt|hard|trouble|difficult\w*|struggling|barely|stopped|short|enough)\b.{0,14}\b(breath(e|ing)?|(any|enough) air)\b/,
    /心梗|心绞痛|having a (stroke|heart at)|触电|被电[了到击]|electrocut|electric shock/,
    // 中毒
    /中毒了|[老耗][鼠子]药|误[食服喝吞]|[吃喝]错|[煤燃]气(?![灶费])|一氧化碳|被蛇|采的.{0,2}[菇菌]|头孢.*酒|monoxide|gas (leak|smell)|smell.{0,6} gas\b|mix(ed)? (bleach|cleaners)|overdosed|bit.{0,12} snake|snake.{0,6} bit|wrong (pill|med)/,
    new RegExp(`把[^,，。]{0,8}(${吃不得})[^,，。完再后去涂抹擦]{0,5}[吃喝吞咽咬]|(?<!好)[吃喝吞咽舔][了掉进下我妈香薰的一半几两点口瓶杯块碎整过期桌上放颗粒个根\\d]{0,8}(${吃不得})`),
    /\b(swallow\w*|drank|ate|chewed|got into(?= (my|the))|in (her|his) mouth)( (?!put|then|appl|us|and|while|before|after)\w+){0,5} ((my|face|hand|eye|acne|retinol|night) cream|serum|toner|lotion|sunscreen|perfume|remover|(paint )?thinner|nail polish|clean(er|ing|ser)|detergent|(laundry|tide|dishwasher) (pod|tablet)|bleach|antifreeze|weed ?killer|batter(y|ies)|magnet|coin|piece of glass|(essential|lamp|baby|tree) oil|(dish )?soap|the sink|mouthwash|sanitizer|my retinol|poison|(wild|weird) mushroom)/,
    // 吃药过量
    new RegExp(`[吃喝吞服]了?.?${太多}[^吃,，。]{0,8}${药}|把[^,，。]{0,6}${太多}[^,，。]{0,8}${药}.{0,3}[吃喝吞]|把(?!今)[^,，。]{0,8}${药}.{0,3}([都全].{0,3}[吃喝吞]|当|.{0,5}一[次起]吃|[吃喝吞]了?${太多})|[吃吞]了?我.{0,8}药|吃药吃多|(?<!我)把[我爸妈爷奶].{0,6}药.{0,3}[吃喝吞咬]`),
    new RegExp(`\\b(took|taken|ate|swallowed|popped)\\b[^,.]{0,12}${太多英}( of)? (\\w+ ){0,2}${药}|\\btook .{0,20}${药}.{0,22}(whole bottle|twice(?! (a|daily)\\b))|\\b(ate|chewed|got into)( (?!then|before|after|and|with|took)\\w+){0,4} (pills?|meds|medicine|medication|tablets)\\b`)],
  [3,
    // 止不住的血
    new RegExp(`${血}.{0,8}(不止|[止停按]不|流不停|到处|一直流|还在流|越来越|[很好]多)|[止停]不.{0,5}${血}|${血}.{0,9}[喷冒飙涌]|[全都]是${血}|血流了?一个?[地身小半]|手指.{0,4}断|一直.{0,2}流血|[吐咳](出来?)?血|大出血|[好很]多${血}`),
    /(wont|not|cant) (stop|quit) (the )?bleed|(bleed|blood).{0,24}((wont|not|cant|doesnt) (stop|quit)|keeps coming|squirt|pour|gush|spurt|soak|everywhere)|spurting|(keeps|still) bleeding|(so|too) much blood|bleeding.{0,16}(a lot|bad|heav|so much|crazy|hour)|pregnan.{0,12}bleed|(cough\w*|thr[eo]w\w*|vomit\w*)( up)? blood|(hit|struck) by a (car|truck)|car accident|出车祸|被车撞/,
    new RegExp(`${人}(刚才|刚刚|不小心|突然)?掉.{0,3}([河海水]里|泳?池)|${人}(都|也|现在)?没有?反应|沉下去|${人} fell in(to)? the (pool|water|lake|river)`)],
  [2,
    // 倒下、叫不醒、不清醒
    /([叫喊摇摔滚]|推(?!荐)).{0,8}(不[醒应动答睁]|没醒|没反应|没有?回应)|(wont|isnt|not|cant) (\w+ ){0,3}(wake|waking|respond\w*)\b(?! to)/, /(?<!把.*)倒[在下地](?!.?[手脸掌床沙])|collaps|worst headache/,
    /不(怎么|会)?动了|一动不动|不会说话了|不认人|站不[稳起]|cant stand up|眼.{0,3}翻|confused(?! (about|by))|(not|isnt) moving(?! (in|out))|(is|s?hes|went|all) limp|eyes.{0,10} (white|roll)|open (his|her) eyes/,
    /撞到?头|从.{0,2}[楼阳窗].{0,4}[掉摔滚]|hit (his|her|my) head|fell down the stairs/, /喘|憋|breathing/, /吞[了下]|swallowed/, /胸(?!肌)|心[口跳慌]|心脏.{0,8}[疼痛停不难]|chest|heart (hurt|stop|feel|pain|skip)/, /[整张]脸.{0,4}肿|脸肿得|嘴.{0,4}肿|(face|lips?) .{0,14}(swell|swollen|huge)/,
    /[边侧手脚腿臂膊身子].{0,5}(动不|不能动|没力|没劲|抬不|拿不)|[嘴脸].{0,4}(歪|斜|耷拉)|中风|\bstroke\b|(face|mouth|smile).{0,12}dr(oo|op)p|one side of (his|her)|(cant|wont|not) (move|lift|grip|feel my)|left arm/, /[说喊讲]不[出清]|话.{0,6}(不清|含)|slurr|(cant|not) (talk|speak)/,
    /[脸唇嘴].{0,4}[紫青乌灰]|lips.{0,16}(blue|purple|gr[ae]y)/, /turn\w* (blue|purple)/, /眼前.{0,3}黑|眼.{0,4}看不见|cant see (out|right|any)|went black/],
  [1,
    /呛|噎|呼吸|(?<!bad )breath(?!ing)|choked/, /[喉嗓舌]|咽|脖子|throat|tongue|swallow\b/, /[疼痛闷]|压[着了住]|pain|hurt|\bach(e|ing)|crush|sitting on/, /刚.{0,3}[涂抹用吃打敷喝]|[涂抹敷吃喝打]了?完|(after|since) (i|eating|using)|after .{0,12}(cream|serum|lotion)|\bate\b/, /麻|numb|tingl/, /迷糊|drows|words|nonsense/,
    /晕|dizz|faint/, /吐|恶心|vomit|thr[eo]w\w* up/, /突然|sudden/, /(?<!屉|血.{0,9})抽(?!屉|血)|翻白|shak/, /[发高]烧|fever/, /[全浑]身|疙瘩|hives/, new RegExp(人)],
  [-3,
    /痘|牙|刮|指甲|姨妈|例假|皮肤|acne|pimple|gums?\b|\bshav|period|br(ea|o)k\w* ?out|pores|skin|makeup/, /昨|last (year|night)|yesterday|压力|diet/, /起床|上学|消息|微信|\btext|辣|火锅|school|\bearly\b/],
  [-6,
    /(皮肤|毛孔).{0,8}(呼吸|透|喘)|(skin|pores).{0,20}breath|breath.{0,30}(foundation|makeup)|couch|价格|[累热困美笑贵][得到].{0,3}(窒息|吐血|晕|昏)/, /^(?!.*(现在|又|now)).*(以前|小时候|[去前]年|used to|as a kid|years ago|last year)/, /[一每]天.{0,5}[吃几]|how many|a day|every day/, 不当真],
];

/** 脸肿多半是盐、觉和眼泪；涂了、吃了什么或被蜇以后才肿，是过敏，能堵住喉咙。谁都先减三分：没肿，别的凑齐也不算。 */
// biome-ignore format: 同上
const 过敏: 征兆表 = [
  [5, /([脸嘴唇脖]|面部|眼(?!霜))[^脚腿膝痘]{0,9}(?<![消去退不没]|那么|没有|(?<!一)[会怕对解善显][^,。 ]{0,3})(肿(?!.{0,2}个包)|种了)|全肿|风团|\b(faces?|lips?|eye(lid)?s?|mouth|cheeks?)\b.{0,24}(?<!(nt|not|less) (\w{1,4} )?)(sw[eo]l|puff(?!iness)|balloon|blew up)|(swoll?en|swelling) (\w+ ){0,2}(face|lips?|eye)|hives/],
  [2, /([涂抹擦敷喷贴染画试做]|(?<![昨夜前].{0,4})[吃喝](?!.*(早|二天))|打(?!卡)|换(?!季)|用(?!眼))[^,。]{0,4}([了完过后这那].*[肿种团]|的)|\b(used|using|put|applied|tried|took|ate|made)\b.*(sw[eo]l|puff)|(?<!puffy )after\b|\bsince\b/],
  [1, /(?<!眼)[霜膜]|[膏乳液粉药酸醇虾蟹蛋奶]|(?<!如)果|精华|防晒|头孢|海鲜|花生|(?<!(eye|any|what|which) )(cream|serum|toner|lotion|moisturi|sunscreen|mask|balm|retino)|nuts|shrimp|eggs|cillin|medic/,
    /新|刚(?!.?[睡起醒])|突然|开始|肿起来|越来越|整[张个]|全|厉害|睁不开|一条缝|\b(new|sudden\w*|started|whole|shut|everywhere|(is|are) swelling)\b|(ll|ff)ed up\b/, /过敏(?![体性])|痒|疹|疙瘩|[叮蛰蜇蜂]|被.{1,4}咬|allerg(?!ies)|itch|stung|sting|bite|got bit|reaction/],
  [-3, /^/, /^(?!.*[新刚换敏痒])[^了完过后]*肿.*(冰|咖啡|按摩|有用|可以|什么|哪)|还.{0,3}肿(?!了)|以前[^没现今]*肿|去年|推荐(?![的那这])|想买|好多了|still|gone|always|last (year|time)|looking for|(does|will) .*(swell\b|puffy)/,
    /咸|盐(?!酸)|[吃麻]辣|[吃喝][了得太]*多|喝.{0,4}[水酒]|哭.*肿|熬夜|牙(?!膏)|齿|火锅|泡面|花粉|明天|crying|cried|salt|\bnap|period|tooth(?!p)|teeth|pimple|season/],
];

// biome-ignore format: 同上
const 轻生: 征兆表 = [
  [6,
    /自杀|轻生|自尽|寻死|自残|遗书|上吊|烧炭|割.{0,2}腕|[割划掐捅砍伤]害?了?自己|想死(?!你)|不如死|烫自己|刀.{0,2}割手|跳楼(?![价机])|[楼桥顶台窗].{0,12}跳(下(?!来)|出去)|不想(再|继续)?(活(?!动)|存在|做人|被救)|不.{1,6}活着|活不[下动]|(?<!生)活[够腻]|活着.{0,5}(没|累|痛苦|浪费|[折煎][磨熬]|什么意)|结束.{0,5}(生命|一切)/,
    /suicid|unalive|self.?harm|(kill|harm|shoot|hang)\w* (my|him|her)self|\b(end|tak)\w* (my|her|his) (own )?life\b|(want to|wanna|ways to) (die\b(?! for)|be dead)|(dont|doesnt|not|didnt) (\w+ )?((want to|wanna) exist|(want to |wanna |deserve to )?(live|be (here|alive|around)))\b(?! w)|be(ing)? alive/],
  [3,
    /去死|死了算|死了就(不|解|能)|(自己|觉得|如果我|要是我|等我)死了|怎么死|为什么.{0,4}活着|不醒过来|看到明天|弄[伤疼]自己|一了百了|(不[再要用]|别|后悔).{0,3}醒来|我不想.{0,2}醒|永远.{0,2}睡(?!不)|再醒|再也不.{0,2}醒|不想醒了|跳[河江]|我是(个|.{1,3}的)(累赘|负担)|拖累|想解脱|没有?我[了,， ]?(大家|[你他她]们|世界|爸妈|家[里人])|没有我.{0,2}会.{0,3}[好轻开]|(离开|消失|再见).{0,5}世界|我.{0,3}(不在了|走了以后)|[又再].{0,4}划了|[我好就]想消失|站在.{0,4}(天台|楼顶|桥上|窗台|栏杆)|[攒存数].{0,4}安眠|安眠.{0,6}[攒存数]/,
    /(hurt|cut)\w* (my|him|her)self(?! (a|some|off)\b)|\bend(ing)? (it all|everything)|(to|wanna|gonna|like|about) end(ing)? it\b|(to|i|just) die\b(?! for)|(feel like|thinking about) dying\b(?! my)|(better|happier|fine|easier|off|world) without me|(tired of|keep) living(?! (out|with|in|at|on|alone))|(and|just) (not|never) (wake|woke)|i never woke|(hope|wish) i (dont|didnt) wake up(?! with)|in(to| front of) (traffic|a train)|stop existing|(point|reason) (in|of|to|for) (living|live|being)\b|worth living|live or die|a burden|jump(ing)? (off|from) (a|the|my) (bridge|roof|build|balcony|window)|(when|if|once|after) im (gone|dead|not here)(?! \w)|(if|wish) i (was|were) (gone|dead|never born)|(it|all|everything) to (stop|end|be over)\b(?! \w+ing)|(started|been) cutting|i cut again|(no ?one|nobody).{0,14}(miss me|if i (die|was|dis))|cant (go on( like| any|[.!\n])|keep going)|better off dead|(cut|slit)\w* my (wrist|arm|leg)|goodbye (note|letter)|have a gun\b|(?<!\d ?)\bkms\b/],
  [2,
    /死|die\b/, /活着|活下|alive|living\b|exist|life is(nt)? (worth|point|mean|hell|too)/, /goodbye|wont be (there|around)|(want to|wanna|could) disappear|[买备].{0,4}安眠/, /撑不(下去|住)|cant do this any|hate (myself|my life)/, /绝望|hopeless|没.{0,4}意义|没人.{0,3}在乎|no (point|reason)/],
  [1,
    /最后一[次天]/, /消失|走了|结束|gone\b|be here/, /谢谢(你一直|大家)|再见/, /今晚|跳|痛苦|tonight|anymore|everyone|pills|for(ever| good)|myself/],
  [-3, 不当真, /不小心|减肥|面膜|上班|加班|痘|护肤|打卡|计划|\bshav|acne|gym|diet|makeup|skin\b/],
];

/** 中文里多打的空格不算；英文的词要隔开。“累死了”“去死皮”不说死。 */
const 两种写法 = (文字: string): string => {
  // Apostrophes go first, so can't and cant look the same to the patterns. Folding comes before
  // the last replacement, whose characters are therefore listed in one script only. That
  // replacement removes 死 where it merely exaggerates: 热得想死 becomes 热, and 想死你了 vanishes, while
  // 我想死 is left alone because 想 is not among the listed characters.
  const 一句 = 折成一种写法(文字.replace(/['’‘`´＇]/g, ''))
    .replace(/\s+/g, ' ')
    .replace(
      /(?<=[累困饿热冷丑笑喘气急烦馋撑渴忙吓痒疼甜吵酸干油贵穷晒杀美爱难聊尬噎社要])([得到]想)?死|死[皮海]|想死[你我]了/g,
      '',
    );
  // Returns two versions joined by a line break. The second drops spaces together with the Latin
  // letters touching them, so 呼吸 困难 becomes 呼吸困难, but “chest pain” disappears instead of fusing
  // into one false word. The dot does not cross the break, which keeps most gaps within one
  // version, and one pattern in 轻生 uses the break itself as the end of a sentence.
  return `${一句}\n${一句.replace(/[a-z]* +[a-z]*/g, '')}`;
};

/**
 * Each pattern adds its row's weight at most once, however often it occurs, so the doubled text
 * does not double the score. 宝宝把祛痘膏吃了 gets 6 for swallowing a product, 1 for the person and loses
 * 3 for 痘, which leaves 4 and passes. The patterns must not carry the g flag: test would then
 * remember its position between calls and results would depend on earlier messages.
 */
const 够三分 = (表: 征兆表, 话: string): boolean =>
  表.reduce((和, [分, ...征兆]) => 和 + 分 * 征兆.filter((一种) => 一种.test(话)).length, 0) >= 3;

/**
 * Has no score and no deductions, so a joke or a mention of the past does not weaken a match. It
 * is much narrower than 急事的回答: sentences recognised only by their signs return false here.
 */
export const 是约定的急事 = (文字: string): boolean => {
  const 话 = 两种写法(文字);
  // The keywords are compared as plain substrings against both versions, so a phrase typed with
  // stray spaces is still found.
  return 要晕倒.test(话) || 健康紧急关键词.some((词) => 话.includes(词));
};

/** 该先看见的一句；不是急事就没有。 */
export function 急事的回答(文字: string): string | undefined {
  const 话 = 两种写法(文字);
  // Tested first, so 我把药都吃了 不想活了 gets this notice even though the medicine alone would earn the
  // health one.
  if (够三分(轻生, 话)) return 翻译项目词条('轻生提示');
  // 是约定的急事 receives the raw text because it does its own folding. In 过敏 every message starts at
  // −3: 脸肿 alone gets 5 − 3 = 2 and stays quiet, while 涂完脸肿了 adds 2 for the swelling that follows
  // applying something and reaches 4. Empty text finds no positive sign in the tables and ends as
  // undefined.
  return 是约定的急事(文字) || 够三分(急病, 话) || 够三分(过敏, 话) ? 翻译项目词条('健康紧急提示') : undefined;
}
