/*
 * Decides whether a first practice is still owed for a page and starts it, either directly or
 * after an invitation card. 邀请首次练习 loads the card code, waits for an idle moment, then goes
 * through 开始首次练习, which checks again and sets the mark before anything shows. Failures on the
 * invitation path are logged and go no further.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语, type 文案对 } from '../../../toolkit/texts/pair';
import { 浮层挂载点 } from '../layers/modal';
import { 获得当前用户id } from '../session/current-user';
import { 设置教程标记 } from '../session/mark-sync';
import { 教程标记已设置 } from '../session/tutorial-marks';
import { 等空闲再提示 } from './idle';
import { 有布局 } from './scene';
import { 翻译固定文案 } from './texts';

export type 首次练习页 = 'home' | 'diet' | 'memory';

const 邀请的话: Record<Exclude<首次练习页, 'home'>, 文案对> = {
  diet: ['第一次记饮食？', 'First time logging food?'],
  memory: ['第一次来看记忆？', 'First time viewing your memories?'],
};

/**
 * The account may change during the wait; a different current user makes this false.
 */
export const 首次练习待办 = (用户id: string, 页: 首次练习页): boolean =>
  获得当前用户id() === 用户id && !教程标记已设置(用户id, 页);

/** 还欠着、这一页也在眼前，就记下看过并当场开始；否则答 false。 */
export function 开始首次练习(根: ShadowRoot, 用户id: string, 页: 首次练习页, 开始: () => void): boolean {
  if (!首次练习待办(用户id, 页) || !有布局(根.host)) return false;
  // Marked before 开始 runs, so a dismissed or failed practice is not offered again.
  设置教程标记(用户id, 页);
  开始();
  return true;
}

/** 等空闲了先用一张卡片问一声；不管答不答应，一个人只问一次。 */
export function 邀请首次练习(根: ShadowRoot, 用户id: string, 页: keyof typeof 邀请的话, 打开: () => unknown): void {
  const 还欠着 = () => 首次练习待办(用户id, 页);
  if (!还欠着()) return;
  const 问 = async () => {
    const { 展示单张卡片 } = await import('./lone-card');
    const 给卡片 = async () => {
      const 结局 = await 展示单张卡片(
        {
          目标: 根.host as HTMLElement,
          标题: 双语(...邀请的话[页]),
          说明: 双语(
            '用示例带你走一遍，不会记到你的账号里。',
            'Walk through a sample. Nothing is saved to your account.',
          ),
          行动: 翻译固定文案('跟着练一次'),
          形式: '邀请',
          教学名称: 翻译固定文案('Mirvo 的教学'),
        },
        浮层挂载点(根),
      );
      // Any other outcome opens nothing, and the mark stays set.
      if (结局 === '知道了') await 打开();
    };
    // 卡片下载好了再看空不空，免得它落在刚打开的面板上。
    等空闲再提示(`首次练习:${页}`, 根, 用户id, false, 还欠着, () =>
      开始首次练习(根, 用户id, 页, () => void 给卡片().catch(记下)),
    );
  };
  问().catch(记下);
}

const 记下 = (错误: unknown) => 获得网页日志().warn('邀请练习失败', 错误);
