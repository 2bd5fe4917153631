import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 协议任务项, type 协议文档, 设置任务记录值, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 调用 } from '../../../toolkit/request/call';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 保存离线护肤计划 } from '../../shell/data/plans';
import { 等计划写完 } from '../../shell/data/product-links';
import { 限时 } from '../../shell/data/time-limit';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈 } from '../../shell/native/haptics';
import { 取出记录值, 手机离线中, 打卡接口, 打卡请求体, type 新记录, 记录需要联网 } from '../check-in/request';
import { 切换任务, type 打卡页面, 换了人 } from '../check-in/toggle';
import { 翻译项目词条 } from '../texts';

/** 日子跟着任务走：面板开着时过了三点，记的仍是打开它的那一天。 */
export type 记录位置 = { 任务: 协议任务项; 日序号: number };

/** 答 false 时已经说过原因；面板留着，填好的内容还在。 */
export async function 记好了(页面: 打卡页面, 位置: 记录位置, 值: 新记录): Promise<boolean> {
  const { 协议 } = 页面;
  if (!协议 || 换了人(页面)) return false;
  if (手机离线中(页面.离线模式)) {
    显示短提示(页面.宿主, 记录需要联网());
    return false;
  }
  return 读取任务完成(协议, 位置.日序号, 位置.任务.id)
    ? 更新记录值(页面, 协议._id, 位置, 值)
    : 切换任务(页面, { ...位置, 当前已完成: false, 值 });
}

/** 改一项已经打过卡的记录。 */
async function 更新记录值(页面: 打卡页面, 计划id: string, { 任务, 日序号 }: 记录位置, 值: 新记录): Promise<boolean> {
  try {
    await 等计划写完();
    if (换了人(页面)) return false;
    const 请求体 = 打卡请求体(计划id, 任务.id, true, 值);
    const 记下的 = 取出记录值(await 调用(打卡接口, 请求体, 限时));
    // 等回答时别的任务可能也改过：改的是眼前的计划。
    if (页面.协议?._id === 计划id) {
      页面.协议 = 设置任务记录值(页面.协议, 日序号, 任务.id, 记下的);
      保存离线护肤计划(页面.用户id, 页面.协议);
      页面.就地渲染();
    }
    return true;
  } catch (错误) {
    void 获得网页日志().error('更新记录值失败', 错误);
    // 服务说了原因时，请求那边已经把它显示出来了。
    if (!(错误 instanceof 接口请求错误)) 显示短提示(页面.宿主, 翻译项目词条('打卡失败'));
    失败反馈();
    return false;
  }
}

export async function 清除了(页面: 打卡页面, 位置: 记录位置): Promise<void> {
  if (页面.协议 && 读取任务完成(页面.协议, 位置.日序号, 位置.任务.id))
    await 切换任务(页面, { ...位置, 当前已完成: true });
  else 页面.就地渲染();
}

/** 这份计划里最后一次记下的就寝时间。 */
export function 读取最近就寝(协议: 协议文档): string | null {
  const 睡眠们 = (协议.weeklyProtocol?.days.flat() ?? []).flatMap(({ value }) =>
    value?.kind === 'sleep' ? [value] : [],
  );
  return 睡眠们.sort((甲, 乙) => 乙.savedAt - 甲.savedAt)[0]?.bedtime ?? null;
}
