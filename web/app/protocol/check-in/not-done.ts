import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 协议任务项, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 提交没做标记, 标记键 } from '../../shell/data/honest-marks';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 记录摘要 } from '../records/record-kind';
import { 翻译固定文案 } from '../texts';
import { 任务日期 } from './day-complete';
import { 手机离线中 } from './request';
import { 切换任务, 在途键, type 打卡页面, 换了人, 确认取消打卡, 要问再取消 } from './toggle';

/** 记下或撤回“今天没做”。不知道有哪些标记时什么也不做；同一项同时只送一次。 */
export async function 保存没做标记(页面: 打卡页面, 任务: 协议任务项, 日序号: number, 标为没做: boolean): Promise<void> {
  const { 宿主, 协议, 正在切换任务组 } = 页面;
  const 在途 = 在途键(日序号, 任务);
  const 不能改 = () => 换了人(页面) || !页面.没做标记 || 正在切换任务组.has(在途);
  if (!协议?.weeklyProtocol || 不能改()) return;
  if (手机离线中(页面.离线模式)) return 显示短提示(宿主, 翻译固定文案('没做需要联网'));
  const 勾着 = 标为没做 && 读取任务完成(协议, 日序号, 任务.id);
  if (勾着 && (!(await 确认改成没做(页面, 任务)) || 不能改())) return;
  const 日期 = 任务日期(协议, 日序号);
  正在切换任务组.add(在途);
  页面.就地渲染();
  try {
    await 提交没做标记(协议._id, 任务.id, 日期, 标为没做);
    页面.没做标记?.[标为没做 ? 'add' : 'delete'](标记键('协议任务', 日期, 任务.id));
    轻触反馈();
  } catch (错误) {
    if (换了人(页面)) return;
    void 获得网页日志().error('协议今天没做保存失败', 错误);
    // 服务说了原因时，请求那边已经把它显示出来了。
    if (!(错误 instanceof 接口请求错误)) 显示短提示(宿主, 翻译固定文案('标记保存失败'));
    失败反馈();
    return;
  } finally {
    正在切换任务组.delete(在途);
    页面.就地渲染();
  }
  // 做了又说没做：标记存下了才取消勾，记录会跟着勾一起没掉。
  if (勾着) await 切换任务(页面, { 任务, 日序号, 当前已完成: true, 问过: true });
}

async function 确认改成没做(页面: 打卡页面, 任务: 协议任务项): Promise<boolean> {
  if (!任务.value) return !要问再取消(任务) || 确认取消打卡(页面, 任务);
  const 摘要 = 记录摘要(任务.value);
  return 显示应用确认框(
    页面.宿主,
    双语('改成今天没做？', 'Mark as not done?'),
    双语(`已经记下的“${摘要}”会被清除。`, `Your log “${摘要}” will be cleared.`),
    双语('清除记录', 'Clear log'),
    undefined,
    true,
  );
}
