/*
 * Shows a full-screen comic inside the memory practice and answers whether the person goes on. The
 * practice guide leaves the stage first, the overlay opens, and a promise waits for the button or
 * for the practice to be cleaned up. Either way the overlay is closed before returning, and the
 * guide is reactivated only when the person continues. If the picture fails to load, the practice
 * can still go on.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 带上固定词条 } from '../../../toolkit/texts';
import { 用到才教词条 } from '../../../toolkit/texts/tables/first-use';
import { 创建卡片, 创建按钮 } from '../../shell/kit/controls';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import type { 练习会话 } from '../../shell/practice/session';

const { 翻译固定文案 } = 带上固定词条(用到才教词条);

/**
 * The first grid row may shrink to zero, so the pages scroll inside it and the button stays in
 * view. The `[hidden]` rule is there because an author `display` value, such as the one on images
 * in the card, would otherwise beat the browser's own hidden style.
 */
const 漫画样式 = css`
  .memory-comic {
    position: fixed;
    inset: 0;
    background: rgb(20 14 36 / 60%);
    -webkit-backdrop-filter: blur(12px);
    backdrop-filter: blur(12px);
  }
  /* 按钮在漫画下面，不压着它。 */
  .memory-comic > div {
    display: grid;
    grid-template-rows: minmax(0, 1fr) auto;
    gap: 14px;
    box-sizing: border-box;
    max-width: 440px;
    height: 100%;
    margin: 0 auto;
    padding: calc(12px + var(--安全区顶部)) 20px calc(16px + var(--安全区底部));
  }
  .memory-comic-pages {
    display: grid;
    align-content: start;
    gap: 14px;
    overflow-y: auto;
    overscroll-behavior: contain;
    border-radius: 24px;
  }
  .memory-comic-pages > img {
    width: 100%;
    height: auto;
    border-radius: 24px;
  }
  .memory-comic [role="status"] {
    color: var(--文字颜色);
    text-align: center;
  }
  .memory-comic [lang] {
    color: var(--文字颜色);
  }
  .memory-comic [lang] img {
    display: block;
    margin: 0 auto;
  }
  .memory-comic [hidden] {
    display: none;
  }
`;

const 英文转述 = [
  'One day you mention that you like a walk after work.',
  'Mirvo picks out the details worth remembering. Not every message becomes a memory.',
  'Those details become planets in your memory universe, each holding one memory.',
  'Next, this practice shows how to mark a memory as important, delete it, and undo the deletion.',
];

const 创建转述卡 = () =>
  创建卡片(
    [
      创建元素('img', { src: 素材地址('绒豆', '捧星'), alt: 'Mirvo holding a star', width: 140 }),
      创建元素('h2', { children: 'How a moment becomes a memory' }),
      英文转述.map((一段) => 创建元素('p', { children: 一段 })),
    ],
    { lang: 'en' },
  );

/** 答 false：人离开了练习。 */
export async function 打开记忆来源漫画(练习: 练习会话): Promise<boolean> {
  // Nothing has been opened yet at this point, so there is nothing to undo on false.
  if (!(await 练习.指引.退场())) return false;
  练习.指引.挂起操作限制();
  const 英文 = 获得当前语言() === 'en-US';
  const 状态 = 创建元素('div', { className: 'kit-card', role: 'status', children: 翻译固定文案('漫画加载中…') });
  const 按钮 = 创建按钮(翻译固定文案('去看看这颗星球'), { 大小: '大', 通栏: true });
  // Width and height give the browser the 727:2163 ratio, so space is kept before the picture
  // arrives.
  const 漫画: HTMLImageElement = 创建元素('img', {
    ...{ width: 727, height: 2163, draggable: false, src: 素材地址('记忆漫画', 英文 ? '英文' : '中文') },
    alt: 翻译固定文案(
      '记忆来源漫画：聊天中说喜欢下班后散步，Mirvo 整理值得记住的信息，并非每句话都会保存。整理后的信息成为记忆宇宙中的星球，每颗星球藏着一条记忆。',
    ),
    onload: () => Object.assign(状态, { hidden: true }),
    onerror: () => {
      // The status card stays visible here, since just onload hides it. 各页 is declared later but
      // exists by the time a load event fires. English readers also get the story as text.
      漫画.hidden = true;
      if (英文) 各页.append(创建转述卡());
      状态.textContent = 翻译固定文案('漫画暂时加载失败，可以继续星球练习。');
      按钮.textContent = 翻译固定文案('继续星球练习');
    },
  });
  const 各页 = 创建元素('div', { className: 'memory-comic-pages', tabIndex: 0, children: [状态, 漫画] });
  const 内容 = 创建元素('div', { children: [各页, 按钮] });
  const 遮罩 = 创建元素('section', {
    className: 'memory-comic',
    ariaLabel: 翻译固定文案('记忆来源漫画'),
    children: [创建元素('style', { textContent: 漫画样式 }), 内容],
  });
  // The first answer wins, and later calls to 答 do nothing. Closing the layer does not answer
  // directly: it calls 练习.退出(), and false comes from the cleanup callback.
  const 往下走 = await new Promise<boolean>((答) => {
    按钮.onclick = () => 答(true);
    练习.清理(() => 答(false));
    打开交互层(练习.宿主, 遮罩, 内容, 'confirm', () => 练习.退出());
  });
  关闭交互层(遮罩, true);
  if (往下走) 练习.指引.激活();
  return 往下走;
}
