/*
 * Answers what the home page asks about boxes, mostly by passing on functions from the status
 * code, and picks the one-off tutorial bubbles by checking marks stored for the user.
 */
import { 双语 } from '../../../toolkit/texts/pair';
import { 教程标记已设置, type 简单标记名 } from '../../shell/session/tutorial-marks';
import { 取可拆送盒数, type 盲盒状态, 计算盒子提示, 首页盒子可拆 } from './status';

export const 教学标记 = {
  拆层教学: 'blindbox-unbox',
  展柜教学: 'blindbox-cabinet',
} satisfies Record<string, 简单标记名>;
export type 教学场景 = keyof typeof 教学标记;

const 教学待展示 = (用户id: string, 场景: 教学场景): boolean => !教程标记已设置(用户id, 教学标记[场景]);

/** 得到第一只以后，告诉用户它住在哪里。 */
function 读取盒子教学气泡(用户id: string, { figures }: 盲盒状态): { 场景: 教学场景; 文字: string } | null {
  // Revealed figures are counted, not owned ones; with a second reveal the bubble no longer
  // appears.
  if (figures.filter(({ revealedAt }) => revealedAt).length !== 1 || !教学待展示(用户id, '展柜教学')) return null;
  return {
    场景: '展柜教学',
    文字: 双语('新伙伴住进展柜啦\n在小窝里就能找到它', 'Your new friend moved into\nthe cabinet in the nest'),
  };
}

/** 首页画盒子之前要问的几件事。 */
export const 盲盒首页判断 = {
  取可拆送盒数,
  首页盒子可拆,
  计算盒子提示,
  读取盒子教学气泡,
  教学待展示,
  赠送盒气泡已看: (用户id: string): boolean => 教程标记已设置(用户id, 'gift-box-bubble'),
};
