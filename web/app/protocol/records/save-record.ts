import { Capacitor } from '@capacitor/core';
import * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import {
  type 协议任务项,
  type 协议文档,
  type 记录值,
  记录值模式,
  设置任务记录值,
  读取任务完成,
} from '../../../toolkit/contracts/plan-document';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 保存离线护肤计划 } from '../../shell/data/plans';
import { 失败反馈 } from '../../shell/haptics';
import { 显示短提示 } from '../../shell/layers/short-toast';

type 去掉时间<T> = T extends unknown ? Omit<T, 'savedAt'> : never;
/** 面板填好的内容；保存时才盖上时间。 */
export type 新记录 = 去掉时间<记录值>;

export const 打卡路径 = '/api/project/vorbel/protocol/toggle';
export const 打卡回答模式 = z.looseObject({ completed: z.boolean(), value: 记录值模式.nullish() });

export const 记录需要联网 = (): string =>
  双语('现在没有网络，联网后再记录', 'You are offline. Record this once you are back online.');

export type 更新记录参数 = {
  宿主: HTMLElement | ShadowRoot;
  用户id: string;
  协议: 协议文档;
  日序号: number;
  项目: 协议任务项;
  值: 新记录;
  离线: boolean;
};

/** 改一项已经打过卡的记录。没存成时已经告诉了用户，答 null。 */
export async function 更新记录值(参数: 更新记录参数): Promise<协议文档 | null> {
  const { 宿主, 用户id, 协议, 日序号, 项目, 值, 离线 } = 参数;
  if (离线) {
    显示短提示(宿主, 记录需要联网());
    return null;
  }
  try {
    const 回答 = 打卡回答模式.parse(
      await API管理器.请求postJson并处理错误(打卡路径, {
        documentId: 协议._id,
        itemId: 项目.id,
        completed: true,
        value: { ...值, savedAt: Date.now() },
      }),
    );
    const 新协议 = 设置任务记录值(协议, 日序号, 项目.id, 回答.value ?? undefined);
    保存离线护肤计划(用户id, 新协议);
    return 新协议;
  } catch (错误) {
    void 获得网页日志().error('更新记录值失败', 错误);
    // 服务说了原因时，请求那边已经把它显示出来了。
    if (!(错误 instanceof 接口请求错误)) 显示短提示(宿主, 翻译项目词条('打卡失败'));
    失败反馈();
    return null;
  }
}

/** 计划页要有的东西，记录面板靠它们保存。 */
export type 记录页面 = {
  readonly 宿主: HTMLElement | ShadowRoot;
  readonly 用户id: string;
  readonly 当前日: number;
  readonly 离线模式: boolean;
  协议: 协议文档 | null;
  /** 答是否成了；带着记录值时，没网就不排队而是失败。 */
  切换任务: (项目: 协议任务项, 当前已完成: boolean, 自动?: boolean, 值?: 新记录) => Promise<boolean>;
  就地渲染: () => void;
};

/** 答 false 时面板留着，填好的内容还在。 */
export async function 记好了(页面: 记录页面, 项目: 协议任务项, 值: 新记录): Promise<boolean> {
  const { 协议, 当前日: 日序号, 宿主, 用户id } = 页面;
  if (!协议) return false;
  const 离线 = Capacitor.isNativePlatform() && (页面.离线模式 || 当前网络不可用());
  if (!离线 && !读取任务完成(协议, 日序号, 项目.id)) return 页面.切换任务(项目, false, false, 值);
  const 新协议 = await 更新记录值({ 宿主, 用户id, 协议, 日序号, 项目, 值, 离线 });
  if (!新协议) return false;
  // 等回答时别的任务可能也改过：只换这一项的记录。
  const 记下的 = 新协议.weeklyProtocol?.days[日序号]?.find(({ id }) => id === 项目.id)?.value;
  页面.协议 = 页面.协议 && 设置任务记录值(页面.协议, 日序号, 项目.id, 记下的);
  页面.就地渲染();
  return true;
}

export async function 清除了(页面: 记录页面, 项目: 协议任务项): Promise<void> {
  if (页面.协议 && 读取任务完成(页面.协议, 页面.当前日, 项目.id)) await 页面.切换任务(项目, true);
  else 页面.就地渲染();
}

/** 这份计划里最后一次记下的就寝时间。 */
export function 读取最近就寝(协议: 协议文档): string | null {
  const 睡眠们 = (协议.weeklyProtocol?.days.flat() ?? []).flatMap(({ value }) =>
    value?.kind === 'sleep' ? [value] : [],
  );
  return (
    睡眠们.reduce<(typeof 睡眠们)[number] | null>((最近, 值) => (最近 && 最近.savedAt >= 值.savedAt ? 最近 : 值), null)
      ?.bedtime ?? null
  );
}
