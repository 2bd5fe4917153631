/*
 * Shows a legal document in a full-screen dialog with a back button. The short address is first
 * mapped to a page in the current language, then the dialog opens with a loading notice while a
 * probe request runs. Only when the probe succeeds is the iframe added; otherwise the notice turns
 * into an error text.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得API资源地址 } from '../../../toolkit/request/authorized-images';
import { 翻译固定文案, 翻译脚本或保留输入 } from '../../../toolkit/texts';
import { 关闭交互层, 打开交互层 } from '../layers/interaction-layer';
import { 轻触再 } from '../native/haptics';

const 加载时限 = 10_000;

const 外框 = {
  display: 'grid',
  gridTemplateRows: 'auto 1fr',
  width: '100%',
  height: '100dvh',
  maxWidth: 'none',
  maxHeight: 'none',
  margin: '0',
  padding: '0',
  border: '0',
  background: 'var(--实色卡片背景)',
  color: 'var(--文字颜色)',
} satisfies 样式;
/**
 * Equal outer columns keep the title centred; the empty span in the header fills the third one.
 */
const 页头 = {
  display: 'grid',
  gridTemplateColumns: '1fr auto 1fr',
  alignItems: 'center',
  padding: 'calc(var(--安全区顶部) + 4px) 8px 4px',
  borderBottom: '1px solid var(--边框颜色)',
} satisfies 样式;
const 返回外观 = {
  justifySelf: 'start',
  minHeight: '44px',
  padding: '0 12px',
  border: '0',
  background: 'none',
  color: 'inherit',
  font: 'inherit',
  cursor: 'pointer',
} satisfies 样式;
/**
 * The notice and the iframe share one grid cell, so adding the frame does not push the notice
 * aside.
 */
const 叠放 = { gridArea: '1 / 1' } satisfies 样式;

export function 协议文档地址(地址: string): string {
  // With English active, /privacy#experience-improvement becomes the resource address of
  // /privacy/en plus the same fragment. Whatever follows the matched prefix is dropped, so
  // /terms/en leads to /terms in Chinese.
  const [路径 = '', 片段] = 地址.split('#');
  const 文档 = ['/terms', '/privacy'].find((前缀) => 路径.startsWith(前缀));
  // Addresses outside the two documents pass through untouched.
  if (!文档) return 地址;
  const 语言 = 获得当前语言() === 'en-US' ? '/en' : '';
  return 获得API资源地址(`${文档}${语言}`) + (片段 ? `#${片段}` : '');
}

/** 网页框加载失败时不出声，所以先问一声文档在不在。 */
async function 文档在(地址: string): Promise<boolean> {
  // Both attempts share this signal, so the ten seconds cover them together and a timeout in the
  // first makes the second fail at once.
  const signal = AbortSignal.timeout(加载时限);
  // 手机里服务是另一个来源，可能不让读回答：那就只问够不够得着。
  const 回答 = await fetch(地址, { signal })
    .catch(() => fetch(地址, { signal, mode: 'no-cors' }))
    .catch(() => null);
  // A no-cors answer is opaque and its ok is false, so it is accepted by type; that shows the
  // server answered, not that the page exists.
  return 回答 !== null && (回答.ok || 回答.type === 'opaque');
}

/** 全屏看用户协议或隐私政策。 */
export function 打开协议文档(宿主: HTMLElement | ShadowRoot, 标题键: string, 地址: string): void {
  const 标题 = 翻译脚本或保留输入(标题键);
  const 完整地址 = 协议文档地址(地址);
  const 提示 = 创建元素('p', {
    role: 'status',
    style: { ...叠放, placeSelf: 'center', margin: '24px', color: 'var(--次要文字颜色)' },
    children: 翻译固定文案('正在加载协议内容…'),
  });
  const 内容 = 创建元素('div', { style: { display: 'grid', minHeight: '0' }, children: 提示 });
  const 层: HTMLDialogElement = 创建元素('dialog', {
    ariaLabel: 标题,
    style: 外框,
    children: [
      创建元素('header', {
        style: 页头,
        children: [
          创建元素('button', {
            style: 返回外观,
            onclick: 轻触再(() => 关闭交互层(层)),
            children: `← ${翻译固定文案('返回')}`,
          }),
          创建元素('b', { children: 标题 }),
          创建元素('span'),
        ],
      }),
      内容,
    ],
  });
  // Opened before the probe starts, so the back button is there during a slow wait.
  打开交互层(宿主, 层, 层, 'detail');
  void 文档在(完整地址).then((在) => {
    if (!在) {
      提示.textContent = 翻译固定文案('协议内容加载失败，请检查网络后重试。');
      return;
    }
    内容.append(
      创建元素('iframe', {
        title: 标题,
        src: 完整地址,
        style: { ...叠放, width: '100%', height: '100%', border: '0', background: 'transparent' },
        onload: () => 提示.remove(),
      }),
    );
  });
}
