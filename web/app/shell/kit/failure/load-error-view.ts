/*
 * Builds the view that stands in for a page that failed to load: a card with a title, an
 * explanation, a retry button and, for some causes, a copyable report. 说清原因 sorts the error into
 * service status, network failure or something else, and its 能看详情 flag decides whether the report
 * appears. A timer then announces the view through 说没读全.
 */
import { 创建元素, type 样式 } from '../../../../toolkit/base';
import { 接口请求错误, 有话可说, 网络请求错误, 读不懂码 } from '../../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../../toolkit/request/network-state';
import { 翻译固定文案, 翻译项目词条 } from '../../../../toolkit/texts';
import { 双语 } from '../../../../toolkit/texts/pair';
import { 轻触反馈 } from '../../native/haptics';
import { 判断网络错误, 取服务状态, 服务状态说明 } from '../../session/service-status';
import { 创建按钮 } from '../controls';
import { 创建页面外壳, type 页头配置 } from '../page-shell';
import { 创建像素加载画布 } from '../pixel-scene/canvas';
import { 服务端原文, 生成错误详情文本 } from './error-details';
import { 创建报错详情 } from './error-details-view';
import { 说没读全 } from './incomplete';

const 玻璃卡外观 = {
  boxSizing: 'border-box',
  display: 'grid',
  justifyItems: 'center',
  gap: '12px',
  width: '100%',
  maxWidth: '360px',
  padding: '24px 20px',
  border: '1px solid var(--系统玻璃边, rgba(255, 255, 255, .6))',
  borderRadius: 'var(--系统圆角大, 24px)',
  background: 'var(--系统玻璃底, var(--实色卡片背景))',
  WebkitBackdropFilter: 'blur(var(--系统玻璃模糊, 18px))',
  backdropFilter: 'blur(var(--系统玻璃模糊, 18px))',
  boxShadow: 'var(--系统玻璃阴影, none)',
  textAlign: 'center',
} satisfies 样式;

/** 这个页面要的代码再也取不到了，重新载入就好。 */
export class 要重新载入 extends Error {}

function 说清原因(错误: unknown): { 标题: string; 说明: string; 能看详情?: true } {
  // Service status is looked at first, so an error that would also count as a network failure gets
  // the service wording.
  const 状态 = 取服务状态(错误);
  if (状态) {
    const 标题 = 翻译固定文案(状态.类型 === '升级' ? '服务正在升级' : '服务暂时出了点问题');
    return { 标题, 说明: 服务状态说明(状态) };
  }
  if (判断网络错误(错误, 当前网络不可用()))
    return { 标题: 翻译项目词条('页面加载失败'), 说明: 翻译项目词条('页面加载失败说明') };
  const 标题 = 翻译固定文案('页面没能打开');
  // This error brings its own message, which replaces the general explanation while the report
  // stays available.
  if (错误 instanceof 网络请求错误 && 错误.错误码 === 读不懂码) return { 标题, 说明: 错误.message, 能看详情: true };
  if (错误 instanceof 要重新载入)
    return {
      标题,
      说明: 双语('应用也许刚更新过，重新加载就好。', 'The app may have just been updated. Reloading will fix it.'),
    };
  return { 标题, 说明: 翻译固定文案('出了点问题，可以重试，或把报错详情发给我们。'), 能看详情: true };
}

/** 反馈时一眼看得出是哪里的一行。 */
export function 概括错误(错误: unknown): string {
  if (错误 instanceof 接口请求错误) {
    // With the prefix gone, a remaining path of tasks/list and a code of busy give
    // "tasks/list：busy"; a missing path drops out together with its separator.
    const 路径 = 错误.接口路径?.replace(/^\/api\/project\/vorbel\//, '');
    return [路径, 服务端原文(错误) || 错误.message].filter(Boolean).join('：');
  }
  return 错误 instanceof Error ? [错误.name, 错误.message].filter(Boolean).join('：') : String(错误);
}

/** 页面打不开时放在它的位置上；外壳会隔一会儿请页面自己再读一次。 */
export function 创建加载失败视图(
  错误: unknown,
  重试: () => Promise<unknown>,
  紧凑 = false,
  页头?: 页头配置,
): HTMLElement {
  const { 标题, 说明, 能看详情 } = 说清原因(错误);
  const 按钮 = 创建按钮(翻译固定文案('重新加载'), {
    通栏: true,
    onclick: async () => {
      轻触反馈();
      按钮.disabled = true;
      // Swallowing the rejection lets the next line enable the button again after a failed retry
      // too; until then, disabled blocks a second tap.
      await 重试().catch(() => undefined);
      按钮.disabled = false;
    },
  });
  // The one-line summary is left out when the explanation already is the error's message, so the
  // same sentence isn't shown twice.
  const 视图 = 创建页面外壳(
    创建元素('section', {
      role: 'alert',
      style: 玻璃卡外观,
      children: [
        创建像素加载画布('error'),
        创建元素('h2', { style: { margin: '0', fontSize: 'var(--字号-标题)' }, children: 标题 }),
        创建元素('p', { style: { margin: '0', color: 'var(--次要文字颜色)' }, children: 说明 }),
        能看详情 && [
          有话可说(错误) &&
            错误.message !== 说明 &&
            创建元素('p', {
              style: { margin: '0', fontSize: 'var(--字号-小)', userSelect: 'text', overflowWrap: 'anywhere' },
              children: 概括错误(错误),
            }),
          创建报错详情(生成错误详情文本(错误)),
        ],
        按钮,
      ],
    }),
    紧凑,
    页头,
  );
  // 调用的人这就把它挂上去。
  setTimeout(() => 说没读全(视图));
  return 视图;
}
