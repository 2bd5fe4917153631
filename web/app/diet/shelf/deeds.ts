/*
 * Carries out what a person can do to a shelf product: mark it used, finish, restore, delete,
 * edit, confirm or re-read its ingredients. The actions go through 装备现场, whose 保存 applies a change
 * and may carry a follow-up for the plan. The shared order is to save first, and only then to
 * leave the page, switch category, clear photos or report success. A failed save therefore leaves
 * the view where it was and ends in a message, or in an error thrown back to the open form.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import type { 装备, 装备类型 } from '../../../toolkit/contracts/api/products';
import type { 提示句柄 } from '../../../toolkit/overlay/stage';
import { 信息提示, 成功提示, 显示吐司, 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 读取集合, type 问法 } from '../../shell/data/document-store';
import { 查找今日禁用说明 } from '../../shell/data/product-links';
import { 收走没用的照片 } from '../../shell/data/uploads';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 失败反馈, 警示反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 提示装备保存失败, 是换了人 } from './failure';
import { 写成后续, type 后续 } from './look-again';
import { 读取成分表照片 } from './recognition';
import { 丢掉临时的, 入库, 删除, 恢复, type 改动, 改资料, 用完, 缺成分表 } from './rules';
import { 成分表已存文案, 没读到成分文案, 翻译固定文案, 翻译项目词条 } from './texts';

/** 这些事要用到的页面。 */
export type 装备现场 = {
  readonly 宿主: ShadowRoot;
  readonly 用户id: string;
  /** 认定了打开这一页的人，失败不提示。 */
  readonly 问: 问法;
  /**
   * 存好就画出来；没存上就抛出。`后续` 是存下以后计划还要跟着改的，它的失败只提示；
   * 断在半路、后来才知道存下了的，也会做。
   */
  保存(改: 改动, 后续?: 后续): Promise<void>;
  切到类别(类型: 装备类型): void;
  离开详情(id: string): void;
};

/** 表单可以先关上，也看得见还在存：快的时候不闪这一下。 */
export async function 说着存(名: string, 存好: Promise<void>): Promise<void> {
  // Stays undefined when saving ends within a second, since the timer is cleared before the toast
  // is made.
  let 说的: 提示句柄 | undefined;
  const 计时 = setTimeout(() => {
    // Duration 0 and no close button leave the closing to the finally block below.
    说的 = 显示吐司(双语(`正在保存“${名}”…`, `Saving “${名}”…`), { 持续时间: 0, 可关闭: false });
  }, 1000);
  try {
    // A rejection passes through to the caller after the toast is cleared; it is not handled here.
    await 存好;
  } finally {
    clearTimeout(计时);
    说的?.关闭();
  }
}

export async function 保存使用状态(现场: 装备现场, 一件: 装备, 用了: boolean): Promise<void> {
  const { id, name } = 一件;
  try {
    // Only marking as used needs the plan's ban check; undoing a mark skips the lookup and gets
    // null.
    const 禁用说明 = 用了 ? await 查找今日禁用说明(id, 现场.问) : null;
    if (禁用说明 !== null) {
      警示反馈();
      const 问题 = 双语(
        `${name} 今天的计划建议禁用：${禁用说明}。确认仍然已经使用？`,
        `Today's plan advises against ${name}: ${禁用说明}. Mark it as used anyway?`,
      );
      // Declining returns before anything is saved, so the product keeps its former state.
      if (!(await 显示应用确认框(现场.宿主, 翻译项目词条('今日禁用'), 问题))) return;
    }
    // The follow-up kind is '打卡' for daily use, against '计划' for changes to the product itself.
    await 现场.保存(改资料(id, { usedToday: 用了 }), 写成后续('打卡', 一件));
    轻触反馈();
    // The risk advice comes after the save, so it is shown only for a use that was really
    // recorded.
    if (禁用说明 === null) return;
    警告提示(
      双语(
        '已记录为今日风险。请暂停叠加刺激、留意不适；如症状明显或涉及处方药，请咨询医生或药师。',
        'Logged as a risk for today. Pause stacking irritating products and watch for discomfort. If symptoms are noticeable or you take prescription drugs, ask a doctor or pharmacist.',
      ),
    );
  } catch (错误) {
    提示装备保存失败(错误);
  }
}

export async function 标记装备用完(现场: 装备现场, 一件: 装备): Promise<void> {
  try {
    // Leaving the detail page waits for the save. On failure the function returns from the catch,
    // so no undo is offered for something that did not happen.
    await 现场.保存(用完(一件.id), 写成后续('计划', 一件));
    现场.离开详情(一件.id);
  } catch (错误) {
    return 提示装备保存失败(错误);
  }
  // 接连用完两件，撤销的是哪一件要看得出。
  const 说法 = 双语(`“${一件.name}”已放进用完的记录`, `Moved “${一件.name}” to your used-up list`);
  显示吐司(说法, {
    位置: 'bottom',
    持续时间: 5000,
    操作: { 文字: 翻译固定文案('撤销'), 点击: () => void 恢复用完装备(现场, 一件, true) },
  });
}

export async function 恢复用完装备(现场: 装备现场, { id, type }: 装备, 来自撤销 = false): Promise<void> {
  try {
    await 现场.保存(恢复(id));
  } catch (错误) {
    return 提示装备保存失败(错误);
  }
  // After an undo the detail page has already been left by 标记装备用完, so only a restore started
  // elsewhere leaves it here. Either way the category then switches to the restored product's
  // type.
  if (!来自撤销) 现场.离开详情(id);
  现场.切到类别(type);
}

export async function 确认删除装备(现场: 装备现场, 一件: 装备): Promise<void> {
  const 同意 = await 显示应用确认框(
    现场.宿主,
    双语(`删除“${一件.name}”？`, `Delete “${一件.name}”?`),
    翻译固定文案('删除后会立即从装备库、冲突提示和协议可选装备中移除；已有协议任务文字仍会保留。'),
    翻译固定文案('删除'),
    翻译固定文案('再想想'),
    true,
  );
  if (!同意) return;
  try {
    await 现场.保存(删除(一件.id), 写成后续('计划', 一件));
    // Runs after the deletion is stored, because the photo check reads the shelf and would
    // otherwise still find this product. It is not awaited, so the action does not wait for it.
    void 不上架就收走照片(一件.imageUrl, 现场.问);
  } catch (错误) {
    提示装备保存失败(错误, 翻译固定文案('删除失败，请重试'));
  }
}

/** 架上的产品还用着它，就留着。 */
export const 不上架就收走照片 = (链接: string | undefined, 问: 问法, 写?: Promise<unknown>): Promise<void> =>
  收走没用的照片([链接], () => 读取集合('user_assets', z.unknown(), { includeUsedUp: true }, 问), 写);

/** 答是否取消掉了。 */
export async function 取消临时装备(现场: 装备现场, 记录: 装备): Promise<boolean> {
  try {
    await 现场.保存(丢掉临时的(记录.id));
    void 不上架就收走照片(记录.imageUrl, 现场.问);
    // Reports that the record is gone; the photo clean-up may still be running.
    return true;
  } catch (错误) {
    提示装备保存失败(错误);
    return false;
  }
}

export async function 显示编辑面板(现场: 装备现场, 一件: 装备, 聚焦成分 = false): Promise<void> {
  const { 装备资料面板 } = await import('./form');
  // 下载的工夫里可能又点了一下。
  if (现场.宿主.querySelector('.gear-form')) return;
  const { 成分, 保存 } = 装备资料面板(
    现场.宿主,
    翻译固定文案('编辑装备'),
    一件,
    async ({ name }, 改过的) => {
      // With nothing changed there is no write, and returning normally lets the form close as
      // after a save.
      if (Object.keys(改过的).length === 0) return;
      await 说着存(name, 现场.保存(改资料(一件.id, 改过的), 写成后续('计划', 一件)));
      // The form may have been closed while saving. Its button is then detached, and the person is
      // not moved to another category.
      if (改过的.type && 保存.isConnected) 现场.切到类别(改过的.type);
      // 一件 is the record from before the edit, so this is true only when a missing list has just
      // been filled in.
      if (缺成分表(一件) && 改过的.ingredients?.length) 成功提示(成分表已存文案());
    },
    { 哪一件: 一件.id },
  );
  if (聚焦成分) 成分.focus();
}

/**
 * Serves both a recognized record awaiting confirmation and an entry typed by hand. 入库 receives
 * the full form data instead of just the changed fields, since the product is only now joining the
 * shelf.
 */
export async function 显示识别确认(现场: 装备现场, 记录: 装备, 手动的 = false): Promise<void> {
  const { 装备资料面板 } = await import('./form');
  const [什么, 英文] = 记录.type === 'supplement' ? ['补剂', 'supplement'] : ['护肤品', 'product'];
  // A manual entry gets a fresh id each time, so its draft is keyed by type, such as new-skincare,
  // to be found again on the next opening. It also has no cancel action, whereas cancelling a
  // recognized record discards it.
  const { 保存 } = 装备资料面板(
    现场.宿主,
    手动的 ? 双语(`手动添加${什么}`, `Add a ${英文} by hand`) : 翻译固定文案('确认识别结果'),
    记录,
    async (资料) => {
      await 说着存(资料.name, 现场.保存(入库(记录.id, 资料)));
      if (保存.isConnected) 现场.切到类别(资料.type);
      成功提示(双语(`已入库：${资料.brand} ${资料.name}`, `Added: ${资料.brand} ${资料.name}`).trim());
      void 记录漏斗事件(现场.用户id, 'gear_saved', { type: 资料.type });
    },
    手动的 ? { 哪一件: `new-${记录.type}` } : { 哪一件: 记录.id, 取消: () => void 取消临时装备(现场, 记录) },
  );
}

export function 显示手动新增(现场: 装备现场, type: 装备类型): Promise<void> {
  const 空的 = { name: '', brand: '', role: '', instructions: '', ingredients: [] };
  // Shapes the empty entry like a recognized record at 'pending', so the confirmation form can
  // take it unchanged.
  return 显示识别确认(现场, { ...空的, id: 新编号(), type, usedToday: false, status: 'pending', version: 0 }, true);
}

export async function 补读装备成分表(现场: 装备现场, 一件: 装备, 选好了: () => void): Promise<void> {
  let 在读: 提示句柄 | undefined;
  try {
    // The callback runs 选好了 and then shows the reading notice. finally closes that notice on
    // success and failure alike; if the callback never ran there is none to close.
    const 结果 = await 读取成分表照片(() => {
      选好了();
      在读 = 信息提示(双语('正在读取成分表…', 'Reading the ingredient list…'));
    }).finally(() => 在读?.关闭());
    if (结果.状态 === '没读到') 警告提示(没读到成分文案());
    // An unreadable list has been warned about by now; another result that is not '读到' ends
    // silently and writes nothing.
    if (结果.状态 !== '读到') return;
    const 改过的 = { ingredients: 结果.成分 };
    await 现场.保存(改资料(一件.id, 改过的), 写成后续('计划', 一件));
    成功提示(成分表已存文案());
  } catch (错误) {
    if (是换了人(错误)) return;
    失败反馈();
    警告提示(取错误文字(错误, 翻译固定文案('请稍后重试')));
  }
}
