/*
 * Raises a sheet offering two ways to make the day-seven record, a photo or a picture comparison,
 * and optionally a way to say it wasn't done. No button acts at once: each notes its next step and
 * closes the sheet, and 关闭后 then runs that step.
 */
import { 素材地址 } from '../../../../toolkit/assets';
import { css, 创建元素 } from '../../../../toolkit/base';
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import { 读取用户档案 } from '../../../shell/data/profiles';
import { 创建图标按钮, 创建按钮 } from '../../../shell/kit/controls';
import { 升起面板 } from '../../../shell/kit/sheets/drag-sheet';
import { 等待毫秒 } from '../../preview/motion';
import { 创建选择卡片 } from '../../records/log-controls';
import { 创建自查卡 } from '../criteria-card';
import { 翻译固定文案 } from '../texts';
import { 显示第七天肤质记录, type 记录去处 } from './flow';

const 抽屉样式 = css`
  .week-drawer-head {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: 8px;
  }
  .week-drawer-head small {
    color: var(--主色调);
    font-size: var(--字号-说明);
    font-weight: 700;
  }
  .week-drawer-head h2 {
    margin: 0;
    font-size: var(--字号-标题);
    line-height: var(--行高-紧凑);
  }
  .week-private {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
    text-align: center;
  }
`;

type 抽屉选项 = 记录去处 & { 记过: boolean; 没做: (() => void) | null };

/**
 * Waits at most 800 ms for the profile. A failed read is logged and gives undefined, a slow one
 * gives null, and the card gets null either way.
 */
export async function 打开记录方式抽屉(宿主: ShadowRoot, { 记过, 没做, ...去处 }: 抽屉选项): Promise<void> {
  // 自查标准只是附带的：档案来得慢，就不等它。
  const 档案 = await Promise.race([
    读取用户档案().catch((错误: unknown) => void 获得网页日志().warn('自查标准读取档案失败', 错误)),
    等待毫秒(800).then(() => null),
  ]);
  let 接着: (() => void) | undefined;
  const 关上再 = (动作?: () => void) => () => {
    // The first action wins: tapping the photo card and then the footer button while the sheet
    // closes still leads to the photo. The close icon passes no action, so nothing follows it.
    接着 ??= 动作;
    // 关闭 is assigned further down, which works because these handlers run only after the sheet is
    // up.
    关闭();
  };
  const 记录 = (方式: '照片' | '图片对比') => 关上再(() => 显示第七天肤质记录(宿主, 方式, 去处));
  const 标题 = 记过 ? 翻译固定文案('肤质记录抽屉重记标题') : 翻译固定文案('肤质记录抽屉标题');
  const 只自己看 = 创建元素('p', { className: 'week-private', children: 翻译固定文案('肤质记录只自己看') });

  const 页头 = 创建元素('header', {
    className: 'week-drawer-head',
    children: [
      创建元素('div', {
        children: [创建元素('small', { children: 翻译固定文案('肤质记录标题') }), 创建元素('h2', { children: 标题 })],
      }),
      创建图标按钮('close', 翻译固定文案('关闭'), {
        // 在页头别处按下去是拖动。
        onpointerdown: (事件: Event) => 事件.stopPropagation(),
        onclick: 关上再(),
      }),
    ],
  });
  const 关闭 = 升起面板(宿主, {
    标题,
    页头,
    内容: [
      创建元素('style', { textContent: 抽屉样式 }),
      创建选择卡片(
        素材地址('肤质记录', 'day7-camera'),
        翻译固定文案('肤质记录拍照标题'),
        翻译固定文案('肤质记录拍照说明'),
        记录('照片'),
      ),
      创建选择卡片(
        素材地址('肤质记录', 'day7-clipboard'),
        翻译固定文案('肤质记录对比标题'),
        翻译固定文案('肤质记录对比说明'),
        记录('图片对比'),
      ),
      只自己看,
      创建自查卡(档案 ?? null),
    ],
    底栏: 没做 && 创建按钮(翻译固定文案('今天没做'), { 种类: '安静', onclick: 关上再(没做) }),
    // Also runs when the sheet was closed without a choice; 接着 is then undefined and nothing
    // happens.
    关闭后: () => 接着?.(),
  });
}
