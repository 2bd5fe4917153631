/*
 * Draws the admin start page: a title, links to the management pages and, where there is a remote
 * service, the settings cards. The page is put together in 当加载时 and holds no state; each card then
 * loads and saves its own data.
 */
import { css, 创建元素, 应用样式, type 样式, 组件基类 } from '../../toolkit/base';
import { 有远端服务 } from '../../toolkit/contracts/settings';
import { 说明书设置卡 } from './manual-settings';
import { 应用更新设置卡 } from './update-settings';

/**
 * The addresses are relative, so they resolve against the address of the page that shows this
 * component.
 */
const 入口们: readonly [文本: string, 地址: string][] = [
  ['运营数据', 'dashboard.html'],
  ['数据库管理', 'admin-sqlite.html'],
  ['任务管理', 'admin-job.html'],
  ['日志管理', 'admin-log.html'],
];

const 外框样式: 样式 = {
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: '20px',
  boxSizing: 'border-box',
  minHeight: '100dvh',
  padding: 'var(--间距-5) var(--间距-4)',
  background: 'var(--背景颜色)',
};

/**
 * These rules go into the shadow root, so the bare nav and a selectors don't touch links elsewhere
 * on the page. At 480px or less, the four links become two rows of two.
 */
const 入口样式 = css`
  nav {
    display: flex;
    flex-wrap: wrap;
    justify-content: center;
    gap: var(--间距-3);
  }
  a {
    display: inline-flex;
    align-items: center;
    min-height: 48px;
    padding: 0 var(--间距-5);
    border-radius: var(--圆角-中);
    background: var(--主要按钮背景);
    color: var(--主要按钮文字);
    font-size: 16px;
    font-weight: 600;
    text-decoration: none;
    transition: filter var(--动画-快);
  }
  @media (hover: hover) {
    a:hover {
      filter: brightness(0.96);
    }
  }
  @media (max-width: 480px) {
    nav {
      display: grid;
      grid-template-columns: 1fr 1fr;
      width: 100%;
    }
    a {
      justify-content: center;
    }
  }
`;

/** 管理员从这里去各个管理页面，也在这里改应用的设置。 */
export class 管理中心组件 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-admin', 管理中心组件);
  }

  protected override 当加载时(): void {
    // A custom element is inline by default and wouldn't fill the width.
    应用样式(this, { display: 'block' });
    // The cards read from and save to the service, so without one they aren't even created.
    const 设置卡们 = 有远端服务 ? [new 应用更新设置卡(), new 说明书设置卡()] : [];
    // The main element centres its children, which would shrink a card to its content; the full
    // width prevents that, up to 860px.
    for (const 卡 of 设置卡们) 应用样式(卡, { display: 'block', width: '100%', maxWidth: '860px' });
    this.shadow.append(
      创建元素('style', { textContent: 入口样式 }),
      创建元素('main', {
        style: 外框样式,
        children: [
          创建元素('h1', { style: { margin: '0', fontSize: '28px' }, children: '管理中心' }),
          创建元素('nav', { children: 入口们.map(创建入口) }),
          ...设置卡们,
        ],
      }),
    );
  }
}

/**
 * The opened page gets no window.opener and no referrer.
 */
function 创建入口([文本, 地址]: readonly [string, string]): HTMLElement {
  return 创建元素('a', { href: 地址, target: '_blank', rel: 'noopener noreferrer', children: 文本 });
}
