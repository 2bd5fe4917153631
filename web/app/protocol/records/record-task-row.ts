/*
 * Turns a plan task about sleep, exercise or meals into a record row. The page supplies its
 * readers and actions through the environment object; this code picks the title, summary and tap
 * action, then hands the rest of the state on unchanged.
 */
import type { 协议任务项, 各种记录, 记录值, 记录类型 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import { 轻触反馈 } from '../../shell/native/haptics';
import type { 三餐进度 } from './diet-check';
import { 记录摘要 } from './record-forms';
import { 创建记录行, type 记录行 } from './record-row';

/** 页面交给记录任务的东西。 */
export type 记录环境 = {
  是今天: boolean;
  读取记录: (任务id: string) => 记录值 | null | undefined;
  /** 显示的那一天；不知道时为 null。 */
  读取饮食进度: () => 三餐进度 | null;
  打开面板: (任务: 协议任务项, 类型: keyof 各种记录) => void;
  去饮食拍照: () => void;
};

export type 记录任务状态 = {
  任务: 协议任务项;
  类型: 记录类型;
  环境: 记录环境;
  已完成: boolean;
  今天没做: boolean;
  未来: boolean;
  正在保存: boolean;
  待同步: boolean;
  切换没做: (() => void) | null;
};

/** 任务的话多半是对当天说的：“今天的三餐”在别的日子不对。 */
const 别的日子叫: Record<记录类型, readonly [中文: string, 英文: string]> = {
  sleep: ['睡眠', 'Sleep'],
  exercise: ['运动', 'Exercise'],
  diet: ['三餐', 'Meals'],
};

/**
 * A finished task shows its saved record. Otherwise only meals that are not in the future have a
 * summary: 3 logged with 1 skipped reads as 2/3 plus 1 skipped.
 */
function 写摘要({ 任务, 类型, 环境, 已完成, 未来 }: 记录任务状态): string | null {
  const 值 = 已完成 ? 环境.读取记录(任务.id) : null;
  if (值) return 记录摘要(值);
  const 进度 = 类型 === 'diet' && !未来 ? 环境.读取饮食进度() : null;
  if (进度 === null) return null;
  const { 已记, 没吃 } = 进度;
  const 吃了 = 已记 - 没吃;
  return (
    双语(`已记 ${吃了}/3 顿`, `${吃了}/3 meals logged`) +
    (没吃 > 0 ? 双语(` · ${没吃} 顿没吃`, `, ${没吃} skipped`) : '')
  );
}

/** 睡眠和运动在面板里记；饮食在饮食页记，这里跟着打勾。 */
export function 创建记录任务行(状态: 记录任务状态): 记录行 {
  const { 任务, 类型, 环境, 切换没做, ...其余 } = 状态;
  const 去记录 = () => {
    轻触反馈();
    if (类型 === 'diet') 环境.去饮食拍照();
    else 环境.打开面板(任务, 类型);
  };
  // The menu's done entry shares the tap action, so it opens the form instead of marking the task
  // directly.
  const 行 = 创建记录行({
    ...其余,
    内容: 环境.是今天 ? 任务.content : 双语(...别的日子叫[类型]),
    类型,
    摘要: 写摘要(状态),
    点击: 去记录,
    长按: 切换没做 && { 记录做了: 去记录, 今天没做: 切换没做 },
  });
  行.元素.dataset.taskId = 任务.id;
  return 行;
}
