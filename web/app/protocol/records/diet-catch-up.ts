/*
 * Ticks the diet tasks of one day whose three meals are accounted for and returns the updated
 * plan. 计算饮食打卡动作 decides which items qualify; they are then sent one after another, and an
 * accepted tick is also stored offline, passed to 跟上打卡 and reported as an event. A refused item is
 * logged and stays unticked in the result.
 */
import { 打卡契约 } from '../../../toolkit/contracts/api/check-ins';
import { 获得网页日志, 记下失败 } from '../../../toolkit/contracts/log';
import { type 协议任务项, type 协议文档, 设置任务完成, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用 } from '../../../toolkit/request/call';
import { 记录任务完成事件 } from '../../shell/analytics/documents';
import type { 如实标记集 } from '../../shell/data/honest-marks';
import { 保存离线护肤计划, 读取离线护肤计划 } from '../../shell/data/plans';
import { 等计划写完 } from '../../shell/data/product-links';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 跟上打卡 } from '../check-in/deeds';
import { 打卡请求体 } from '../check-in/request';
import type { 任务说明表 } from '../day/groups';
import { 计算饮食打卡动作 } from './diet-check';
import { 取记录类型 } from './record-kind';

/** 计划页没开着时也看看那天做完没有：只打勾，不取消，没有等着勾的就不问。读不到的那天、服务不答应的那项就跳过。 */
export async function 补勾饮食任务(
  协议: 协议文档,
  日序号: number,
  元数据组: 任务说明表 | null | undefined,
  标记: 如实标记集 | null,
): Promise<协议文档> {
  const 用户id = 获得当前用户id();
  const 没勾 = (任务: 协议任务项) => 取记录类型(任务, 元数据组) === 'diet' && !读取任务完成(协议, 日序号, 任务.id);
  if (用户id === null || !协议.weeklyProtocol?.days[日序号]?.some(没勾)) return 协议;
  // User id and token are both taken before the first wait, so the requests and the offline copy
  // stay with the same user.
  const token = API管理器.获得token();
  const 看过 = await 计算饮食打卡动作(协议, 日序号, 元数据组, 标记).catch(记下失败('没读到那天的三餐'));
  let 现在 = 协议;
  for (const { 项目, 动作 } of 看过?.动作组 ?? []) {
    if (动作 !== 'check') continue;
    await 等计划写完();
    const 响应 = await 安静调用(打卡契约, 打卡请求体(协议._id, 项目.id, true), { 授权token: token });
    if (响应.status !== 'success') {
      void 获得网页日志().warn('今日完成检查：补勾饮食条目失败', 响应.data);
      continue;
    }
    const { value: 值 } = 响应.data;
    // The returned plan grows from the one passed in. The stored copy is read again for each item,
    // and 现在 stands in only when nothing is stored.
    现在 = 设置任务完成(现在, 日序号, 项目.id, true, 值);
    // 几天的勾一起补：各添各的。
    保存离线护肤计划(用户id, 设置任务完成(读取离线护肤计划(用户id, 协议._id) ?? 现在, 日序号, 项目.id, true, 值));
    跟上打卡(用户id, 协议._id, { 任务: 项目, 日序号, 完成: true }, 值);
    void 记录任务完成事件(用户id, `${协议._id}:${项目.id}`);
  }
  return 现在;
}
