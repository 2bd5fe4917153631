/*
 * Shows a full-screen list of practices and starts the one the user taps. A table supplies the
 * text, the picture and a loader for every row; tapping a row runs its loader, which imports the
 * practice code on demand and yields a function that starts it on the given shadow root. The list
 * page can also be embedded by itself, while the full-screen version wraps it with a back button
 * and opens it as an interaction layer.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语, type 文案对 } from '../../../toolkit/texts/pair';
import { 创建列表行, 创建卡片, 创建按钮 } from '../../shell/kit/controls';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 教学进行中 } from '../../shell/layers/teaching';
import { 轻触再, 轻触反馈 } from '../../shell/native/haptics';
import { 打开练习会话, type 练习脚本 } from '../../shell/practice/session';
import { 翻译固定文案 } from './texts';

const 清单样式 = css`
  .tutorial-screen {
    position: fixed;
    inset: 0;
    overflow-y: auto;
    background: var(--背景颜色);
    color: var(--文字颜色);
  }
  .tutorial-column {
    display: grid;
    gap: 16px;
    max-width: 480px;
    margin: 0 auto;
    padding: calc(28px + var(--安全区顶部)) 20px calc(24px + var(--安全区底部));
  }
  .tutorial-screen h1 {
    margin: 0;
    font-size: var(--字号-大题);
    line-height: 1.3;
  }
  .tutorial-screen p {
    margin: 4px 0 18px;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
  }
  .tutorial-screen .kit-card {
    padding-block: 4px;
  }
  .tutorial-screen .kit-row {
    padding: 12px 0;
    font-weight: 700;
  }
  .tutorial-screen small {
    margin-top: 2px;
    font-weight: 400;
  }
  .tutorial-screen img {
    width: 44px;
    height: 44px;
    object-fit: contain;
  }
`;

/** `载入` 下载好练习，答的是开始它的办法。 */
type 一项 = {
  名称: Parameters<typeof 翻译固定文案>[0];
  说明: 文案对;
  图: string;
  载入: () => Promise<(根: ShadowRoot) => unknown>;
};

/**
 * Turns a bare script into the same root-taking starter that 载入 has to return, so the rows can be
 * treated alike.
 */
const 用脚本 = (标题: string, 脚本: 练习脚本) => (根: ShadowRoot) => 打开练习会话(根, 标题, 脚本);

const 练习们: 一项[] = [
  {
    名称: '饮食记录',
    说明: ['文字记餐和拍照测热量', 'Log meals by text or photo'],
    图: 素材地址('计划类别', '饮食'),
    载入: async () => (await import('../../diet/tutorial/open')).打开饮食教学练习,
  },
  {
    名称: '首页新手教学',
    说明: ['认识首页：聊天、记录和护肤计划', 'Get to know Home: chat, logs and your plan'],
    图: 素材地址('绒豆', '坐着'),
    载入: async () => 用脚本('首页新手教学', (await import('./home-script')).首页新手教学脚本),
  },
  {
    名称: '首页与护肤计划',
    说明: [
      '白绒豆带你练：打卡、没做怎么记、看进度、切换日期',
      'Your white Vorbel shows you how to check in, log what you skipped and track progress',
    ],
    图: 素材地址('说明书', '日历'),
    载入: async () => 用脚本('首页与护肤计划', (await import('./plan-script')).首页与护肤计划练习),
  },
  {
    名称: '电话',
    说明: ['静音、字幕和挂断', 'Mute, captions and ending a call'],
    图: 素材地址('绒豆', '微笑'),
    载入: async () => 用脚本('电话', (await import('./call-script')).电话练习脚本),
  },
  {
    名称: '记忆宇宙',
    说明: ['记忆怎么来，再试试管理星球', 'See and manage your memories'],
    图: 素材地址('记忆星球', '丁香'),
    载入: async () => 用脚本('记忆宇宙', (await import('../../companion/memory/practice')).记忆宇宙练习),
  },
  {
    名称: '装备',
    说明: ['从首页打开护肤品，拍照入库、标记已用和编辑资料', 'Add products by photo and edit their details'],
    图: 素材地址('清单', '面霜'),
    载入: async () => 用脚本('装备', (await import('../../diet/shelf/practice')).装备练习),
  },
];

export function 创建练习选择页(根: ShadowRoot): HTMLElement {
  const 标题 = 翻译固定文案('选一个，跟着练一次');
  const 页 = 创建元素('section', { ariaLabel: 标题 });
  const 建一行 = ({ 名称, 说明, 图, 载入 }: 一项) => {
    const 点击 = async () => {
      轻触反馈();
      try {
        const 开始 = await 载入();
        // The download can take a while: if the list has been taken off the page or another lesson
        // has begun by then, the late result is dropped without a message.
        if (页.isConnected && !教学进行中()) await 开始(根);
      } catch (错误) {
        // Both a failed import and a start that throws or rejects end up here; tapping the row
        // again calls 载入 anew.
        void 获得网页日志().warn('练习没有打开', 错误);
        显示短提示(翻译固定文案('练习暂时没打开'));
      }
    };
    const 行 = 创建列表行({
      标题: 翻译固定文案(名称),
      说明: 双语(...说明),
      开头: 创建元素('img', { src: 图, alt: '' }),
      点击,
    });
    行.ariaLabel = 双语(`练习${名称}`, `Practice ${翻译固定文案(名称)}`);
    return 行;
  };
  页.append(
    创建元素('h1', { children: 标题 }),
    创建元素('p', { children: 翻译固定文案('选一件想学的，边点边会。') }),
    创建卡片(练习们.map(建一行)),
  );
  return 页;
}

export function 打开教学清单(根: ShadowRoot): void {
  // A second open on the same root would stack two lists, so an existing screen ends the call.
  if (根.querySelector('.tutorial-screen')) return;
  const 返回 = 创建按钮(翻译固定文案('返回首页'), {
    种类: '次要',
    onclick: 轻触再(() => 关闭交互层(屏)),
  });
  const 屏: HTMLElement = 创建元素('section', {
    className: 'tutorial-screen',
    ariaLabel: 翻译固定文案('教学清单'),
    children: [
      创建页面通用样式(),
      创建元素('style', { textContent: 清单样式 }),
      创建元素('div', { className: 'tutorial-column', children: [创建练习选择页(根), 返回] }),
    ],
  });
  打开交互层(根, 屏, 屏, 'detail');
}
