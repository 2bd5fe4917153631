/*
 * Shows a first-run page that explains the app with two sample pictures, a skin type card and a
 * product card, each beside a phone frame. Nothing is asked or saved; the page only waits for the
 * person to go on. Both pictures use the same building blocks and the stylesheet placed in the
 * page content, and they mirror each other: phone left and card right, then the other way round.
 * Screenshots and wording follow the language through 双语.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 块, 小标题, 插图 } from '../skin/controls';
import { 肤质类型表, 说 } from '../skin/types';
import { type 步骤页, 问一页 } from './parts';

/**
 * Phone and group share one grid cell, and their widths make them overlap slightly: at the full
 * 350px the phone takes 52%, or 182px, and the group 180px, 12px more than there is room for. The
 * group comes second in the markup and so lies on top. The strip under the status bar starts at
 * 21px, one pixel inside the 22px bar, so no line shows between them as the colour fades into the
 * screenshot.
 */
const 介绍样式 = css`
  .fi-stage {
    display: grid;
    width: 100%;
    max-width: 350px;
    margin-inline: auto;
  }
  .fi-stage > * {
    grid-area: 1 / 1;
  }
  /* 屏幕里是浅色的截图，所以手机不跟着主题变。 */
  .fi-phone {
    position: relative;
    box-sizing: border-box;
    width: 52%;
    height: 270px;
    overflow: hidden;
    border: 4px solid #5a3b50;
    border-bottom: 0;
    border-radius: 28px 28px 0 0;
    background: #fdf1f4;
    color: #5a3b50;
  }
  .fi-phone::after {
    content: "";
    position: absolute;
    inset: 21px 0 auto;
    height: 10px;
    background: linear-gradient(var(--状态栏色), transparent);
  }
  .fi-phone img {
    display: block;
    width: 100%;
    margin-top: 4px;
  }
  .fi-fade {
    mask: linear-gradient(#000 76%, transparent);
  }
  .fi-right {
    justify-self: end;
  }
  .fi-status {
    display: grid;
    grid-template-columns: 1fr 44px 1fr;
    place-items: center;
    height: 22px;
    background: var(--状态栏色);
    font-size: var(--字号-微);
    font-weight: 800;
  }
  .fi-status i {
    width: 44px;
    height: 12px;
    border-radius: 6px;
    background: currentColor;
  }
  .fi-status i + i {
    width: 15px;
    height: 7px;
    border-radius: 2px;
  }
  .fi-group {
    position: relative;
    align-self: center;
    width: 180px;
  }
  .fi-group.fi-right {
    padding-top: 104px;
  }
  .fi-group > img {
    position: absolute;
  }
  .fi-card {
    display: grid;
    gap: 3px;
    padding: 12px 14px;
    border: 1px solid var(--边框颜色);
    border-radius: 20px;
    background: var(--实色卡片背景);
    box-shadow: var(--柔和卡片阴影);
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    line-height: 1.5;
  }
  .fi-card b {
    color: var(--文字颜色);
    font-size: var(--字号-强调);
    line-height: 1.3;
  }
  .fi-card strong {
    color: var(--主色调);
  }
  @media (prefers-reduced-motion: no-preference) {
    .fi-group > img {
      animation: skin-float 5.6s ease-in-out infinite;
    }
    .fi-group > img:nth-child(even) {
      animation-delay: -1.4s;
    }
  }
`;

const 字 = (标签: 'span' | 'b' | 'strong', children: 子内容) => 创建元素(标签, { children });

function 创建功能介绍手机框(截图: string, 类名: string, 状态栏色: string): HTMLElement {
  // The two empty i elements are told apart by order: the first becomes the pill in the middle,
  // the second the small block on the right.
  const 手机 = 块(`fi-phone fi-fade ${类名}`, 块('fi-status', '9:41', 创建元素('i'), 创建元素('i')), 插图(截图));
  // The frame is decoration, and reading out its clock would only confuse someone using a screen
  // reader.
  手机.ariaHidden = 'true';
  // Set on the phone because both the status bar and the fading strip below it inherit the value.
  // Pass a colour that matches the top of the screenshot, or the seam shows.
  手机.style.setProperty('--状态栏色', 状态栏色);
  return 手机;
}

/**
 * Each entry is picture name, left, top and width in pixels, measured from the group's corner. The
 * group on the right keeps 104px free above its card for them, so the last star, at 84 and 22
 * wide, reaches slightly over the card's edge.
 */
const 点缀们 = [
  ['星球', 38, 0, 124],
  ['星尘', 6, 36, 24],
  ['星尘', 156, 28, 14],
  ['星尘', 150, 84, 22],
] as const;

const 创建肤质介绍插图 = (): HTMLElement =>
  块(
    'fi-stage',
    创建功能介绍手机框(双语(素材地址('介绍截图', 'guide'), 素材地址('介绍截图', 'guide-en')), '', '#f1e4fa'),
    块(
      'fi-group fi-right',
      点缀们.map(([名, 左, 上, 宽]) => {
        const 图 = 插图(素材地址('介绍点缀', 名));
        // These are direct children of the group, which the stylesheet needs: only then are they
        // positioned absolutely and set floating, every second one out of step.
        Object.assign(图.style, { left: `${左}px`, top: `${上}px`, width: `${宽}px` });
        return 图;
      }),
      块(
        'fi-card',
        字('span', [双语('你的肤质', 'Your skin type'), ' · ', 字('strong', 'OSPT')]),
        字('b', 说(肤质类型表.OSPT.标签)),
        双语(
          '偏油、容易泛红，痘消了以后印子会待上好几周的皮肤',
          'Oily and easily flushed, and marks stay for weeks after pimples clear.',
        ),
      ),
    ),
  );

/**
 * Here the phone carries fi-right and the group doesn't, so the card sits on the left and has no
 * space kept above it.
 */
const 创建计划介绍插图 = (): HTMLElement =>
  块(
    'fi-stage',
    创建功能介绍手机框(双语(素材地址('介绍截图', 'plan'), 素材地址('介绍截图', 'plan-en')), 'fi-right', '#e9d6fb'),
    块(
      'fi-group',
      块(
        'fi-card',
        字('b', 双语('烟酰胺精华', 'Niacinamide serum')),
        双语('Aqua Veil · 护肤品', 'Aqua Veil · Skincare'),
        字('strong', [双语('精华', 'Serum'), ' · ', 双语('使用方法', 'How to use')]),
        双语(
          '早晚化妆水之后使用，取 2 到 3 滴均匀涂抹全脸，轻轻按压至吸收',
          'Morning and night after toner. Apply 2 to 3 drops evenly over the face and press gently until absorbed.',
        ),
        字('strong', 双语('▼ 已确认成分', '▼ Confirmed ingredients')),
        双语('水 · 烟酰胺 · 甘油 · 泛醇', 'Water · Niacinamide · Glycerin · Panthenol'),
      ),
    ),
  );

/**
 * Passes neither 答好了 nor 保存, as there is no answer to check or store. The style element is part of
 * the content and leaves with it.
 */
export const 显示功能介绍页: 步骤页 = (容器, { 可返回 }) =>
  问一页(容器, 可返回, {
    步骤: 1,
    进度未开始: true,
    标题: 双语('我能做什么', 'What I can do'),
    姿势: 吉祥物姿势图.竖食指,
    气泡: 双语('先读懂你的皮肤，再排好每一天。比如这样：', 'I get to know your skin, then plan each day. Like this:'),
    卡内容: [
      创建元素('style', { textContent: 介绍样式 }),
      小标题(双语('一份只写给你的皮肤说明书', 'A skin guide written for you')),
      创建肤质介绍插图(),
      小标题(双语('用你手边的东西，排好每一天', 'Each day planned with what you own')),
      创建计划介绍插图(),
    ],
  });
