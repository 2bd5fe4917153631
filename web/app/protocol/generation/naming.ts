/*
 * Introduces the mascot and asks for its name while the guide is being written. The introduction
 * page waits for a tap, the naming card then replaces it, and the answer is stored only if there
 * is a name. Progress arrives as a promise that changes the wording on screen but never holds the
 * person up. The naming page is returned still in place, because the caller decides how it leaves.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, type 子内容 } from '../../../toolkit/base';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { 双语 } from '../../../toolkit/texts/pair';
import { 设置绒豆名字, 读取绒豆名字, 默认绒豆名字 } from '../../shell/data/mascot-name';
import { 创建按钮 } from '../../shell/kit/controls';
import { 带减弱动效的动画 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 等待毫秒 } from '../preview/motion';
import { 切换引导页, 换到起名卡 } from './naming-motion';
import { 翻译固定文案 } from './texts';

const 介绍朋友 = () => 双语('趁这会儿，给你介绍个朋友', 'Meet a friend while you wait.');
const 不用再等 = () => 双语('它一直在等你', 'Someone has been waiting');

const 创建页 = (...内容: 子内容[]) =>
  创建元素('section', { className: 'ob-page', children: [创建元素('div', { className: 'ob-bg' }), ...内容] });

/** 在等待页上先打个招呼，再换页。 */
export async function 显示过渡提示(容器: HTMLElement, 停留毫秒: number): Promise<void> {
  const 提示 = 创建元素('p', { className: 'wait-hint', role: 'status', children: 介绍朋友() });
  // The hint goes right after the list holding the current step; a page without such a list gets
  // it at the end.
  const 列表 = 容器.querySelector('[aria-current]')?.parentElement;
  if (列表) 列表.after(提示);
  else 容器.append(提示);
  提示.scrollIntoView({ block: 'nearest' });
  await 带减弱动效的动画(提示, [{ opacity: 0 }, { opacity: 1 }], 450);
  await 等待毫秒(停留毫秒);
}

/** 没改名字和跳过一样，都答 null。卡片模式里，卡上只有输入框。 */
export function 创建起名卡(完成: (名字: string | null) => void, 现名 = 默认绒豆名字(), 卡片模式 = false): HTMLElement {
  // Enter and both buttons lead to the same answer, so this lets just the first one through.
  let 答过 = false;
  const 答 = (名字: string) => {
    if (答过) return;
    答过 = true;
    轻触反馈();
    // A blank field is trimmed to an empty string and counts as skipping, as does the default
    // name.
    完成(名字 && 名字 !== 默认绒豆名字() ? 名字 : null);
  };
  const 就这个 = () => 答(输入框.value.trim());
  const 输入框 = 创建元素('input', {
    type: 'text',
    value: 现名,
    maxLength: 12,
    ariaLabel: 双语('绒豆的名字', "Vorbel's name"),
    enterKeyHint: 'done',
    'data-enter': '5',
    // 输入法里的回车是在选字。
    onkeydown: (事件: KeyboardEvent) => void (事件.key === 'Enter' && !事件.isComposing && 就这个()),
  });
  const 标题们 = [
    创建元素('h2', { children: 双语('给它起个名字吧', 'Give it a name') }),
    创建元素('p', {
      className: 卡片模式 ? 'ob-card-sub' : 'ob-sub',
      children: 双语('以后它会用这个名字陪你', "It'll go by this name from now on"),
    }),
  ];
  const 按钮们 = [
    创建按钮(双语('就叫这个', "That's the one"), { 大小: '大', className: 'ob-dark', onclick: 就这个 }),
    创建按钮(翻译固定文案('跳过'), { 种类: '安静', className: 'ob-skip', onclick: () => 答('') }),
  ];
  for (const 按钮 of 按钮们) 按钮.dataset.enter = '6';
  const 探头 = 创建元素('img', {
    className: 'ob-peek',
    src: 素材地址('绒豆', '探头'),
    alt: '',
    draggable: false,
    'data-enter': '4',
  });
  const 名字卡 = 创建元素('div', {
    className: 'kit-card ob-name-card',
    'data-enter': '4',
    children: 卡片模式 ? 输入框 : [...标题们, 输入框, ...按钮们],
  });
  const 标题卡 = 卡片模式 && 创建元素('div', { className: 'ob-card', 'data-enter': '2', children: 标题们 });
  const 整块 = 创建元素('div', { className: 'ob-name-wrap', children: [标题卡, 探头, 名字卡] });
  // In card mode the buttons are direct children of the page, which is where 换到起名卡 looks for them
  // when it fades them in.
  return 创建页(整块, ...(卡片模式 ? 按钮们 : []));
}

/** 认识绒豆的工夫，也看得见说明书写到哪了。 */
function 创建进度药丸(写好了: Promise<unknown>): HTMLElement {
  const 药丸 = 创建元素('p', {
    className: 'ob-pill',
    role: 'status',
    children: 翻译固定文案('正在写你的皮肤说明书'),
  });
  // On failure the pill simply goes. Handling the rejection here also keeps this branch of the
  // promise from being reported as unhandled.
  写好了.then(
    () => 药丸.replaceChildren(翻译固定文案('你的皮肤说明书写好了')),
    () => 药丸.remove(),
  );
  return 药丸;
}

/** 答起名的那一页，由调用的人送走；人中途走了就不答。 */
export async function 介绍绒豆并起名(
  容器: HTMLElement,
  用户id: string,
  写好了: Promise<unknown>,
  强制: boolean,
): Promise<HTMLElement> {
  const 看完 = 创建待定();
  // 不强制时，等待页上已经说过“趁这会儿”了。
  const 标题 = 创建元素('h2', { children: 强制 ? 介绍朋友() : 不用再等() });
  // The title stops speaking of waiting once the guide is ready. A failure leaves it alone and is
  // swallowed for this branch only; other holders of the promise still see it.
  写好了.then(
    () => 标题.replaceChildren(不用再等()),
    () => undefined,
  );
  const 介绍页 = 创建页(
    创建元素('img', { className: 'ob-mirvo', src: 素材地址('绒豆', '抱盒'), alt: '', 'data-enter': '4' }),
    创建元素('div', {
      className: 'ob-card',
      'data-enter': '4',
      children: [
        标题,
        创建元素('p', {
          className: 'ob-card-sub',
          children: 双语(
            '这是你的绒豆。你照顾好自己，它也跟着精神。',
            'This is your Vorbel. It thrives when you look after yourself.',
          ),
        }),
      ],
    }),
    创建按钮(双语('认识一下', 'Say hello'), {
      大小: '大',
      className: 'ob-dark',
      'data-enter': '6',
      onclick: () => 看完.完成(),
    }),
  );
  await 切换引导页(介绍页, 容器);
  // Placed beside the introduction and not inside it, so it stays when 换到起名卡 removes that page.
  介绍页.after(创建进度药丸(写好了));
  await 看完.结果;
  轻触反馈();
  const 起好了 = 创建待定<string | null>();
  const 起名页 = 创建起名卡(起好了.完成, 读取绒豆名字(用户id), 强制);
  await 换到起名卡(介绍页, 起名页);
  const 名字 = await 起好了.结果;
  // Null leaves the stored name untouched.
  if (名字) 设置绒豆名字(用户id, 名字);
  return 起名页;
}
