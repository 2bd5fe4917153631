import { 创建元素 } from '../../../toolkit/base';
import { 登记模态对话框, 通知模态对话框关闭 } from '../../../toolkit/overlay/modal-registry';
import { 选择语言文案 } from '../../../toolkit/texts';
import { 减弱动效中 } from '../motion';
import { 播放交互层动画, 淡化 } from './layer-animation';
import { 交互层列表, type 交互层形式, 交互层接口, 交互层表, type 交互层记录, type 交互层钩子 } from './layer-records';

const 全屏 = {
  position: 'fixed',
  inset: '0',
  margin: '0',
  padding: '0',
  border: '0',
  width: '100%',
  height: '100%',
  maxWidth: 'none',
  maxHeight: 'none',
  background: 'transparent',
  color: 'inherit',
  overflow: 'hidden',
};

const 层规则 = `
.vorbel-interaction-layer, .vorbel-interaction-layer * { -webkit-tap-highlight-color: transparent; }
.vorbel-interaction-layer:focus { outline: none; }
.vorbel-interaction-layer::backdrop { background: rgba(0, 0, 0, .32); animation: vorbel-backdrop-in 240ms ease-out; }
.vorbel-interaction-layer:is([data-wrapped="true"], [data-interaction="detail"])::backdrop { background: transparent; }
.vorbel-interaction-layer[data-closing="true"]::backdrop { animation: vorbel-backdrop-out 240ms ease-in forwards; }
@keyframes vorbel-backdrop-in { from { opacity: 0; } }
@keyframes vorbel-backdrop-out { to { opacity: 0; } }
@media (prefers-reduced-motion: reduce) { .vorbel-interaction-layer::backdrop { animation: none !important; } }`;

function 在文档中(根: HTMLElement | ShadowRoot): boolean {
  return 根 instanceof ShadowRoot ? 根.host.isConnected : 根.isConnected;
}

/** 有自己对话框的层直接用它，其余的包上一个铺满屏幕的。 */
function 取得对话框(层: HTMLElement, 内容: HTMLElement, 形式: 交互层形式): HTMLDialogElement {
  if (层 instanceof HTMLDialogElement) return 层;
  const 名称 =
    层.ariaLabel ??
    内容.ariaLabel ??
    (形式 === 'detail'
      ? 选择语言文案(
          () => '详情页面',
          () => 'Details',
        )
      : 选择语言文案(
          () => '操作面板',
          () => 'Actions',
        ));
  const 对话框 = 创建元素('dialog', { 'aria-label': 名称, 'data-wrapped': 'true', style: 全屏, children: 层 });
  if (层.getAttribute('role') === 'dialog') 层.setAttribute('role', 'presentation');
  return 对话框;
}

export function 打开交互层(
  根: HTMLElement | ShadowRoot,
  层: HTMLElement,
  内容: HTMLElement,
  形式: 交互层形式,
  请求关闭: () => void = () => 关闭交互层(层),
  允许关闭: () => boolean = () => true,
): void {
  if (交互层表.has(层) || !在文档中(根)) return;
  for (const 记录 of 交互层列表.filter(({ 对话框, 挂起 }) => !对话框.isConnected && !挂起)) 移出列表(记录);
  const 对话框 = 取得对话框(层, 内容, 形式);
  对话框.classList.add('vorbel-interaction-layer');
  对话框.dataset.interaction = 形式;
  对话框.setAttribute('autofocus', '');
  对话框.tabIndex = -1;
  对话框.append(创建元素('style', { textContent: 层规则 }));
  const 记录: 交互层记录 = {
    层,
    对话框,
    内容,
    形式,
    请求关闭,
    允许关闭,
    正在关闭: false,
    关闭后: [],
    挂起: false,
    导航: null,
  };
  交互层表.set(层, 记录);
  交互层列表.push(记录);
  交互层接口.可见观察者?.显示(层);
  对话框.addEventListener('cancel', (事件) => {
    if (事件.target !== 对话框) return;
    事件.preventDefault();
    if (记录.导航) 记录.导航.返回();
    else if (!记录.正在关闭 && 允许关闭()) 请求关闭();
  });
  对话框.addEventListener('close', (事件) => {
    if (事件.target === 对话框 && !记录.挂起 && !对话框.open) 浏览器已关闭(记录);
  });
  根.append(对话框);
  对话框.showModal();
  登记模态对话框(对话框);
  记录.导航 = 交互层接口.导航登记?.(层, 创建导航钩子(记录, 根)) ?? null;
  内容.style.animation = 'none';
  if (层 !== 内容 && !减弱动效中()) 淡化(层, false);
  播放交互层动画(内容, 形式, false);
}

export function 关闭交互层(层: HTMLElement, 立即 = false, 关闭后?: () => void, 作为完成 = false): void {
  const 记录 = 交互层表.get(层);
  if (!记录) {
    层.remove();
    关闭后?.();
    return;
  }
  if (关闭后) 记录.关闭后.push(关闭后);
  if (记录.正在关闭 && !立即) return;
  const 已在关闭 = 记录.正在关闭;
  记录.正在关闭 = true;
  if (!已在关闭 && 记录.导航?.关闭(作为完成) === false) {
    记录.正在关闭 = false;
    return;
  }
  if (立即) 结束交互层(记录);
  else 播放离开(记录);
}

/** 立刻收掉一层；已经收掉的再收一次什么也不做。 */
export function 结束交互层(记录: 交互层记录): void {
  if (交互层表.get(记录.层) !== 记录) return;
  移出列表(记录);
  if (!记录.正在关闭 || !记录.对话框.dataset.closing) 交互层接口.可见观察者?.隐藏(记录.层);
  if (记录.对话框.open) 记录.对话框.close();
  通知模态对话框关闭();
  记录.对话框.remove();
  for (const 后续 of 记录.关闭后.splice(0)) 后续();
}

function 移出列表(记录: 交互层记录): void {
  交互层表.delete(记录.层);
  const 位置 = 交互层列表.indexOf(记录);
  if (位置 >= 0) 交互层列表.splice(位置, 1);
}

function 播放离开(记录: 交互层记录): void {
  const { 层, 对话框, 内容, 形式 } = 记录;
  交互层接口.可见观察者?.隐藏(层);
  对话框.style.pointerEvents = 'none';
  对话框.dataset.closing = 'true';
  if (层 !== 内容 && !减弱动效中()) 淡化(层, true);
  const 动画 = 播放交互层动画(内容, 形式, true);
  if (!动画) {
    结束交互层(记录);
    return;
  }
  const 结束 = () => 结束交互层(记录);
  动画.finished.then(结束, 结束);
}

/** 连按两次返回时浏览器不许拦，直接关了对话框：还在的层重新打开，去留仍由导航决定。 */
function 浏览器已关闭(记录: 交互层记录): void {
  if (交互层表.get(记录.层) !== 记录) return;
  if (记录.正在关闭) return 结束交互层(记录);
  记录.对话框.showModal();
  登记模态对话框(记录.对话框);
}

function 创建导航钩子(记录: 交互层记录, 根: HTMLElement | ShadowRoot): 交互层钩子 {
  const { 层, 对话框 } = 记录;
  let 暂停计时: ReturnType<typeof setTimeout> | undefined;
  const 收起 = () => {
    if (!记录.挂起 || 记录.正在关闭) return;
    对话框.close();
    通知模态对话框关闭();
  };
  return {
    激活() {
      if (记录.正在关闭) return;
      if (!对话框.isConnected) {
        if (!在文档中(根)) return;
        根.append(对话框);
      }
      if (记录.挂起) 交互层接口.可见观察者?.显示(层);
      记录.挂起 = false;
      clearTimeout(暂停计时);
      if (对话框.open) return;
      对话框.showModal();
      登记模态对话框(对话框);
    },
    暂停() {
      if (记录.正在关闭 || 记录.挂起) return;
      记录.挂起 = true;
      交互层接口.可见观察者?.隐藏(层);
      const 延迟 = Number(层.dataset.pauseDelayMs ?? 0);
      if (延迟 > 0) 暂停计时 = setTimeout(收起, 延迟);
      else 收起();
    },
    结束() {
      if (!记录.正在关闭) 记录.请求关闭();
    },
    允许离开: () => !记录.正在关闭 && 记录.允许关闭(),
  };
}

/** 丢下整个页面时，从上到下收掉所有层，不等动画。 */
export function 结束全部交互层(): void {
  for (const 记录 of [...交互层列表].reverse()) {
    if (!记录.正在关闭) 记录.请求关闭();
    结束交互层(记录);
  }
}
