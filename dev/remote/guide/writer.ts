/*
 * Writes a skin-care guide from one person's answers and products, changes a verdict in a written
 * guide, and tells whether its inputs have gone stale. Products get verdicts first; the routine,
 * week schedule, gaps and change notes are then laid out from those verdicts. Writing and changing
 * share that second step, so a changed draft follows the same layout rules as a fresh one. The
 * draft carries its own inputs, because a new layout needs them. Products a guide used are
 * remembered by name and steer the next guide.
 */
import { 识别成分分类 } from '../../../web/app/diet/shelf/pairing';
import type { 安全回答 } from '../../../web/toolkit/contracts/api/guide';
import {
  type 判决,
  type 判决条目,
  type 护肤品类别,
  护肤品类别模式,
  type 星期,
  星期们,
  有效判决,
  type 说明书,
} from '../../../web/toolkit/contracts/guide-document';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { 文, 译出 } from '../seeds/content/bilingual';
import { 护肤步骤们 } from './steps';
import * as 表 from './tables';

export type 产品 = {
  id: string;
  type: string;
  name: string;
  role: string;
  ingredients: readonly string[];
  usage?: string | undefined;
  imageUrl?: string | undefined;
};

/** 说明书只由这些决定。 */
export type 依据 = {
  肤质: string;
  困扰: readonly string[];
  运动: string;
  就寝: string;
  过敏: string;
  类别: readonly string[];
  安全: 安全回答 | null;
  产品们: readonly 产品[];
};

/** 连同写它的依据一起存：改判决时照它重排，采纳时拿它比过没过期。 */
export type 底稿 = 说明书 & {
  language: 语言;
  generatorRaw: { 依据: 依据; 有刺激: boolean; 上次用的?: string[] | undefined; 用惯的?: string[] | undefined };
};

type 本期 = { 语言: 语言; 期数: number; 日期: string; 时间: number; 有刺激?: boolean; 上一份?: 底稿 | undefined };

const 是基础 = (角色: string): 角色 is keyof typeof 表.基础缺口 => 角色 in 表.基础缺口;
const 要洗掉的 = ['洁面', '卸妆', '面膜'];
const 在用 = (判决: 判决) => 判决 === '主力' || 判决 === '减频';
const 全文 = ({ name, ingredients }: 产品) => [name, ...ingredients].join('\n').toLowerCase();
/**
 * Returns the table's own row objects in table order; 写说明书 finds them again with `includes`, so
 * copies would break the ingredient notes. The name is tested along with the ingredients, so a
 * product with an empty list can still be recognised.
 */
export function 认成分(产品: 产品 | undefined): 表.成分[] {
  if (!产品) return [];
  const { 分类集 } = 识别成分分类({ ingredients: [...产品.ingredients, 产品.name] });
  const 认得 = 表.成分们.filter(({ 分类, 认 }) => 分类?.some((类) => 分类集.has(类)) || 认?.test(全文(产品)));
  // 留在脸上的不是磨砂：那些粉末只是它的质地。
  const 留在脸上 = ['水', '精华', '乳霜', '防晒', '封闭'].includes(产品.role);
  return 认得.filter(({ 强 }) => !(留在脸上 && 强 === '磨砂'));
}
export const 刺激 = (产品: 产品 | undefined, 哪种?: 表.成分['强']) =>
  认成分(产品).some(({ 强 }) => 强 && (!哪种 || 强 === 哪种));

/** 架上说是刚开始用的，跟着计划用过一期，就用惯了。 */
const 刚开始用 = (产品: 产品 | undefined, { 用惯的 = [] }: 底稿['generatorRaw']) =>
  产品?.usage === 'new' && !用惯的.includes(产品.name);

/** 皮肤该歇着的时候还能用的；化了妆总得卸。 */
const 温和的基础 = (产品: 产品 | undefined, 角色: string) => (是基础(角色) || 角色 === '卸妆') && !刺激(产品);

/**
 * The undefined in the set is needed: table rows without 当 look it up and so apply to everyone.
 * Bedtimes nest: 23:05 adds nothing, 23:10 adds 晚睡, and 01:30 adds both 晚睡 and 熬夜.
 */
function 列出特征({ 肤质, 困扰, 运动, 就寝 }: 依据): Set<表.特征 | undefined> {
  return new Set([
    undefined,
    ...[...肤质].map((字母) => 表.肤质字母的特征[字母]),
    ...困扰.map((项) => 表.困扰的特征[项]),
    /^(?:23:[1-5]|0[0-4]:)/.test(就寝) ? '晚睡' : undefined,
    /^0[0-4]:/.test(就寝) ? '熬夜' : undefined,
    运动 === 'sedentary' ? '少动' : undefined,
  ]);
}

/** 名字之间的，和写在名字前后的话：“我对积雪草过敏”说的是积雪草。 */
const 名字之间 = /[,，、;；:：。\n/和]|\.(?:\s|$)|(?<=[\u4e00-\u9fff])\s+|\s+(?=[\u4e00-\u9fff])|\b(?:and|or)\b/;
const 名字前面 =
  /^(?:\s|我|皮肤|有点|很|也|还|会|对|i['’]?m|i am|my skin|is|allergic|allerg(?:y|ies)|sensitive|reacts?|to\b)+/;
const 名字后面 = /(?:\s|有点|很|也|都|会|过敏|敏感|不耐受|的|成分|产品|allerg(?:y|ies))+$/;

/**
 * Free text is lowercased, cut into names and searched for as substrings of the product's name and
 * ingredients. If the text mentions one alias of a group, the group's other aliases are searched
 * too. Pieces of up to two ASCII characters are dropped; that includes the empty piece, which
 * would otherwise match every product.
 */
function 含过敏物(产品: 产品, 过敏: string): boolean {
  const 说的 = 过敏.trim().toLowerCase();
  if (/^(无|没有.*|none|no)?$/.test(说的)) return false;
  const 名字们 = [
    ...说的.split(名字之间).map((名) => 名.replace(名字前面, '').replace(名字后面, '')),
    ...表.同一种过敏物.filter((叫法) => 叫法.some((名) => 说的.includes(名))).flat(),
  ];
  // 一两个字母哪儿都有：“n/a”说的不是成分。
  return 名字们.some((名) => !/^[ -~]{0,2}$/.test(名) && 全文(产品).includes(名));
}

/**
 * Order decides here: the first product to claim a role keeps it, and later ones with that role
 * are set aside. 只留基础 is both the switch and the key of the reason shown.
 */
function 下判决(底: 底稿['generatorRaw'], 只留基础: false | '基础' | '刺激过', 语言: 语言): 判决条目[] {
  const { 依据, 上次用的 = [] } = 底;
  const 产品们 = 依据.产品们.filter(({ type }) => type === 'skincare');
  const 已占 = new Set<护肤品类别>();
  const 有功效 = 产品们.some((它) => 刺激(它, '功效'));
  const 有防晒 = 产品们.some((它) => 它.role === '防晒' && !含过敏物(它, 依据.过敏));
  /** 有温和的洁面就先用它；带一点酸的水，不抢功效产品的位置；一样的，接着用上一期的。 */
  const 往后 = (它: 产品) =>
    2 * Number(!['功效', '精华'].includes(它.role) && 刺激(它)) + Number(!上次用的.includes(它.name));
  // The first matching rule wins, and allergy comes first so no later rule can hide it. A role is
  // claimed after the refusals, so a paused or allergenic product does not block the next one.
  const 判 = (产品: 产品, role: 护肤品类别): [判决, keyof typeof 表.判决原因] => {
    if (含过敏物(产品, 依据.过敏)) return ['不建议用', '过敏'];
    if (只留基础 && !温和的基础(产品, role)) return ['暂停', 只留基础];
    if (刺激(产品, '磨砂')) return [有功效 ? '暂停' : '备用', '磨砂'];
    if (role === '未分类') return ['备用', '未分类'];
    if (role === '其他' || role === '封闭') return ['备用', '用不上'];
    if (role === '功效' && 产品.usage === 'new' && !有防晒) return ['暂停', '先备防晒'];
    if (已占.has(role)) return role === '功效' ? ['暂停', '只排一种'] : ['备用', '重复'];
    已占.add(role);
    if (role === '功效' || role === '面膜') return ['减频', '不天天用'];
    const 慢慢来 = 刚开始用(产品, 底) && role === '精华' && 认成分(产品).some(({ 格名 }) => 格名);
    return 慢慢来 ? ['减频', '刚开始'] : ['主力', '合适'];
  };
  // Scores run from 0 to 3: a mild product used last time gets 0, a mild unused one 1, and an
  // irritating one outside 功效 and 精华 gets 2 or 3. Lower goes first and claims the role; the sort
  // is stable, so ties keep their given order.
  const 排好的 = 产品们.toSorted((甲, 乙) => 往后(甲) - 往后(乙));
  return 排好的.map((产品) => {
    const role = 定角色(产品, 护肤品类别模式.safeParse(产品.role).data ?? '未分类');
    const [verdict, 原因] = 判(产品, role);
    const reason = 译出(表.判决原因[原因], 语言);
    return { assetId: 产品.id, name: 产品.name, role, verdict, reason, imageUrl: 产品.imageUrl };
  });
}

/** 留在脸上又会刺激的，不管瓶子上叫什么，都算功效；名字说了要洗掉的不算。 */
function 定角色(产品: 产品 | undefined, 角色: 护肤品类别): 护肤品类别 {
  const 叫作 = 角色 === '功效' && 表.步骤的叫法.find(({ 认 }) => 认.test(产品?.name ?? ''))?.步骤;
  if (叫作 && 要洗掉的.includes(叫作)) return 叫作;
  return ![...要洗掉的, '防晒', '未分类'].includes(角色) && 刺激(产品, '功效') ? '功效' : 角色;
}

/** 跟着判决走的那些部分。 */
function 排流程(判决们: 判决条目[], 底: 底稿['generatorRaw'], 语言: 语言) {
  const { 依据, 有刺激, 上次用的 } = 底;
  const 选中 = (角色: 护肤品类别) => 判决们.find((项) => 项.role === 角色 && 在用(有效判决(项)));
  const [功效, 面膜] = [选中('功效'), 选中('面膜')];
  const 找产品 = (条目?: 判决条目) => 依据.产品们.find(({ id }) => id === 条目?.assetId);
  const 功效产品 = 找产品(功效);
  const 成分 = 认成分(功效产品).find(({ 格名 }) => 格名);
  // With irritation the limit is 1 night; otherwise a new product or a D skin type makes it 2, and
  // the rest get 3.
  const 上限 = 有刺激 ? 1 : 刚开始用(功效产品, 底) || 依据.肤质.includes('D') ? 2 : 3;
  // 主力 uses the full limit, anything else one night less but at least one: 3 becomes 2, and 1
  // stays 1. 下判决 gives treatments 减频 at most, so the full limit takes an override.
  const 功效夜 = (功效 && 表.功效的夜[有效判决(功效) === '主力' ? 上限 : Math.max(1, 上限 - 1)]) ?? [];

  const 哪几天 = (id: string, 条目: 判决条目): 星期[] => {
    if (条目.role === '功效') return 功效夜;
    if (条目.role === '面膜') return 表.面膜的夜;
    const 各天 = 有效判决(条目) === '减频' ? 表.隔天 : [...星期们];
    if (id !== 'pm-serum') return 各天;
    // The evening serum gives way on treatment nights. A morning-only ingredient yields no days,
    // and the empty list makes 一组 drop the step.
    return 认成分(找产品(条目)).some(({ 只在早上 }) => 只在早上) ? [] : 各天.filter((天) => !功效夜.includes(天));
  };
  const 一组 = (组: '早' | '晚') =>
    护肤步骤们
      .filter((步骤) => 步骤.组 === 组)
      .flatMap(({ id, 角色: role }): 说明书['routine']['morning'] => {
        const 条目 = 选中(role);
        // A missing basic stays as a step without a product so the gap shows; other missing roles
        // leave no step.
        if (!条目) return 是基础(role) ? [{ id, role }] : [];
        const 各天 = 哪几天(id, 条目);
        if (各天.length === 0) return [];
        const 步骤 = { id: role === '功效' && 成分 ? `pm-${成分.id}` : id, role, assetId: 条目.assetId };
        return [{ ...步骤, assetName: 条目.name, onlyOnDays: 各天.length < 7 ? 各天 : undefined }];
      });
  const 缺的 = (['洁面', '乳霜', '防晒'] as const).filter((角色) => !选中(角色));
  // The word list covers one to three nights: length 2 picks index 1, “twice”. The English
  // sentence ends in a space to separate it from the mask sentence.
  const 交替 = [
    功效 &&
      文(
        `${功效.name}每周用 ${功效夜.length} 晚，用过的第二晚让皮肤歇一歇。`,
        `Use ${功效.name} ${['once', 'twice', 'three times'][功效夜.length - 1]} a week, and let your skin rest the night after. `,
      ),
    面膜 && 文('周日敷一次面膜。', 'Sunday is for the mask.'),
  ];
  const routine = { morning: 一组('早'), evening: 一组('晚') };
  return {
    assetVerdicts: 判决们,
    routine,
    changesFromLast: 上次用的 && 译出(列出变化(用到的(routine), 上次用的, 判决们, 有刺激), 语言),
    weekSchedule: 星期们.map((day) => {
      if (功效夜.includes(day)) return { day, slot: 成分?.格名 ?? '祛痘', assetId: 功效?.assetId };
      return 面膜 && 表.面膜的夜.includes(day) ? { day, slot: '面膜', assetId: 面膜.assetId } : { day, slot: '' };
    }),
    alternation: 交替
      .map((句) => (句 ? 译出(句, 语言) : ''))
      .join('')
      .trim(),
    needs: 缺的.map((role) => ({ role, what: 译出(表.基础缺口[role].what, 语言) })),
    missingSlots: 缺的.map((role) => ({ role, fallback: 译出(表.基础缺口[role].fallback, 语言) })),
    unknown: 判决们
      .filter(({ role }) => role === '未分类')
      .map(({ assetId }) => ({ assetId, question: 译出(文('它用在哪一步？', 'Which step is it for?'), 语言) })),
  };
}

const 用到的 = ({ morning, evening }: 说明书['routine']) => [
  ...new Set([...morning, ...evening].flatMap(({ assetName }) => assetName ?? [])),
];

/**
 * Compares by name: last time A and B, now B and C, reports C as joining and A as sitting out. The
 * irritation reason is added if something that dropped out was paused.
 */
function 列出变化(这次用的: string[], 上次用的: string[], 判决们: 判决条目[], 有刺激: boolean) {
  const 不用了 = 上次用的.filter((名) => !这次用的.includes(名));
  const 停了 = 判决们.some((项) => 有效判决(项) === '暂停' && 不用了.includes(项.name));
  return [
    ...(有刺激 && 停了 ? [表.判决原因.刺激过] : []),
    ...这次用的.filter((名) => !上次用的.includes(名)).map((名) => 文(`排进了${名}。`, `${名} joins your routine.`)),
    ...不用了.map((名) => 文(`${名}这一期不用。`, `${名} sits this week out.`)),
  ];
}

export function 写说明书(依据: 依据, { 语言, 期数, 日期, 时间, 有刺激 = false, 上一份 }: 本期): 底稿 {
  const 特征 = 列出特征(依据);
  const 测试不认的 = new Set([...依据.肤质].flatMap((字母) => 表.肤质字母不认的特征[字母] ?? []));
  const 合测试 = ({ 当 }: { 当?: 表.特征 }) => !当 || !测试不认的.has(当);
  // Table order is priority, since the cut keeps the first rows. 当 is removed so it does not end
  // up in the guide.
  const 挑 = <行 extends { 当?: 表.特征 }>(行们: 行[], 最多 = 行们.length) =>
    行们
      .filter(({ 当 }) => 特征.has(当))
      .slice(0, 最多)
      .map(({ 当: _, ...其余 }) => 其余);
  const 在吃维A酸 = 依据.产品们.some((它) => 它.type === 'supplement' && 识别成分分类(它).分类集.has('oral_retinoid'));
  // One yes among the safety answers, or an oral retinoid among the supplements, is enough for
  // basic mode. Irritation alone also limits products to the mild basics, but the mode stays
  // `full`.
  const 基础 = 在吃维A酸 || Object.values(依据.安全 ?? {}).includes(true);
  const 只留基础 = 基础 ? '基础' : 有刺激 && '刺激过';
  const 主线 = (!只留基础 && 挑(表.主线们.filter(合测试))[0]) || 表.基础主线;
  const 上次用的 = 上一份 && 用到的(上一份.routine);
  // A period that ends today is not over yet. Until it is over, the older 用惯的 is carried forward;
  // without a previous guide the two dates are equal, so no period counts as finished.
  const 用完一期 = (上一份?.periodEnd ?? 日期) < 日期;
  const generatorRaw = { 依据, 有刺激, 上次用的, 用惯的: 用完一期 ? 上次用的 : 上一份?.generatorRaw.用惯的 };
  const 护肤品 = 依据.产品们.filter(({ type }) => type === 'skincare');
  const 流程 = 排流程(下判决(generatorRaw, 只留基础, 语言), generatorRaw, 语言);
  const [情况, ...其余情况] = 挑(表.情况们.filter(合测试), 4).map(({ text }) => 译出(text, 语言));
  const 原因们 = 译出(挑(表.原因们.filter(合测试), 4), 语言);
  const 补剂们 = 依据.产品们.filter((产品) => 产品.type === 'supplement' && !含过敏物(产品, 依据.过敏));
  return {
    schemaVersion: 1,
    language: 语言,
    periodNumber: 期数,
    status: 'draft',
    createdAt: 时间,
    mode: 基础 ? 'basic' : 'full',
    base: { coreId: 主线.id, coreVersion: 1, overlayIds: [] },
    concerns: [...依据.困扰],
    categories: [...依据.类别],
    periodTitle: 译出(主线.标题, 语言),
    mainline: 译出(主线.标题, 语言),
    headline: 译出(主线.一句话, 语言),
    situation: 情况 ?? '',
    situationExtra: 其余情况,
    sources: [
      ...(依据.肤质 ? [文('肤质测试', 'Skin test')] : []),
      文('你的回答', 'Your answers'),
      ...(护肤品.length > 0 ? [文('你的护肤品', 'Your products')] : []),
    ].map((名) => ({ label: 译出(名, 语言), date: 日期 })),
    causes: 原因们,
    goals: 译出(挑(表.目标们, 3), 语言),
    ...流程,
    ingredientNotes: 表.成分们.flatMap((成分) => {
      const relatedAssetIds = 护肤品.filter((产品) => 认成分(产品).includes(成分)).map(({ id }) => id);
      const 说法 = { name: 译出(成分.name, 语言), note: 译出(成分.note, 语言) };
      return relatedAssetIds.length > 0 ? [{ ...说法, relatedAssetIds }] : [];
    }),
    agreements: 译出(挑(表.约定们), 语言).map((约定) => ({ ...约定, category: '护肤' })),
    lifestyle: 依据.类别.flatMap((类别) =>
      挑(
        表.生活们.filter(({ category }) => category === 类别),
        1,
      ).map(({ category, text, basis }) => ({
        category,
        text: 译出(text, 语言),
        basis: basis && 译出(basis, 语言),
        goalIds: ['calm'],
      })),
    ),
    supplements: (基础 || !依据.类别.includes('补剂') ? [] : 补剂们).map(({ id, name }) => ({
      assetId: id,
      name,
      timing: 表.补剂们.find(({ 认 }) => 认.test(name))?.timing ?? '随餐',
      note: 译出(文('照包装上的量，不要多加。', 'Stick to the amount on the label.'), 语言),
    })),
    cautions: 译出(表.注意, 语言),
    expectations: 译出(表.预期们, 语言),
    prerequisites: 译出(
      基础
        ? 文(
            '你的情况建议先问医生；医生的话优先于这份说明书。',
            'Please ask a doctor first. Their advice comes before this guide.',
          )
        : 文('皮肤没有破口，最近两周没有做过医美。', 'No broken skin, and no clinic treatment in the last two weeks.'),
      语言,
    ),
    glossary: 译出(表.术语们, 语言),
    generatorRaw,
  };
}

/** 答改好的底稿，或者拒绝的原因。 */
export function 改判决(底稿: 底稿, assetId: string, verdict: 判决, 指定角色?: 护肤品类别): 底稿 | string {
  const 条目 = 底稿.assetVerdicts.find((项) => 项.assetId === assetId);
  // 不建议用 can neither be lifted nor set by hand, so an allergy verdict stays.
  if (!条目 || 条目.verdict === '不建议用' || verdict === '不建议用') return 'verdict_change_not_allowed';
  const 说的 = 条目.role === '未分类' ? 指定角色 : undefined;
  // A role given for an unsorted product also goes into the stored inputs; one given for a sorted
  // product is ignored.
  const 产品们 = 底稿.generatorRaw.依据.产品们.map((它) => (说的 && 它.id === assetId ? { ...它, role: 说的 } : 它));
  const 产品 = 产品们.find(({ id }) => id === assetId);
  const role = 说的 ? 定角色(产品, 说的) : 条目.role;
  const 要让位 = (项: 判决条目) => 在用(verdict) && 项 !== 条目 && 项.role === role && 在用(有效判决(项));
  if (在用(verdict)) {
    const 基础模式不许 = 底稿.mode === 'basic' && !温和的基础(产品, role);
    // 洁面、保湿和防晒是每天的事，没有“隔天”。
    if (role === '未分类' || 基础模式不许 || 刺激(产品, '磨砂') || (verdict === '减频' && 是基础(role)))
      return 'verdict_change_not_allowed';
    // A second treatment is refused instead of swapped; in other roles the product in use is moved
    // to 备用.
    if (role === '功效' && 底稿.assetVerdicts.some(要让位)) return 'verdict_conflicts_schedule';
  }
  const 判决们 = 底稿.assetVerdicts.map((项): 判决条目 => {
    if (项 === 条目) return { ...项, role, userOverride: { verdict } };
    return 要让位(项) ? { ...项, userOverride: { verdict: '备用' } } : 项;
  });
  const generatorRaw = { ...底稿.generatorRaw, 依据: { ...底稿.generatorRaw.依据, 产品们 } };
  return { ...底稿, generatorRaw, ...排流程(判决们, generatorRaw, 底稿.language) };
}

/** 不看修改时间：给绒豆起名也会写档案。没过期时答 null。 */
export function 比较依据(当时: 依据, 现在: 依据) {
  const 多出 = (甲: 依据, 乙: 依据) =>
    甲.产品们
      .filter(({ id, type }) => type === 'skincare' && !乙.产品们.some((项) => 项.id === id))
      .map(({ name }) => name);
  const [addedGear, removedGear] = [多出(现在, 当时), 多出(当时, 现在)];
  if (addedGear.length + removedGear.length > 0) return { staleReason: 'gear' as const, addedGear, removedGear };
  // Concerns, categories and products are sorted so a different order is not a change. The picture
  // is left out, so a new one does not make the guide stale; a new ingredient order does.
  const 指纹 = ({ 肤质, 困扰, 运动, 就寝, 过敏, 类别, 安全, 产品们 }: 依据) =>
    JSON.stringify([
      [肤质, 困扰.toSorted(), 运动, 就寝, 过敏, 类别.toSorted(), Object.values(安全 ?? {})],
      产品们
        .map(({ id, name, role, ingredients, usage }) => JSON.stringify([id, name, role, ingredients, usage]))
        .sort(),
    ]);
  return 指纹(当时) === 指纹(现在) ? null : { staleReason: 'other' as const, addedGear, removedGear };
}
