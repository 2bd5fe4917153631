import { type 素材名, 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建卡片, 创建胶囊 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建测肤流程头, 块, 宽按钮, 小字, 小标题, 插图 } from './controls';
import { 翻译固定文案 } from './texts';
import { 是肤质代码, type 肤质结果 } from './types';

export type 保存状态 = { 状态: '未开始' | '保存中' | '已保存' } | { 状态: '失败'; 错误: string; 重试(): void };
const 来源说明 = {
  ai: '照片观察与补充回答的综合结果',
  comparison: '图片对比与补充回答的综合结果',
  questionnaire: '问卷综合结果',
} as const;

export function 肤质图鉴地址(代码: string): string {
  if (!是肤质代码(代码)) throw new Error(`未配置肤质图鉴：${代码}`);
  return 素材地址('肤质图鉴', 代码.toLowerCase() as 素材名<'肤质图鉴'>);
}

export const 创建肤质摘要 = ({ 标签, 代码, 描述 }: 肤质结果): HTMLElement =>
  块(
    'skin-summary',
    创建元素('h2', { children: 标签 }),
    块('skin-result-code', 代码),
    块(
      'skin-result-tags',
      描述.split(' · ').map((词) => 创建胶囊(词)),
    ),
  );

export const 创建提示列表 = (提示们: readonly string[]): HTMLElement =>
  创建元素('ul', {
    className: 'skin-advice',
    children: 提示们.map((提示) => 创建元素('li', { children: [创建线条图标('check', 16, 3), 提示] })),
  });

/** 放它的根里要有 `创建肤质流程样式()`。 */
export function 创建肤质档案页(
  结果: 肤质结果,
  来源: keyof typeof 来源说明,
  { 返回, 重测, 保存状态, 查看已存报告 }: { 返回(): void; 重测(): void; 保存状态?: 保存状态; 查看已存报告?: boolean },
): HTMLElement {
  const 可离开 = !保存状态 || 保存状态.状态 === '已保存';
  const 保存中 = 保存状态?.状态 === '保存中';
  return 创建元素('main', {
    className: 'skin-flow-page skin-result-page',
    children: [
      创建测肤流程头(
        翻译固定文案('你的肤质档案'),
        查看已存报告 ? 翻译固定文案('已保存的肤质档案') : 翻译固定文案(来源说明[来源]),
        返回,
      ),
      创建元素('div', {
        className: 'skin-result-hero',
        'aria-hidden': 'true',
        children: [
          ['skin-orbit', 'skin-pearl', 'skin-pearl'].map((className) => 创建元素('i', { className })),
          插图(肤质图鉴地址(结果.代码)),
        ],
      }),
      创建肤质摘要(结果),
      创建卡片([小标题(翻译固定文案('日常护理提示')), 创建提示列表(结果.建议组)]),
      块(
        'skin-stack',
        !查看已存报告 && [
          保存中 && 创建元素('p', { className: 'skin-note', role: 'status', children: 双语('正在保存…', 'Saving…') }),
          保存状态?.状态 === '失败' && [
            创建元素('p', { className: 'skin-save-error', role: 'alert', children: 保存状态.错误 }),
            宽按钮(翻译固定文案('重试保存肤质档案'), 保存状态.重试, { 种类: '次要' }),
          ],
          宽按钮(双语('返回', 'Back'), 返回, { className: 'skin-flow-primary', disabled: !可离开 }),
        ],
        宽按钮(翻译固定文案('重新测试'), 重测, { 种类: '次要', className: 'skin-flow-secondary', disabled: 保存中 }),
      ),
      小字(翻译固定文案('结果用于日常护理参考，不构成医疗诊断。')),
    ],
  });
}
