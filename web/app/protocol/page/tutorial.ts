/*
 * Offers the plan tutorial to a person who has not had it: loads the practice code, waits for an
 * idle moment, opens the session and sets the mark.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 等空闲再提示 } from '../../shell/practice/idle';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 设置教程标记 } from '../../shell/session/mark-sync';
import { 教程标记已设置 } from '../../shell/session/tutorial-marks';

const 护肤计划教学待办 = (用户id: string): boolean =>
  获得当前用户id() === 用户id && !教程标记已设置(用户id, 'protocol');

/** 先下载好再等空闲：练习不会落在刚打开的面板上。 */
export function 邀请护肤计划教学(宿主: ShadowRoot, 用户id: string): void {
  const 还欠着 = () => 护肤计划教学待办(用户id);
  if (!还欠着()) return;
  Promise.all([import('../../shell/practice/session'), import('../../home/tutorials/plan-script')])
    .then(([{ 打开练习会话 }, { 首页与护肤计划练习 }]) =>
      等空闲再提示('护肤计划教学', 宿主, 用户id, false, 还欠着, () => {
        // Checked again because the account or the mark may have changed during the download and
        // the wait.
        if (!还欠着()) return;
        打开练习会话(宿主, '首页与护肤计划', (练习) => 首页与护肤计划练习(练习, '护肤计划'));
        设置教程标记(用户id, 'protocol');
      }),
    )
    .catch((错误: unknown) => 获得网页日志().warn('护肤计划教学没有打开', 错误));
}
