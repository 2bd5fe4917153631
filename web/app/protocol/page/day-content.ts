import { type 协议任务项, type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 读取计划的离线打卡 } from '../../shell/data/checkin-queue';
import { 标记键 } from '../../shell/data/honest-marks';
import { 变了才画 } from '../../shell/kit/patch';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 任务日期, 当天任务全部完成, 数完成, 数待交代 } from '../check-in/day-complete';
import { 切换任务, 在途键 } from '../check-in/toggle';
import { 列出日子 } from '../day/day-switch';
import { type 分组配置, 渲染协议日 } from '../day/day-view';
import { 每周约定 } from '../day/groups';
import { 创建任务卡 } from '../day/task-card';
import { 打开用法卡 } from '../day/usage-card';
import { 读取已记餐数 } from '../records/diet-check';
import { 打开记录面板 } from '../records/log-panel';
import { 创建产品建议 } from '../records/product-chip';
import { 取记录类型 } from '../records/record-kind';
import { 创建记录任务行, type 记录环境 } from '../records/record-task-row';
import { 找肤质记录任务 } from '../week/skin-log/day-seven';
import { 打开说明书 } from './guide-link';
import { 选定装备 } from './handover';
import type { 协议页面 } from './protocol-page';

/** 用页面现在的样子画出眼前的一天。给了 `屏幕上的`，画出来的只能拿去补它：没变的卡片是空壳。 */
export function 画当天(页面: 协议页面, 协议: 协议文档, 屏幕上的?: Element): HTMLElement {
  const { 当前日: 日序号, 没做标记, 用户id } = 页面;
  const 今天 = 取用户业务日期();
  const 任务组 = 协议.weeklyProtocol?.days[日序号] ?? [];
  const { 完成, 总数 } = 数完成({ 协议, 日序号 });
  return 渲染协议日({
    协议id: 协议._id,
    日序号,
    日子们: 列出日子(任务日期(协议, 0), 今天, (哪天) => 数完成({ 协议, 日序号: 哪天 })),
    任务组,
    分组: 创建分组配置(页面, 任务组),
    是否完成: ({ id }) => 读取任务完成(协议, 日序号, id),
    创建任务卡: 创建画卡(页面, 协议, 屏幕上的),
    礼盒: { 用户id, 导航: 页面.导航, 宿主: 页面.shadow, 重新渲染: () => 页面.就地渲染() },
    完成数: 完成,
    总数,
    待交代数: 数待交代(协议, 日序号, 没做标记),
    如实标完: 当天任务全部完成(协议, 日序号, 没做标记),
    未来: 任务日期(协议, 日序号) > 今天,
    切换日期: (去哪天) => 页面.切换日期(去哪天),
    整组完成: (任务们) => void 页面.整组完成(任务们, 日序号),
  });
}

function 创建分组配置({ 说明书 }: 协议页面, 任务组: readonly 协议任务项[]): 分组配置 | null {
  const 元数据 = 说明书?.taskMeta;
  if (!说明书 || !元数据 || Object.keys(元数据).length === 0) return null;
  return {
    元数据,
    每周约定: 每周约定(
      说明书,
      元数据,
      任务组.map(({ id }) => id),
    ),
  };
}

function 创建画卡(页面: 协议页面, 协议: 协议文档, 屏幕上的?: Element): (任务: 协议任务项) => HTMLElement {
  const { 当前日: 日序号, 用户id, 没做标记, 说明书, 装备文档, 导航, shadow: 宿主 } = 页面;
  const 日期 = 任务日期(协议, 日序号);
  const 未来 = 日期 > 取用户业务日期();
  const 排着队的 = new Set(读取计划的离线打卡(用户id, 协议._id).map(({ itemId }) => itemId));
  const 旧卡们 = new Map(
    [...(屏幕上的?.querySelectorAll<HTMLElement>('[data-task-id]') ?? [])].map((卡) => [卡.dataset.taskId, 卡]),
  );
  const 环境: 记录环境 = {
    读取记录: (任务id) => 页面.协议?.weeklyProtocol?.days[日序号]?.find(({ id }) => id === 任务id)?.value,
    读取饮食进度: () => 读取已记餐数(日期),
    打开面板: (任务, 类型) => 打开记录面板(页面, { 任务, 日序号 }, 类型),
    去饮食拍照: () => 导航.切换主栏('diet'),
  };
  const 看产品 = (产品id: string) => {
    选定装备(产品id);
    导航.打开('gear');
  };
  const 肤质任务 = 日序号 === 页面.肤质.日序号 ? 找肤质记录任务(协议) : undefined;
  return (任务) => {
    const 在途 = 在途键(日序号, 任务);
    const 今天没做 = 没做标记?.has(标记键('协议任务', 日期, 任务.id)) ?? false;
    const 已完成 = 页面.想要的状态.get(在途) ?? 读取任务完成(协议, 日序号, 任务.id);
    const 共有 = {
      任务,
      已完成,
      今天没做,
      未来,
      正在保存: 页面.正在切换任务组.has(在途),
      待同步: 排着队的.has(任务.id),
      切换没做: 没做标记 && !未来 ? () => void 页面.切换没做(任务, 日序号, 已完成 || !今天没做) : null,
    };
    if (任务.id === 肤质任务?.id)
      return 变了才画(旧卡们.get(任务.id), [共有, 没做标记 !== null, 页面.肤质.状态], () =>
        页面.肤质.创建行(宿主, 共有),
      );
    const 类型 = 取记录类型(任务, 说明书?.taskMeta);
    const 说明 = 说明书?.taskMeta?.[任务.id];
    const 产品 = 装备文档 && (装备文档.assets.find(({ id }) => id === 任务.linkedAssetId) ?? {});
    const 依据 = [共有, 没做标记 !== null, 类型, 说明, 产品, 类型 === 'diet' && 环境.读取饮食进度()];
    return 变了才画(旧卡们.get(任务.id), 依据, () => {
      if (类型) return 创建记录任务行({ ...共有, 类型, 环境 }).元素;
      return 创建任务卡({
        ...共有,
        产品建议: 装备文档 && 创建产品建议(任务, 装备文档, 看产品),
        打卡: () => void 切换任务(页面, { 任务, 日序号, 当前已完成: 已完成 }),
        打开用法: 说明?.usage ? () => 打开用法卡(宿主, 任务, 说明, (位置) => void 打开说明书(页面, 位置)) : null,
      });
    });
  };
}
