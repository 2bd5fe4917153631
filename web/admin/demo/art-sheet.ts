/*
 * Lays out the assets family by family, each family in a section of its own. Sound families become
 * buttons that play through one shared player; the rest are drawn twice, on the light and on the
 * dark background. The tables at the top hold what differs by family, such as width or backing,
 * and families absent from them get the defaults.
 */
import { 身体底色 } from '../../app/shell/three/outline';
import { 列出素材, 素材地址, 素材族们, type 素材族名, 素材路径 } from '../../toolkit/assets';
import { 声音时长 } from '../../toolkit/assets/sound-lengths';
import { 创建元素, type 样式, 组件基类 } from '../../toolkit/base';
import { 普通按钮 } from '../../toolkit/buttons';
import { 设计变量 } from '../../toolkit/look/tokens';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建小节, 创建横排, 创建竖排, 创建等宽网格 } from './layout';

/** 每一族在页面上的显示宽度；没写的按 56 像素。 */
const 显示宽: Partial<Record<素材族名, number>> = {
  五官: 85,
  符号: 44,
  品牌: 90,
  底栏: 26,
  绒豆: 112,
  姿势: 150,
  睡眠质量: 72,
  像素: 480,
  肤质图鉴: 220,
  肤况: 110,
  小窝房间: 180,
  小窝点击图: 180,
};
/** 五官从不直接放在页面的底色上。 */
const 衬底: Partial<Record<素材族名, 样式>> = { 五官: { background: 身体底色, borderRadius: 'var(--圆角-中)' } };
/** 单色的图，暗色主题里由页面换色。 */
const 单色族 = new Set<素材族名>(['品牌', '底栏']);
/**
 * Decides between play buttons and pictures. A new sound family must be added here, or its files
 * would be put into img elements.
 */
const 声音族 = new Set<素材族名>(['短音', '长音', '音乐']);

const 图格: 样式 = { display: 'grid', justifyItems: 'center', gap: 'var(--间距-1)', fontSize: 'var(--字号-小)' };
const 底板: 样式 = { padding: 'var(--间距-4)', borderRadius: 'var(--圆角-中)' };

/** 全部画出来的东西，按显示大小摆在浅色和暗色的底上。 */
export class 美术总览 extends 组件基类 {
  static {
    组件基类.注册组件('vorbel-art-sheet', 美术总览);
  }

  protected override 当加载时(): void {
    // One player serves all the buttons, so starting a sound replaces the one before. It is not in
    // the document and would play on after the page is left, hence the pause on cleanup.
    const 播放器 = new Audio();
    this.注册清理(() => 播放器.pause());
    const 播放 = (地址: string) => {
      播放器.src = 地址;
      return 播放器.play();
    };
    this.shadow.append(
      创建竖排(
        素材族们.map((族) => 创建小节(族, null, 声音族.has(族) ? 创建声音们(族, 播放) : 创建双底(族))),
        'var(--间距-5)',
      ),
    );
  }
}

/**
 * Theme 0 is light and 1 is dark; the same numbers index the pairs in 设计变量.
 */
function 创建双底(族: 素材族名): HTMLElement {
  return 创建等宽网格(
    '320px',
    ([0, 1] as const).map((主题) =>
      创建元素('div', {
        style: { ...底板, background: 取色('--背景颜色', 主题), color: 取色('--次要文字颜色', 主题) },
        children: 创建横排(列出素材(族).map((名) => 创建图格(族, 名, 主题))),
      }),
    ),
  );
}

/** 两个主题同时摆出来，所以直接取表里的值。 */
function 取色(变量: keyof typeof 设计变量, 主题: 0 | 1): string {
  // A plain string holds for both themes. A pair is read by theme, and a missing entry becomes an
  // empty string.
  const 值 = 设计变量[变量];
  return typeof 值 === 'string' ? 值 : (值[主题] ?? '');
}

/**
 * A family without an entry in 显示宽 is 56px wide, and a narrow screen can shrink any picture. In
 * the dark theme brightness(0) makes a single-colour picture black and invert(0.85) then lifts it
 * to a light grey, about 217 of 255.
 */
function 创建图格(族: 素材族名, 名: string, 主题: 0 | 1): HTMLElement {
  return 创建元素('figure', {
    style: { ...图格, margin: '0' },
    children: [
      创建元素('img', {
        src: 素材地址(族, 名 as never),
        alt: '',
        loading: 'lazy',
        style: {
          width: `${显示宽[族] ?? 56}px`,
          maxWidth: '100%',
          ...衬底[族],
          ...(主题 === 1 && 单色族.has(族) && { filter: 'brightness(0) invert(0.85)' }),
        },
      }),
      创建元素('figcaption', { children: 名 }),
    ],
  });
}

function 创建声音们(族: 素材族名, 播放: (地址: string) => Promise<void>): HTMLElement {
  return 创建横排(
    列出素材(族).map((名) => {
      // Lengths are looked up by the asset's path, while playing needs its address. The casts are
      // there because the type of 名 depends on a family known only at run time.
      const 毫秒 = 声音时长[素材路径(族, 名 as never)];
      return new 普通按钮({
        文本: `${名} · ${毫秒} ${双语('毫秒', 'ms')}`,
        尺寸: '紧凑',
        点击处理函数: () => 播放(素材地址(族, 名 as never)),
      });
    }),
  );
}
