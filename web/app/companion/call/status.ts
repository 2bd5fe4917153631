/*
 * Derives the call's visible texts from one progress record. The panel writes event times into the
 * record, and the functions here compare them with the time passed in, without reading the clock
 * or changing anything. An undefined answer means there is nothing to say.
 */
import type { 素材名 } from '../../../toolkit/assets';
import type { 通话文案键 } from './texts';

export type 对话阶段 = { 文字: 通话文案键; 姿势: 素材名<'姿势'> };
const 在听: 对话阶段 = { 文字: 'Mirvo 在听', 姿势: '托腮' };
export const 阶段表: Record<number, 对话阶段> = {
  1: 在听,
  2: { 文字: 'Mirvo 想一想…', 姿势: '思考' },
  3: { 文字: 'Mirvo 正在说', 姿势: '竖食指' },
  4: 在听,
  5: 在听,
};

/** 一次拨号以来发生的事；时间都是毫秒，没发生过是 0。 */
export const 新的进展 = (开始时间: number) => ({
  开始时间,
  已接通: false,
  已静音: false,
  接通时间: 0,
  分析上报时间: 0,
  最近远端声音: 0,
  最近本地声音: 0,
  最近字幕: 0,
  对话阶段: undefined as 对话阶段 | undefined,
});
export type 通话进展 = ReturnType<typeof 新的进展>;

/**
 * Whole seconds, never negative. Connected at 10,000 and asked at 75,400 gives 65, which 写成时长
 * shows as 01:05.
 */
export const 通话秒数 = ({ 接通时间 }: 通话进展, 现在: number): number =>
  Math.max(0, Math.floor((现在 - 接通时间) / 1000));

export const 写成时长 = (秒数: number): string =>
  [Math.floor(秒数 / 60), 秒数 % 60].map((数) => String(数).padStart(2, '0')).join(':');

/** 答 undefined：状态不变。 */
export function 判定状态(进展: 通话进展, 现在: number): 通话文案键 | undefined {
  // A reported stage wins over everything below, so the volume and caption guesses matter only
  // until the first known stage arrives.
  if (进展.对话阶段) return 进展.对话阶段.文字;
  if (现在 - 进展.最近远端声音 < 1200) return 'Mirvo 正在说话';
  if (进展.已静音) return '已静音，Mirvo 还在陪你';
  return 现在 - 进展.最近字幕 > 3500 ? '我在听，你慢慢说' : undefined;
}

export function 判定等待提示(进展: 通话进展, 现在: number): 通话文案键 | undefined {
  if (!进展.已接通) return 现在 - 进展.开始时间 > 20_000 ? '暂未收到 Mirvo 的声音，可以挂断后重试' : undefined;
  const 安静了 = 现在 - Math.max(进展.最近远端声音, 进展.最近字幕, 进展.接通时间);
  // Silence alone isn't enough: the user must also have been heard after Mirvo's last sound,
  // otherwise a quiet pause would look like a fault.
  return 安静了 > 30_000 && 进展.最近本地声音 > 进展.最近远端声音
    ? '已检测到你的声音，暂未收到回复，可以挂断后重试'
    : undefined;
}

export function 判定输出提示(设备名 = '', 设备音量?: number): 通话文案键 | undefined {
  if (/系统捕捉|capture/i.test(设备名)) return '声音正在通过投屏播放，请打开电脑的监听音量';
  // Only an exact 0 gives the hint; an unknown volume is undefined and stays silent.
  return 设备音量 === 0 ? '设备音量为零，请按音量键调高' : undefined;
}
