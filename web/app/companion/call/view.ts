/*
 * Builds the call dialog and returns its elements together with the functions that update them.
 * The caller owns the state of the call and pushes it in: captions, sound levels, button texts and
 * the pose. What the view remembers itself is small: whether the captions are hidden, and which
 * pose image it is waiting for.
 */
import { type 素材名, 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建图标按钮, 创建按钮, 创建顶栏 } from '../../shell/kit/controls';
import { 创建线条图标, type 线条图标名 } from '../../shell/kit/line-icons';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 通话样式 } from './style';
import { 翻译固定文案 } from './texts';

/**
 * The fixed outline of the five bars. Each height is set once as --高 on its own bar, while 更新音量
 * later sets --电平 on the whole group.
 */
const 音柱高低 = [0.45, 0.8, 1, 0.7, 0.4];

/**
 * The face and the label are returned apart from the button, so icon and text can change later
 * without replacing the button and losing its listeners or focus.
 */
function 创建圆按钮(图标: 线条图标名, 文字: string) {
  const 脸 = 创建元素('span', { className: 'call-face', children: 创建线条图标(图标, 25) });
  const 标签 = 创建元素('span', { children: 文字 });
  return { 按钮: 创建元素('button', { type: 'button', className: 'call-button', children: [脸, 标签] }), 脸, 标签 };
}

const 创建音柱 = (谁: string) =>
  创建元素('div', {
    className: 'call-level',
    children: [创建元素('span', { children: 谁 }), 音柱高低.map((高) => 创建元素('i', { style: { '--高': 高 } }))],
  });

/** 只是样子，自带样式：不拨号，也不碰麦克风。除了字幕开关，按钮都等调用者来接。 */
export function 创建通话面板视图() {
  const 返回 = 创建图标按钮('chevron-down', 翻译固定文案('收起通话，返回首页'));
  const 时长 = 创建元素('p', { className: 'call-time', role: 'timer' });
  const 顶栏 = 创建顶栏({ 标题: 创建元素('div', { children: [创建元素('h1', { children: 'Mirvo' }), 时长] }) });
  // The swap goes by position: whatever 创建顶栏 puts first is replaced, so changing the order in that
  // bar would remove a different element.
  顶栏.firstElementChild?.replaceWith(返回);

  const 光环 = 创建元素('span', { className: 'call-halo' });
  const 绒豆 = 创建元素('img', { alt: '', draggable: false });
  let 要摆的: HTMLImageElement | undefined;
  const 状态 = 创建元素('p', { className: 'call-status', children: 翻译固定文案('正在呼叫 Mirvo…') });
  const 用户的话 = 创建元素('p', { className: 'call-line', tabIndex: 0, 'data-user': '' });
  const Mirvo的话 = 创建元素('p', { className: 'call-line', tabIndex: 0 });
  const 字幕区 = 创建元素('div', { className: 'call-captions', children: [用户的话, Mirvo的话] });
  const 动作槽 = 创建元素('div', { className: 'call-slot' });
  const 急救 = 创建元素('p', { className: 'call-urgent', role: 'alert' });
  const 提示 = 创建元素('p', { className: 'call-hint', role: 'status' });
  const 输出提示 = 创建元素('p', { className: 'call-hint', role: 'status' });
  const 播放声音 = 创建按钮(双语('播放声音', 'Play sound'), { 大小: '小', className: 'call-play', hidden: true });
  const [远端音柱, 本地音柱] = [创建音柱('Mirvo'), 创建音柱(双语('你', 'You'))];

  const 静音 = 创建圆按钮('mic', 翻译固定文案('静音'));
  const 开始 = 创建圆按钮('phone', '');
  const { 按钮: 字幕按钮 } = 创建圆按钮('captions', 双语('字幕', 'Captions'));
  const 按钮排 = 提示停在上面(
    创建元素('div', { className: 'call-buttons', children: [静音.按钮, 开始.按钮, 字幕按钮] }),
  );

  function 显示字幕区(显示: boolean): void {
    字幕区.hidden = !显示;
    字幕按钮.ariaLabel = 翻译固定文案(显示 ? '隐藏字幕' : '显示字幕');
  }
  字幕按钮.addEventListener('click', () => {
    轻触反馈();
    显示字幕区(Boolean(字幕区.hidden));
  });

  const 面板 = 创建元素('dialog', {
    className: 'call-panel',
    ariaLabel: 翻译固定文案('语音通话'),
    tabIndex: -1,
    children: [
      [创建页面通用样式(), 创建元素('style', { textContent: 通话样式 }), 顶栏],
      创建元素('div', {
        className: 'call-stage',
        children: 创建元素('div', { className: 'call-figure', children: [光环, 绒豆] }),
      }),
      [状态, 急救, 字幕区, 动作槽, 提示, 输出提示, 播放声音],
      创建元素('div', { className: 'call-levels', 'aria-hidden': 'true', children: [远端音柱, 本地音柱] }),
      按钮排,
    ],
  });

  // 开始 and 挂断 are one and the same button under two names; 更新开始 switches its text and data-kind.
  // Listeners added through both names would both run on one click.
  const 视图 = {
    ...{ 面板, 返回, 状态, 急救, 时长, 提示, 输出提示, 字幕区, 字幕按钮, 按钮排, 播放声音, 动作槽, 显示字幕区 },
    ...{ 静音: 静音.按钮, 开始: 开始.按钮, 挂断: 开始.按钮 },
    更新字幕(是用户: boolean, 文本: string): void {
      (是用户 ? 用户的话 : Mirvo的话).textContent = 文本;
    },
    /** 电平 0 到 255。 */
    更新音量(是本地: boolean, 电平: number): void {
      // 说话的音量大多在低处，开方以后才看得出起伏。
      const 值 = Math.sqrt(Math.min(1, Math.max(0, 电平 / 255))).toFixed(2);
      // For example 64 / 255 is about 0.251 and its root gives 0.50, while 300 is capped at 1.00
      // and a negative level becomes 0.00. The remote level also moves the halo.
      for (const 元素 of 是本地 ? [本地音柱] : [远端音柱, 光环]) 元素.style.setProperty('--电平', 值);
    },
    更新静音(文字: string, 已静音: boolean): void {
      静音.标签.textContent = 文字;
      静音.按钮.ariaLabel = 文字;
      静音.按钮.ariaPressed = String(已静音);
      静音.脸.replaceChildren(创建线条图标(已静音 ? 'mic-off' : 'mic', 25));
    },
    更新开始(文字: string, 是挂断 = false): void {
      开始.标签.textContent = 文字;
      开始.按钮.dataset.kind = 是挂断 ? 'hang-up' : 'dial';
    },
    /** 取到了才换：断着网，没摆过的姿势是一张坏掉的图。 */
    更新姿势(姿势: 素材名<'姿势'>): void {
      // If a second pose is requested while the first is loading, 要摆的 points to the second image,
      // and the first one's onload leaves the picture alone. A failed load changes nothing, so the
      // pose on show stays.
      const 图 = new Image();
      要摆的 = 图;
      图.onload = () => {
        if (要摆的 === 图) 绒豆.src = 图.src;
      };
      图.src = 素材地址('姿势', 姿势);
    },
    设置动作卡占位: (显示: boolean): void => void 面板.toggleAttribute('data-card', 显示),
  };
  // The view starts out as a call being placed: muting is disabled until the caller enables it,
  // and the middle button already hangs up.
  静音.按钮.disabled = true;
  显示字幕区(true);
  视图.更新开始(翻译固定文案('挂断'), true);
  视图.更新姿势('招手');
  return 视图;
}
