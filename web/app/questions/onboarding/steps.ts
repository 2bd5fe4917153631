/*
 * Maps step names to the functions that show them, and adds the page that introduces the plan. The
 * profile steps here follow one pattern: make a draft from the stored profile, let the page edit
 * it, and write just that step's fields on save. Because each step starts a new draft, a choice
 * reaches later steps only through the saved profile.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 读取用户档案 } from '../../shell/data/profiles';
import { 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 保存当前用户, 获得当前用户, 获得当前用户id } from '../../shell/session/current-user';
import { 写入档案字段 } from '../skin/answers';
import { 写入首轮记号 } from '../skin/marks';
import { 肤质结果可用 } from '../skin/types';
import { 显示共鸣页, 显示困扰回应页, 显示困扰页 } from './concern-pages';
import { 显示功能介绍页 } from './feature-intro';
import { 显示基本信息回报页, 显示基本信息页, 显示定位引导页, 显示生理期页 } from './habit-pages';
import { 创建出生年份页, 创建欢迎页, 创建称呼性别页, 创建身高体重页, 定称呼, 定身材, 起草 } from './meet-pages';
import { 创建图文行, type 步骤环境, type 步骤结局, 问一页 } from './parts';
import { 来源问卷页 } from './source-page';

/** 生成流程里认识一个人的每一步。每一页自己存下答案，存上了才答 next。 */
export const 首轮页面表 = {
  打招呼: (容器, { 可返回 }) =>
    问一页(容器, 可返回, {
      ...创建欢迎页(true),
      步骤: 1,
      进度未开始: true,
      保存: () => 写入首轮记号({ 已打招呼: true }),
    }),
  功能介绍: 显示功能介绍页,
  困扰: 显示困扰页,
  共鸣: 显示共鸣页,
  困扰回应: 显示困扰回应页,
  async 肤质报告(容器, 环境) {
    const { 展示肤质报告, 肤质后台分析画面 } = await import('../skin/report');
    const { 可返回 } = 环境;
    const 等到 = await 肤质后台分析画面(容器, 可返回);
    // Any outcome but completion, such as going back, is handed to the caller unchanged.
    if (等到 !== '完成') return 等到;
    // 分析移交以后页面重新打开过：照片没有了，只能再测。
    const 档案 = 肤质结果可用(环境.档案) ? 环境.档案 : await 读取用户档案();
    if (!档案 || !肤质结果可用(档案)) return '重拍';
    const 结局 = await 展示肤质报告(容器, 档案, { 可返回 });
    // Cleared only when the person moves on, so backing out leaves the report marked as unseen.
    if (结局 === 'next') 写入首轮记号({ 报告未看: false });
    return 结局;
  },
  性别昵称(容器, { 档案, 可返回 }) {
    const 草稿 = 起草(档案);
    const 保存 = async () => {
      // The user is taken before the write and compared with the current one after it, so a change
      // of account in between can't store this nickname under someone else.
      const [用户, nickname] = [获得当前用户(), 定称呼(草稿.nickname)];
      await 写入档案字段(档案, { nickname, gender: 草稿.gender });
      if (用户 && 用户.id === 获得当前用户id()) 保存当前用户(Object.assign(用户, { nickname }));
    };
    return 问一页(容器, 可返回, { ...创建称呼性别页(草稿, true), 步骤: 2, 保存 });
  },
  出生年份(容器, { 档案, 可返回 }) {
    const 草稿 = 起草(档案);
    return 问一页(容器, 可返回, {
      ...创建出生年份页(草稿),
      步骤: 2,
      // An untouched wheel still saves a birthday, since the draft starts with a default one.
      保存: () => 写入档案字段(档案, { birthday: 草稿.birthday }),
    });
  },
  身高体重(容器, { 档案, 可返回 }) {
    const 草稿 = 起草(档案);
    return 问一页(容器, 可返回, {
      ...创建身高体重页(草稿),
      步骤: 2,
      // Fills in the defaults that were only shown: an untouched page for a man saves 173 and 68.
      保存: () => 写入档案字段(档案, 定身材(草稿)),
    });
  },
  生理期: 显示生理期页,
  基本信息: 显示基本信息页,
  定位引导: 显示定位引导页,
  基本信息回报: 显示基本信息回报页,
  async 来源问卷(容器, { 可返回 }) {
    const 用户id = 获得当前用户id();
    // The answer is stored per user, so with nobody signed in the page closes instead of asking.
    return 用户id ? 来源问卷页(容器, 用户id, 可返回) : 'close';
  },
} satisfies Record<string, (容器: HTMLElement, 环境: 步骤环境) => Promise<步骤结局 | '重拍'>>;

export async function 显示计划介绍页(容器: HTMLElement, 字段: JSON对象 = { step: 'intro' }): Promise<'start'> {
  const 用户id = 获得当前用户id();
  const 约 = (分钟: number) => 双语(`约 ${分钟} 分钟`, `About ${分钟} min`);
  if (用户id) void 记录漏斗事件(用户id, 'plan_step_viewed', 字段);
  // There is no way back and nothing to save here, so this resolves only once the start button is
  // pressed; the submitted event after it therefore counts real starts.
  await 问一页(容器, false, {
    步骤: 1,
    大Mirvo: true,
    进度未开始: true,
    标题: 双语('你的护肤计划', 'Your skincare plan'),
    姿势: 吉祥物姿势图.招手,
    气泡: 双语('接下来我\u200b帮你定一份\u200b护肤计划', 'Next, I will put together a skincare plan for you'),
    卡内容: 创建元素('div', {
      children: [
        创建图文行(素材地址('清单', '相机'), 双语('看看你的皮肤', 'A look at your skin'), '', 约(1)),
        创建图文行(素材地址('清单', '睡眠'), 双语('了解你的作息', 'Learn your daily routine'), '', 约(1)),
        创建图文行(素材地址('清单', '面霜'), 双语('加上你在用的护肤品', 'Add the skincare you use'), '', 约(1)),
        创建图文行(素材地址('等待步骤', 'questionnaire'), 双语('生成你的专属计划', 'Build your own plan'), '', 约(2)),
      ],
    }),
    按钮: 翻译固定文案('开始'),
  });
  if (用户id) void 记录漏斗事件(用户id, 'plan_step_submitted', 字段);
  return 'start';
}
