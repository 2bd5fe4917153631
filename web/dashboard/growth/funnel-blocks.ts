/*
 * Builds the panels of the funnel page from one platform's counts and a date range. The
 * largest-loss panel, the main table and the per-platform boxes all start from 算, which sorts the
 * steps, looks up their names and passes the counts on to 计算漏斗行. Row numbers, names and the
 * highlighted loss therefore refer to the same order. The builders keep no state and return new
 * elements on each call, so the page redraws by calling them again.
 */
import { 创建元素, type 子内容 } from '../../toolkit/base';
import { type 平台漏斗数据, 漏斗步骤键, type 漏斗答复 } from '../../toolkit/contracts/api/dashboard';
import { 双语, 英文单复数 } from '../../toolkit/texts/pair';
import {
  创建卡片行,
  创建指标卡,
  创建数据表,
  创建数据面板,
  创建横向滚动表,
  创建横条轨道,
  创建状态标签,
  创建说明行,
  创建面板,
  创建面板网格,
  表的各行,
  靠右,
} from '../kit/blocks';
import { 主色, 创建色点, 备选色 } from '../kit/chart';
import { 块, 字, 粗体 } from '../kit/controls';
import { 北京日期, 区间文案, 完整时间, type 日期范围, 百分比文案 } from '../kit/formats';
import { 平台文案 } from '../kit/labels';
import { 取文字 } from '../texts';
import { 百分比, 计算漏斗行 } from './funnel-rows';
import { 分段文案, 认出漏斗步骤 } from './funnel-steps';

/**
 * Compared with a strict less-than: 19 people bring up the warning, 20 do not. The footer states
 * the same number in its own text, so change both together.
 */
const 小样本 = 20;
/**
 * A base of 0 gives null instead of a ratio, and the formatter receives that null.
 */
const 占 = (数: number, 基数: number) => 百分比文案(百分比(数, 基数));
/** 最近一天注册的人，明天才谈得上次日。 */
const 次日还没到 = ({ 结束 }: 日期范围) => 结束 >= 北京日期();
/**
 * Puts the steps in display order and computes everything the panels share. 各步 and 行 are parallel
 * arrays, so 序号 indexes both.
 */
function 算({ steps }: 平台漏斗数据, { 开始 }: 日期范围) {
  // 越往后人越少；JSON 的键不分先后，一样多的照这里的。
  const 先后: string[] = 漏斗步骤键.options;
  // Highest count first. With counts of 40, 25 and 25, the two equal steps follow the contract's
  // order; a key unknown to the contract has index -1 and goes before known ones on a tie.
  const 排好的 = Object.entries(steps).sort(([一, 甲], [二, 乙]) => 乙 - 甲 || 先后.indexOf(一) - 先后.indexOf(二));
  const 各步 = 排好的.map(([键]) => 认出漏斗步骤(键));
  const 次日回访 = 各步.findIndex(({ 键 }) => 键 === 'next_day');
  // An index outside the list yields empty text instead of throwing.
  const 步名 = (序号: number, 哪个: '全名' | '短名') => 取文字(各步[序号]?.[哪个] ?? ['', '']);
  const 各步人数 = 排好的.map(([, 人数]) => 人数);
  // When the range starts today, nobody in it can have returned the next day, so that step may not
  // become the largest loss. An earlier start keeps it in the running. If the step is missing, the
  // index is -1 and matches no row.
  const 算出的 = 计算漏斗行(各步人数, 开始 >= 北京日期() ? 次日回访 : undefined);
  return { 各步, 次日回访, 步名, 第一步: 算出的.行[0]?.人数 ?? 0, 确认: steps.verdict_confirmed ?? 0, ...算出的 };
}
const 几人 = (人数: number) => `${人数} ${英文单复数(人数, 'person', 'people')}`;

export function 创建最大流失(数据: 平台漏斗数据, 平台: string, 范围: 日期范围, 范围名: string): HTMLElement {
  const { 最大流失: 行, 步名, 第一步 } = 算(数据, 范围);
  // Zero people also counts as a small sample, so the note can appear in the panel without a
  // drop-off too.
  const 提醒 =
    第一步 < 小样本 &&
    字(
      'funnel-lost',
      双语(
        ` 这个范围只有 ${第一步} 人，比例波动很大，仅供参考。`,
        ` Only ${几人(第一步)} in this range, so ratios swing a lot. For reference only.`,
      ),
    );
  const 标题 = `${双语('最大的流失', 'Biggest drop-off')} · ${平台文案(平台)} · ${范围名}${双语('注册', ' sign-ups')}`;
  // There is no row to name when no step lost anyone or when no loss could be computed; the title
  // stays the same.
  if (!行) {
    return 创建数据面板(
      { 标题 },
      块(
        '',
        双语('这个范围内没有人流失，或人数太少算不出来。', 'No drop-off in this range, or too few people to tell.'),
        提醒,
      ),
    );
  }
  // Going one back is fine, because the first row has no previous count and so can never be
  // chosen. For example, 40 → 25 reads as 15 people lost, 37.5%.
  const [从, 到, 掉了] = [步名(行.序号 - 1, '全名'), 步名(行.序号, '全名'), 百分比文案(行.流失百分比)];
  const 经过 = 双语(
    `${行.上一步人数} 人走到「${从}」，其中 ${行.流失人数} 人没有继续，只剩 ${行.人数} 人。下面漏斗里标红的就是这一步。`,
    `${几人(行.上一步人数 ?? 0)} reached "${从}", ${行.流失人数} did not continue, ${行.人数} left. It is highlighted in red below.`,
  );
  const 结论 = 双语(`最大的流失在：${从} → ${到}，掉了 ${掉了}`, `Biggest drop-off: ${从} → ${到}, down ${掉了}`);
  return 创建数据面板(
    { 标题 },
    块('funnel-hero', 字('funnel-lost', 掉了), 块('', 粗体(结论), 块('ds-muted', 经过, 提醒))),
  );
}

/**
 * An empty unit, as in the English texts, gives false and creates no small element.
 */
const 创建漏斗数字卡 = (标题: string, 值: string, 单位: string, 说明: string) =>
  创建指标卡({ 标题, 说明, 值: [值, 单位 !== '' && 创建元素('small', { children: 单位 })] });

export function 创建关键数字({ steps, nextDayAll }: 平台漏斗数据, 范围: 日期范围): HTMLElement {
  // Shares are taken from the sign-up count itself, not from whichever step sorts first.
  const 占注册 = (数: number) => 双语(`占注册 ${占(数, steps.onboarded)}`, `${占(数, steps.onboarded)} of sign-ups`);
  // Defaults are evaluated left to right: a step missing from the answer becomes 0, and the note
  // is then worked out from that 0. The sign-up card passes its own note, as a share of itself
  // would say nothing.
  const 卡 = (标题: string, 数 = 0, 说明 = 占注册(数)) => 创建漏斗数字卡(标题, String(数), 双语('人', ''), 说明);
  const 还没到 = 次日还没到(范围) ? 双语('；最近一天注册的人明天才能算', '; the latest day counts tomorrow') : '';
  return 创建卡片行([
    卡(双语('注册完成', 'Signed up'), steps.onboarded, 区间文案(范围)),
    卡(双语('生成完成', 'Generation done'), steps.generate_done),
    卡(双语('点了确认', 'Tapped confirm'), steps.verdict_confirmed),
    卡(双语('点了协议卡', 'Tapped protocol card'), steps.intro_3),
    卡(
      双语('次日回访（全部注册用户）', 'Next-day return (all sign-ups)'),
      nextDayAll,
      占注册(nextDayAll) + 双语('，不要求走完前面', ', no need to finish earlier steps') + 还没到,
    ),
  ]);
}

/**
 * Creates the table with one row per step first, then goes over the rows again to add tooltips,
 * the highlight and the stage headings.
 */
export function 创建主漏斗(数据: 平台漏斗数据, 平台: string, 范围: 日期范围): HTMLElement {
  const { 各步, 次日回访, 步名, 第一步, 确认, 行, 最大流失 } = 算(数据, 范围);
  const 表 = 创建数据表(
    [
      双语('步骤', 'Step'),
      双语('人数占第一步', 'Share of first step'),
      靠右(双语('人数', 'People')),
      靠右(双语('相对上一步', 'vs previous')),
      靠右(双语('相对第一步', 'vs first')),
    ],
    行.map((它) => [
      [
        字('funnel-no', 它.序号 + 1),
        步名(它.序号, '全名'),
        ' ',
        它.序号 === 次日回访 && 次日还没到(范围) && 字('ds-muted', 双语('明天才算得全', 'complete tomorrow')),
        它 === 最大流失 && 创建状态标签(双语('最大流失', 'Biggest drop'), 'err'),
      ],
      创建横条轨道(它.人数, 第一步),
      它.人数,
      它.序号 === 0
        ? '—'
        : [百分比文案(它.留存), 字('funnel-minus', Number(它.流失人数) > 0 && `−${它.流失人数}${双语(' 人', '')}`)],
      百分比文案(它.相对第一步),
    ]),
  );
  表.classList.add('funnel-table');
  for (const [序, 这行] of 表的各行(表).entries()) {
    const { 分段 = '', 事件 = '' } = 各步[序] ?? {};
    这行.title = 事件;
    // Without a largest loss the right side is undefined, which equals no index, so no row is
    // highlighted.
    这行.classList.toggle('funnel-drop', 序 === 最大流失?.序号);
    // A heading goes in only where the stage changes: 注册完成 to 资料 1 gets one, 资料 1 to 资料 2 does
    // not. As rows are sorted by count, a stage whose steps are split up gets its heading more
    // than once. Steps without a stage get none.
    if (!分段 || 分段 === 各步[序 - 1]?.分段) continue;
    // The span of 5 has to match the number of columns in the table header above.
    这行.before(
      创建元素('tr', { className: 'funnel-stage', children: 创建元素('td', { colSpan: 5, children: 分段文案(分段) }) }),
    );
  }
  const 口径 = 双语(
    `${平台文案(平台)}，${区间文案(范围)} 注册的 ${第一步} 人，${确认} 人走到「点确认」（${占(确认, 第一步)}）。`,
    `${平台文案(平台)}, ${区间文案(范围)}: ${第一步} signed up, ${确认} reached "Tapped confirm" (${占(确认, 第一步)}).`,
  );
  return 创建数据面板({ 标题: 双语('新手漏斗', 'Newbie funnel'), 口径 }, [
    创建横向滚动表(表),
    创建说明行(
      双语(
        '严格按顺序：每一步只算前面每一步都做过的人，所以人数只减不增。「资料 3」按「前三步完成」算，男生没有生理期页也照样算进来。鼠标停在某一行上可以看到这一步用哪个事件算。',
        'Strictly in order: each step only counts people who did every earlier step, so numbers only go down. "Profile 3" uses "first three steps done", so people without the period page still count. Hover a row to see which event it uses.',
      ),
    ),
  ]);
}

/**
 * Both the boxes and the comparison's caption use this, so the two places show the same rate.
 */
const 确认率 = ({ steps }: 平台漏斗数据) => 占(steps.verdict_confirmed ?? 0, steps.onboarded);

/**
 * A compact version of the main funnel for one platform. It runs 算 on that platform's own counts,
 * so the step order and the largest loss may differ between the two boxes.
 */
function 创建平台框(平台: string, 数据: 平台漏斗数据, 范围: 日期范围): HTMLElement {
  const { 行, 最大流失: 最大, 步名, 第一步, 确认 } = 算(数据, 范围);
  const 标题 = [
    `${平台文案(平台)} `,
    双语(
      `注册 ${第一步} 人 → 点确认 ${确认} 人（${确认率(数据)}）`,
      `${第一步} signed up → ${确认} confirmed (${确认率(数据)})`,
    ),
    第一步 < 小样本 && 双语(' · 仅供参考', ' · for reference only'),
  ];
  // Stays null without a largest loss; the text below uses it only when there is one.
  const 哪一步 = 最大 && `${步名(最大.序号 - 1, '短名')} → ${步名(最大.序号, '短名')}`;
  const 结论 = 最大
    ? 双语(
        `最大流失：${哪一步}，掉了 ${百分比文案(最大.流失百分比)}（${最大.上一步人数} → ${最大.人数} 人）`,
        `Biggest drop: ${哪一步}, down ${百分比文案(最大.流失百分比)} (${最大.上一步人数} → ${最大.人数})`,
      )
    : 双语('人数太少，算不出最大流失', 'Too few people to find the biggest drop-off');
  const 各步 = 行.map((它) =>
    块(
      它 === 最大 ? 'ds-hbar funnel-drop' : 'ds-hbar',
      创建元素('span', { title: 步名(它.序号, '全名'), children: 步名(它.序号, '短名') }),
      创建横条轨道(它.人数, 第一步),
      字('ds-hbar-value', 它.人数, 创建元素('em', { children: 它.序号 > 0 && 百分比文案(它.留存) })),
    ),
  );
  return 创建面板(块('', 创建元素('h3', { children: 标题 }), 创建说明行(结论)), 块('ds-bars funnel-compact', 各步));
}

/**
 * Receives the answer for all platforms rather than the selected one, which is why the filter has
 * no effect here.
 */
export const 创建平台对比 = ({ ios, android }: 漏斗答复['platforms'], 范围: 日期范围) =>
  创建数据面板(
    {
      标题: 双语('iOS 和 Android 对比', 'iOS vs Android'),
      口径: 双语(
        `同一条漏斗、同一注册区间；走到「点确认」的比例 iOS ${确认率(ios)}，Android ${确认率(android)}。右侧百分比是相对上一步。`,
        `Same funnel, same range. Reached "Tapped confirm": iOS ${确认率(ios)}, Android ${确认率(android)}. Percentages on the right are versus the previous step.`,
      ),
    },
    [
      创建面板网格('', [创建平台框('ios', ios, 范围), 创建平台框('android', android, 范围)]),
      创建说明行(
        双语(
          '这一块固定显示两个平台，不受顶部「平台」筛选影响。',
          'This block always shows both platforms and ignores the platform filter above.',
        ),
      ),
    ],
  );

/**
 * The base is passed for each row, because rows within one card can be shares of different groups.
 */
const 创建分支行 = (颜色: string, 标签: string, 数: number, 基数: number) =>
  块('ds-lrow', 字('', 创建色点(颜色), 标签), 字('', 粗体(数), 双语(' 人', ' ppl'), ` · ${占(数, 基数)}`));

/**
 * Splits people by what they did at the products step and during generation. If 10 skipped, 6 of
 * them generated and 4 confirmed, the second card shows 4 confirmed, 6 − 4 = 2 generated without
 * confirming and 10 − 6 = 4 gone before generating. Likewise 20 started, 15 succeeded and 2 failed
 * leaves 3 still waiting. Clamping at 0 keeps the two remainders that use it from turning
 * negative.
 */
export function 创建分支({ gear, gen }: 平台漏斗数据, 平台: string, 范围: 日期范围): 子内容 {
  // Without these counts the block is left out altogether.
  if (!gear) return [];
  const [成, 败] = ['var(--成功颜色)', 'var(--错误颜色)'];
  const 卡 = (标题: string, ...行们: 子内容[]) => 创建面板(块('', 创建元素('h3', { children: 标题 }), 行们));
  // With 30 added and 10 skipped the base is 40, giving 75% and 25%. Confirmations are measured
  // against the 30 who added, not the 40.
  const 走过 = gear.added + gear.skipped;
  return 创建数据面板(
    { 标题: 双语('分支', 'Branches'), 口径: `${平台文案(平台)} · ${区间文案(范围)}` },
    块(
      'funnel-branches',
      卡(
        双语('护肤品这一步', 'At the products step'),
        创建分支行(主色, 双语('添加了', 'Added some'), gear.added, 走过),
        创建分支行(成, 双语('其中点了确认', 'Of them, confirmed'), gear.addedConfirmed, gear.added),
        创建分支行(备选色, 双语('跳过了', 'Skipped'), gear.skipped, 走过),
      ),
      卡(
        双语('跳过的人后来', 'Those who skipped'),
        创建分支行(成, 双语('点了确认', 'Tapped confirm'), gear.skippedConfirmed, gear.skipped),
        创建分支行(
          备选色,
          双语('生成了，没确认', 'Generated, not confirmed'),
          Math.max(0, gear.skippedGenerated - gear.skippedConfirmed),
          gear.skipped,
        ),
        创建分支行(败, 双语('没生成就走了', 'Left before a guide'), gear.skipped - gear.skippedGenerated, gear.skipped),
      ),
      卡(
        双语('开始生成的人', 'Those who started generating'),
        创建分支行(成, 双语('成功', 'Succeeded'), gen.success, gen.started),
        创建分支行(败, 双语('只遇到过失败', 'Only ever failed'), gen.failed, gen.started),
        创建分支行(
          备选色,
          双语('没等到结果', 'Left while waiting'),
          Math.max(0, gen.started - gen.success - gen.failed),
          gen.started,
        ),
      ),
    ),
  );
}

/**
 * The threshold, the minimum of 2 and the limit of 20 are written out in these sentences, while
 * the values in force live in 计算漏斗行 and 小样本. Changing a rule means changing its sentence here too.
 */
export function 创建页脚({ minVersion, updatedAt }: 漏斗答复): HTMLElement {
  const 时间 = 完整时间(updatedAt);
  const 说明们 = [
    双语(
      `只统计首次打开版本 ≥ ${minVersion} 的 iOS / Android 新注册用户；注册日期按北京时间，含两端。`,
      `Only new iOS / Android sign-ups whose first-opened version is ≥ ${minVersion}; sign-up date is Beijing time, both ends included.`,
    ),
    双语(
      '已排除审核号、测试号、内部账号；平台取该用户最早一次打开时的平台。',
      "Review, test and internal accounts are excluded; platform is taken from the user's first app open.",
    ),
    双语(
      '关掉设置里「可选分析」的用户仍计入统计人群和第 1 步，但之后没有事件，会被算作流失。',
      'Users who turned off "Optional analytics" still count in the cohort and step 1, but report no later events, so they show up as drop-off.',
    ),
    双语(
      '跳过添加护肤品不影响主漏斗；这些人后来去了哪里，看分支卡片。',
      'Skipping the skincare products step does not affect the main funnel; the branch cards show where those people went.',
    ),
    双语('「全部」= iOS + Android 逐项相加。', '"All" = iOS + Android added item by item.'),
    双语(
      '「最大流失」只在上一步人数不少于门槛的步骤里挑（门槛 = 第一步人数的 10% 向上取整，至少 2 人），避免末尾 1 人变 0 人被算成 100%。',
      '"Biggest drop-off" only considers steps whose previous step has at least the threshold (10% of the first step, rounded up, minimum 2), so 1 → 0 at the tail does not show as 100%.',
    ),
    双语(
      '人数少于 20 时比例波动很大，页面会提示「仅供参考」。',
      'With fewer than 20 people ratios swing a lot, and the page says "for reference only".',
    ),
  ];
  return 块(
    'ds-hint',
    创建元素('ul', { className: 'funnel-notes', children: 说明们.map((children) => 创建元素('li', { children })) }),
    块(
      'ds-lrow',
      字('', 双语(`更新于 ${时间}（北京时间）`, `Updated ${时间} (Beijing time)`)),
      字('', 双语('只含汇总人数，不含任何个人信息', 'Aggregate counts only, no personal information')),
    ),
  );
}
