import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 升起面板 } from '../../shell/kit/sheets/drag-sheet';
import { 创建滚轮组, 创建滚轮选择器 } from '../../shell/kit/wheel-picker';
import type { 计划的一项 } from '../check-in/deeds';
import type { 打卡场所 } from '../check-in/feedback';
import type { 新记录 } from '../check-in/request';
import { 计划类别图标 } from '../guide-records';
import { 取计划状态, 更新计划状态 } from '../plan/state';
import { 翻译项目词条 } from '../texts';
import { 创建图片单选格, 创建图片多选条, 创建清除记录按钮, 创建记好了按钮 } from './log-controls';
import {
  type 睡眠记录,
  睡眠质量们,
  睡眠质量文案,
  运动强度们,
  运动强度文案,
  type 运动记录,
  运动项目们,
  运动项目文案,
} from './record-kind';
import { 清除了, 记好了, 读取最近就寝 } from './save-record';

const 默认就寝 = '23:00';
const 分钟间隔 = 5;
const 行高 = 32;
const 两位 = (值: number) => String(值).padStart(2, '0');
/** 晚上接着凌晨，滚起来不绕远。 */
const 小时们 = Array.from({ length: 24 }, (_, 位置) => 两位((位置 + 12) % 24));

/** 填到哪儿了；还缺必填的就是 null。 */
type 填写 = { 内容: HTMLElement[]; 取值: () => 新记录 | null };

/** 记一晚的睡眠，或一天的运动；存好了才收起。 */
export function 打开记录面板(场所: 打卡场所, 项: 计划的一项, 类型: 'sleep' | 'exercise'): void {
  const { 协议 } = 取计划状态();
  const { 任务, 日序号 } = 项;
  if (!协议) return;
  const 记过 = 读取任务完成(协议, 日序号, 任务.id);
  const 原值 = 记过 && 任务.value?.kind === 类型 ? 任务.value : null;
  const 更新按钮 = () => {
    if (!可以关()) return;
    按钮.disabled = 取值() === null;
  };
  const { 内容, 取值 } =
    类型 === 'sleep'
      ? 填写睡眠(原值 as 睡眠记录 | null, 读取最近就寝(协议), 更新按钮)
      : 填写运动(原值 as 运动记录 | null, 更新按钮);
  const 保存 = async () => {
    const 值 = 取值();
    if (!值) return;
    const 存 = async () => {
      if (!(await 记好了(场所, 项, 值))) throw new Error('记录没有存下');
    };
    // 没存下的原因已经说过了；面板和填好的内容都留着。
    if (await 以忙碌状态执行(按钮, 翻译项目词条('正在保存'), 存, () => undefined)) 关闭();
  };
  const 按钮 = 创建记好了按钮(() => void 保存());
  const 可以关 = () => 按钮.ariaBusy !== 'true';
  更新按钮();
  const 清除 = () => {
    if (!可以关()) return;
    关闭();
    void 清除了(场所, 项);
  };
  const 标题 = 取标题(类型);
  const 关闭 = 升起面板(场所.宿主, {
    标题,
    页头: 创建页头(标题, 任务.content, 计划类别图标[类型 === 'sleep' ? '睡眠' : '运动']),
    内容,
    底栏: [按钮, 记过 && 创建清除记录按钮(清除)],
    可以关,
    // 打开面板的那一行已经重画过了：焦点要交给新的。
    关闭后: () => 更新计划状态({}),
  });
}

const 取标题 = (类型: 'sleep' | 'exercise'): string =>
  类型 === 'sleep' ? 双语('睡得怎么样？', 'How did you sleep?') : 双语('动了多久？', 'How much did you move?');

const 创建页头 = (标题: string, 说明: string, 图: string): HTMLElement =>
  创建元素('header', {
    className: 'log-header',
    children: [
      创建元素('img', { src: 图, alt: '', draggable: false }),
      创建元素('div', {
        children: [创建元素('h2', { children: 标题 }), 创建元素('p', { title: 说明, children: 说明 })],
      }),
    ],
  });

const 分节 = (标题: string, 控件: HTMLElement): HTMLElement =>
  创建元素('section', { children: [创建元素('h3', { className: 'log-subtitle', children: 标题 }), 控件] });

function 填写睡眠(原值: 睡眠记录 | null, 最近就寝: string | null, 当变化: () => void): 填写 {
  const [时 = '23', 分 = '00'] = (原值?.bedtime ?? 最近就寝 ?? 默认就寝).split(':');
  const 分钟们 = new Set(Array.from({ length: 60 / 分钟间隔 }, (_, 位置) => 两位(位置 * 分钟间隔)));
  const 小时 = 创建滚轮选择器({
    名称: 双语('就寝的小时', 'Bedtime, hour'),
    选项: 小时们,
    值: 时,
    行高,
    当选择: 当变化,
  });
  const 分钟 = 创建滚轮选择器({
    名称: 双语('就寝的分钟', 'Bedtime, minute'),
    选项: [...分钟们.add(分)].sort(),
    值: 分,
    行高,
    当选择: 当变化,
  });
  let 质量 = 原值?.quality ?? null;
  const 质量格 = 创建图片单选格({
    选项: 睡眠质量们.map((值) => ({ 值, 图: 素材地址('睡眠质量', 值), 文字: 睡眠质量文案(值) })),
    列数: 3,
    图高: 40,
    选中: 质量,
    当选择: (值) => {
      质量 = 值;
      当变化();
    },
  });
  return {
    内容: [
      创建滚轮组(
        [
          {
            标题: 双语('几点睡的', 'In bed at'),
            滚轮: 小时,
          },
          {
            标题: 双语('分', 'Minute'),
            滚轮: 分钟,
          },
        ],
        行高,
      ),
      分节(双语('早上醒来觉得', 'Waking up felt like'), 质量格),
    ],
    取值: () => 质量 && { kind: 'sleep', bedtime: `${小时.取值()}:${分钟.取值()}`, quality: 质量 },
  };
}

function 填写运动(原值: 运动记录 | null, 当变化: () => void): 填写 {
  let 强度 = 原值?.level ?? null;
  let 项目们 = 原值?.activities ?? [];
  const 强度格 = 创建图片单选格({
    选项: 运动强度们.map((值) => ({ 值, 图: 素材地址('运动强度', 值), 文字: 运动强度文案(值) })),
    列数: 4,
    图高: 44,
    选中: 强度,
    当选择: (值) => {
      强度 = 值;
      做了什么.hidden = 值 === 'none';
      当变化();
    },
  });
  const 项目格 = 创建图片多选条({
    选项: 运动项目们.map((值) => ({ 值, 图: 素材地址('运动项目', 值), 文字: 运动项目文案(值) })),
    选中: 项目们,
    当变化: (值们) => {
      项目们 = 值们;
    },
  });
  const 做了什么 = 分节(双语('做了什么（可多选，也可不选）', 'What did you do? (optional)'), 项目格);
  做了什么.hidden = 强度 === 'none';
  return {
    内容: [强度格, 做了什么],
    // 没动的那天没有项目。
    取值: () => 强度 && { kind: 'exercise', level: 强度, activities: 强度 === 'none' ? [] : 项目们 },
  };
}
