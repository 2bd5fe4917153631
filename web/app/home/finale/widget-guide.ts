/*
 * Guides the user through putting the app's widget on the home screen. A first screen offers to
 * start, skip or, outside Harmony, notice that the widget is already there; the step page then
 * changes picture, text and buttons in place. App foreground events drive the later part: after
 * the user has gone to the home screen and come back, the guide asks whether it worked and may
 * check. On iOS a native tutorial is prepared, started and stopped alongside these steps.
 */
import { App } from '@capacitor/app';
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 减弱动效中, 等待动画 } from '../../shell/layers/motion';
import { 查询护肤组件已添加 } from '../../shell/native/device';
import { 轻触反馈 } from '../../shell/native/haptics';
import { VorbelWidgets, type 原生平台, 读取原生平台 } from '../../shell/native/plugins';
import { 创建引导步骤按钮, 创建引导页, type 引导按钮, 盖上 } from './guide-page';
import { 翻译固定文案 } from './texts';
import { 组件引导插图样式 } from './widget-picture-style';
import { 创建示意图, type 示意图键, 第一天样机 } from './widget-pictures';

type 教学步骤 = 'step1' | 'step2' | 'step3';
type 步骤 = 教学步骤 | 'back' | 'notfound';
type 一幕 = [图: 示意图键, 中文: string, 英文: string];

const 长按桌面: 一幕 = [1, '长按桌面\n空白的地方', 'Long-press an empty spot on your home screen'];
const 组件引导步骤文案: Record<原生平台, Record<教学步骤, 一幕>> = {
  ios: {
    step1: 长按桌面,
    step2: [2, '点左上角的\n「编辑」，再点\n「添加小组件」', 'Tap "Edit" at the top left, then "Add Widget"'],
    step3: [3, '搜「绒豆协议」，\n点「添加小组件」', 'Search "Mirvo", tap "Add Widget"'],
  },
  android: {
    step1: 长按桌面,
    step2: [
      'a2',
      '点「小组件」，\n有的手机叫「窗口\n小工具」或「卡片」',
      'Tap "Widgets" (some phones call it "Gadgets" or "Cards")',
    ],
    step3: ['a3', '找到「绒豆协议」，\n把它拖到桌面上', 'Find "Mirvo" and drag it onto your home screen'],
  },
  harmony: {
    step1: ['h1', '在桌面上长按\n「绒豆协议」的图标', 'Long-press the Mirvo icon on your home screen'],
    step2: ['h2', '点「服务卡片」', 'Tap "Service Cards"'],
    step3: ['h3', '选好卡片，点\n「添加到桌面」', 'Pick a card, then tap "Add to Desktop"'],
  },
};
const 回来以后: Record<'back' | 'notfound', 一幕> = {
  back: ['back', '放好了吗？', 'All set?'],
  notfound: ['empty', '好像还没放上去，\n要再看一遍吗？', "I don't see it there yet. Want to watch again?"],
};

/**
 * Starting from a resolved promise means a synchronous throw in the call is caught too. Failures
 * are logged and become undefined, so callers need no catch.
 */
const 试 = <T>(调用: () => Promise<T>, 失败: string): Promise<T | undefined> =>
  Promise.resolve()
    .then(调用)
    .catch((错误: unknown) => void 获得网页日志().warn(失败, 错误));

/**
 * Called on every step change and again on return to the foreground, but it acts only on the last
 * iOS step.
 */
function 准备组件教学(系统: 原生平台, 步: 步骤): void {
  if (系统 === 'ios' && 步 === 'step3')
    void 试(() => VorbelWidgets.prepareTutorial(), '准备组件教学失败（旧包可忽略）');
}

function 结束组件教学(系统: 原生平台): void {
  if (系统 === 'ios') void 试(() => VorbelWidgets.stopTutorial(), '结束组件教学失败');
}

/** 答手机有没有照办。 */
const 去桌面方式: Record<原生平台, () => Promise<boolean | undefined>> = {
  ios: () => 试(async () => (await VorbelWidgets.startTutorial()).started, '开始组件教学失败'),
  android: () => 试(async () => (await VorbelWidgets.goHome()).ok, '回到手机桌面失败'),
  harmony: async () => false,
};

/**
 * data-text holds the target, not what is on screen. If B and then C are requested within the 120
 * ms fade, both calls write C, so an older call cannot bring back stale text.
 */
async function 换字(节点: HTMLElement, 文字: string, 动画: boolean): Promise<void> {
  if ((节点.dataset.text ?? 节点.textContent) === 文字) return;
  节点.dataset.text = 文字;
  if (动画) await 等待动画(节点.animate({ opacity: [1, 0] }, 120));
  节点.textContent = 节点.dataset.text;
  if (动画) 节点.animate({ opacity: [0, 1] }, 200);
}

/**
 * The children are copied first because removal changes the live collection. Old and new pictures
 * overlap while they cross-fade, and the forwards fill keeps the old one invisible until it is
 * removed.
 */
function 切换示意图(图区: HTMLElement, 键: 示意图键, 动画: boolean): void {
  for (const 旧 of [...图区.children]) {
    if (动画) void 等待动画(旧.animate({ opacity: 0 }, { duration: 180, fill: 'forwards' })).then(() => 旧.remove());
    else 旧.remove();
  }
  const 新 = 图区.appendChild(创建元素('div', { 'aria-hidden': 'true', children: 创建示意图(键) }));
  if (动画) 新.animate({ opacity: [0, 1] }, { duration: 220, easing: 'ease-out' });
}

export function 运行组件引导步骤页(
  宿主: HTMLElement,
  系统: 原生平台,
  首屏: Element[] = [],
): Promise<'完成' | '先这样'> {
  return new Promise((答) => {
    const { 页, 文字节点, 图区, 提示行, 按钮区 } = 创建引导页('');
    let 当前: 步骤 = 'step1';
    // These flags separate a trip made after tapping the button from any other app switch. The tap
    // sets [true, false], going to the background makes it [true, true], and coming back resets
    // both and asks the question.
    let [已点去桌面, 已离开过, 已结束] = [false, false, false];
    let 提示计时: ReturnType<typeof setTimeout> | undefined;

    // If registration fails the guide still opens, but coming back no longer brings up the
    // question.
    const 监听 = 试(
      () => App.addListener('appStateChange', ({ isActive }) => 前后台变了(isActive)),
      '监听前台切换失败',
    );

    // Safe to call repeatedly: the first result wins. The listener is removed through its promise,
    // which also covers ending before registration has completed.
    function 结束(结果: '完成' | '先这样'): void {
      if (已结束) return;
      已结束 = true;
      clearTimeout(提示计时);
      void 监听.then((句柄) => 句柄?.remove());
      结束组件教学(系统);
      答(结果);
    }

    function 前后台变了(在前台: boolean): void {
      // If the host was cleared from outside, the next app switch ends the guide and releases the
      // listener.
      if (!页.isConnected) 结束('先这样');
      if (已结束) return;
      if (!在前台) {
        已离开过 = true;
        clearTimeout(提示计时);
        // Leaving without having tapped the button stops the iOS tutorial; the branch below
        // prepares it again on return.
        if (!已点去桌面) 结束组件教学(系统);
      } else if (!已点去桌面) 准备组件教学(系统, 当前);
      else if (已离开过) {
        [已点去桌面, 已离开过] = [false, false];
        结束组件教学(系统);
        显示引导步骤('back');
      }
    }

    const 提示 = (文字: string) => 提示行.replaceChildren(文字);

    async function 执行去桌面(): Promise<void> {
      // Set before the native call, because the app may go to the background while that call is
      // still pending.
      [已点去桌面, 已离开过] = [true, false];
      const 办了 = await 去桌面方式[系统]();
      // After the wait the hint is pointless if the guide has ended, the user has left or another
      // step is showing.
      if (已结束 || 已离开过 || 当前 !== 'step3') return;
      clearTimeout(提示计时);
      // When the phone complied, the hint waits a second and leaving cancels it, so it shows only
      // if the app is still in front. Otherwise it appears at once.
      if (办了) 提示计时 = setTimeout(() => 提示(翻译固定文案('现在回到桌面')), 1000);
      else 提示(翻译固定文案(系统 === 'ios' ? '教学小窗没打开，直接回到桌面照着做就行' : '现在回到桌面'));
    }

    async function 检查(): Promise<void> {
      // The end call guards itself; the step change needs its own check, since the guide may have
      // ended during the lookup.
      if (系统 === 'harmony' || (await 查询护肤组件已添加())) 结束('完成');
      else if (!已结束) 显示引导步骤('notfound');
    }

    const 下一步 = (步: 步骤): 引导按钮 => [翻译固定文案('下一步'), () => 显示引导步骤(步)];
    const 再看: 引导按钮 = [翻译固定文案('再看一遍'), () => 显示引导步骤('step1')];
    const 按钮表: Record<步骤, [引导按钮, 引导按钮?]> = {
      step1: [下一步('step2')],
      step2: [下一步('step3')],
      step3: [
        [翻译固定文案('去桌面'), () => void 执行去桌面()],
        [翻译固定文案('下次再说'), () => 结束('先这样')],
      ],
      back: [[翻译固定文案('放好了'), () => void 检查()], 再看],
      notfound: [再看, [翻译固定文案('先这样'), () => 结束('先这样')]],
    };

    function 显示引导步骤(步: 步骤, 动画 = !减弱动效中()): void {
      当前 = 步;
      // Merges the platform's three scenes with the two shared ones, so any step can be looked up
      // in one object.
      const [图, 中文, 英文] = { ...组件引导步骤文案[系统], ...回来以后 }[步];
      准备组件教学(系统, 步);
      提示行.replaceChildren();
      void 换字(文字节点, 双语(中文, 英文), 动画);
      切换示意图(图区, 图, 动画);
      // Replacing the buttons would drop keyboard focus, so it moves to the new first button, but
      // only if it was inside the area before.
      const 有焦点 = 按钮区.matches(':focus-within');
      按钮区.replaceChildren(...创建引导步骤按钮(...按钮表[步]));
      if (有焦点) 按钮区.querySelector('button')?.focus();
    }

    页.append(创建元素('style', { textContent: 组件引导插图样式 }));
    // The first step is filled in without animation before the page is mounted, so it enters
    // complete. The first screen goes only after the new page has been appended.
    显示引导步骤('step1', false);
    void 盖上(宿主, 页);
    for (const 元素 of 首屏) 元素.remove();
  });
}

function 组件引导首屏(宿主: HTMLElement, 系统: 原生平台): Promise<'下次再说' | '已添加' | '看教学'> {
  return new Promise((答) => {
    // Harmony skips the lookup and goes straight to the steps.
    const 开始 = async () => 答(系统 !== 'harmony' && (await 查询护肤组件已添加()) ? '已添加' : '看教学');
    const { 页 } = 创建引导页(
      双语('把我放到桌面上，\n每天都能见面', 'Put me on your home screen'),
      [
        第一天样机(168, 双语('今天也加油', 'You got this')),
        创建元素('p', {
          children: 双语('不用打开应用，也看得到坚持了几天。', 'See your streak without opening the app.'),
        }),
      ],
      创建引导步骤按钮(
        [双语('添加到桌面', 'Add to home screen'), () => void 开始()],
        [翻译固定文案('下次再说'), () => 答('下次再说')],
      ),
    );
    void 盖上(宿主, 页);
  });
}

/** 结束后页面留在宿主里，由宿主的主人收走。宿主里要有页面通用样式。 */
export async function 运行桌面组件引导(宿主: HTMLElement, 系统 = 读取原生平台()): Promise<void> {
  if (!系统) throw new Error('网页环境不支持桌面组件引导');
  // Remembers what was already in the host, so only pages added by the first screen are removed,
  // not the earlier closing pages beneath.
  const 原有的 = new Set(宿主.children);
  const 回答 = await 组件引导首屏(宿主, 系统);
  if (回答 === '看教学')
    await 运行组件引导步骤页(
      宿主,
      系统,
      [...宿主.children].filter((子) => !原有的.has(子)),
    );
  // The haptic and toast belong to a widget found on the first screen; finishing or leaving the
  // steps ends here quietly.
  if (回答 !== '已添加') return;
  轻触反馈();
  显示短提示(双语('已添加到桌面', 'Added to your home screen'));
}
