/*
 * Saves or withdraws the mark saying an item was honestly not done. The mark goes to storage
 * first, and a tick that stood before is cleared afterwards through 切换任务, so a failed save leaves
 * tick and log untouched. Setting a mark ends with a try at the day's celebration, while
 * withdrawing one does not.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 取计划状态, 手机断网中 } from '../plan/state';
import { 记录摘要 } from '../records/record-forms';
import { 翻译固定文案 } from '../texts';
import { 保存没做标记, type 计划的一项 } from './deeds';
import { 尝试今日庆祝, type 打卡场所 } from './feedback';
import { 切换任务, 确认取消打卡, 要问再取消, 说明打卡失败 } from './toggle';

/** 如实说“今天没做”，或者撤回；打着勾的先问一句。不知道有哪些标记时什么也不做。 */
export async function 切换没做(场所: 打卡场所, 项: 计划的一项, 没做: boolean): Promise<void> {
  const { 协议, 没做标记, 用户id } = 取计划状态();
  if (!协议 || !没做标记) return;
  if (手机断网中()) return 显示短提示(翻译固定文案('没做需要联网'));
  // Withdrawing has no tick to clear, so 勾着 can be true only when 没做 is.
  const 勾着 = 没做 && 读取任务完成(协议, 项.日序号, 项.任务.id);
  if (勾着 && !(await 确认改成没做(场所, 项))) return;
  try {
    if (!(await 保存没做标记(项, 没做))) return;
  } catch (错误) {
    void 获得网页日志().error('协议今天没做保存失败', 错误);
    // The account may have changed during the save, so the message is shown only to the user who
    // asked.
    if (获得当前用户id() === 用户id) 说明打卡失败(场所, 错误, 翻译固定文案('标记保存失败'));
    return;
  }
  轻触反馈();
  // 做了又说没做：标记存下了才取消勾，记录会跟着勾一起没掉。
  if (勾着) await 切换任务(场所, { ...项, 完成: false, 问过: true });
  if (没做) await 尝试今日庆祝(场所, 项.日序号);
}

async function 确认改成没做(场所: 打卡场所, { 任务 }: 计划的一项): Promise<boolean> {
  // Without a logged value there is nothing to erase, and only tasks picked by 要问再取消 get a
  // question.
  if (!任务.value) return !要问再取消(任务) || 确认取消打卡(场所, 任务);
  const 摘要 = 记录摘要(任务.value);
  return 显示应用确认框(
    场所.宿主,
    双语('改成没做？', 'Mark as not done?'),
    双语(`已经记下的“${摘要}”会被清除。`, `Your log “${摘要}” will be cleared.`),
    双语('清除记录', 'Clear log'),
    undefined,
    true,
  );
}
