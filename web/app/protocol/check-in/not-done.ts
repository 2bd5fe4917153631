import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 协议任务项, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 提交没做标记, 标记键 } from '../../shell/data/honest-marks';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 任务日期 } from './day-complete';
import { 手机离线中 } from './request';
import { 切换任务, 在途键, type 打卡页面 } from './toggle';

/** 记下或撤回“今天没做”。不知道有哪些标记时什么也不做；同一项同时只送一次。 */
export async function 保存没做标记(页面: 打卡页面, 任务: 协议任务项, 日序号: number, 标为没做: boolean): Promise<void> {
  const { 宿主, 协议, 正在切换任务组 } = 页面;
  const 在途 = 在途键(日序号, 任务);
  if (!协议?.weeklyProtocol || !页面.没做标记 || 正在切换任务组.has(在途)) return;
  if (手机离线中(页面.离线模式)) return 显示短提示(宿主, 翻译固定文案('没做需要联网'));
  // 做了又说没做，先把勾取消。
  const 勾着 = 标为没做 && 读取任务完成(协议, 日序号, 任务.id);
  if (勾着 && !(await 切换任务(页面, { 任务, 日序号, 当前已完成: true }))) return;
  const 日期 = 任务日期(协议, 日序号);
  正在切换任务组.add(在途);
  页面.就地渲染();
  try {
    await 提交没做标记(协议._id, 任务.id, 日期, 标为没做);
    页面.没做标记?.[标为没做 ? 'add' : 'delete'](标记键('协议任务', 日期, 任务.id));
    轻触反馈();
  } catch (错误) {
    void 获得网页日志().error('协议今天没做保存失败', 错误);
    // 服务说了原因时，请求那边已经把它显示出来了。
    if (!(错误 instanceof 接口请求错误)) 显示短提示(宿主, 翻译固定文案('标记保存失败'));
    失败反馈();
  } finally {
    正在切换任务组.delete(在途);
    页面.就地渲染();
  }
}
