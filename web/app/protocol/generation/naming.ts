import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, type 子内容 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 设置绒豆名字, 读取绒豆名字, 默认绒豆名字 } from '../../shell/data/mascot-name';
import { 创建按钮 } from '../../shell/kit/controls';
import { 播放入场动画 } from '../../shell/layers/entrance';
import { 带减弱动效的动画 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 创建待定 } from './state';

const 创建页 = (...内容: 子内容[]) =>
  创建元素('section', { className: 'ob-page', children: [创建元素('div', { className: 'ob-bg' }), ...内容] });

/** 没改名字和跳过一样，都答 null。 */
export function 创建起名卡(完成: (名字: string | null) => void, 现名 = 默认绒豆名字()): HTMLElement {
  let 答过 = false;
  const 答 = (名字: string) => {
    if (答过) return;
    答过 = true;
    轻触反馈();
    完成(名字 && 名字 !== 默认绒豆名字() ? 名字 : null);
  };
  const 就这个 = () => 答(输入框.value.trim());
  const 输入框 = 创建元素('input', {
    type: 'text',
    value: 现名,
    maxLength: 12,
    ariaLabel: 双语('绒豆的名字', "Vorbel's name"),
    enterKeyHint: 'done',
    // 输入法里的回车是在选字。
    onkeydown: (事件: KeyboardEvent) => void (事件.key === 'Enter' && !事件.isComposing && 就这个()),
  });
  const 名字卡 = 创建元素('div', {
    className: 'kit-card ob-name-card',
    children: [
      创建元素('h2', { children: 双语('给它起个名字吧', 'Give it a name') }),
      创建元素('p', {
        className: 'ob-sub',
        children: 双语('以后它会用这个名字陪你', "It'll go by this name from now on"),
      }),
      输入框,
      创建按钮(双语('就叫这个', "That's the one"), { 大小: '大', className: 'ob-dark', onclick: 就这个 }),
      创建按钮(双语('跳过', 'Skip'), { 种类: '安静', className: 'ob-skip', onclick: () => 答('') }),
    ],
  });
  const 探头 = 创建元素('img', { className: 'ob-peek', src: 素材地址('绒豆', '探头'), alt: '', draggable: false });
  return 创建页(创建元素('div', { className: 'ob-name-wrap', children: [探头, 名字卡] }));
}

export async function 换到起名卡(当前页: HTMLElement, 起名页: HTMLElement): Promise<void> {
  当前页.inert = true;
  当前页.querySelector('.ob-bg')?.remove();
  当前页.before(起名页);
  const 播 = (页: HTMLElement, 选择器: string, 帧们: Keyframe[], 毫秒: number, 延迟 = 0, 缓动?: string) =>
    [...页.querySelectorAll(选择器)].map((元素) => 带减弱动效的动画(元素, 帧们, 毫秒, 延迟, 缓动));
  const 冒出来 = [
    { opacity: 0, transform: 'translateY(210px) scale(0.7)' },
    { opacity: 1, transform: 'translateY(-22px) scale(1.04)', offset: 0.62 },
    { opacity: 1, transform: 'none' },
  ];
  await Promise.all([
    ...播(当前页, ':scope > *', [{ opacity: 1 }, { opacity: 0, transform: 'translateY(-10px)' }], 420),
    ...播(
      起名页,
      '.ob-name-card',
      [
        { opacity: 0, transform: 'translateY(26px)' },
        { opacity: 1, transform: 'none' },
      ],
      520,
      160,
    ),
    ...播(起名页, '.ob-peek', 冒出来, 760, 90, 'cubic-bezier(.3,.7,.3,1)'),
  ]);
  当前页.remove();
}

/** 说明书还在写，趁这会儿认识一下。 */
export async function 介绍绒豆并起名(容器: HTMLElement, 用户id: string, 结束时: () => void): Promise<void> {
  const 看完 = 创建待定();
  const 介绍页 = 创建页(
    创建元素('img', { className: 'ob-mirvo', src: 素材地址('绒豆', '抱盒'), alt: '', 'data-enter': '4' }),
    创建元素('div', {
      className: 'ob-card',
      'data-enter': '4',
      children: [
        创建元素('h2', { children: 双语('趁这会儿，给你介绍个朋友', 'Meet a friend while you wait.') }),
        创建元素('p', {
          className: 'ob-card-sub',
          children: 双语(
            '这是你的绒豆。你照顾好自己，它也跟着精神。',
            'This is your velvet bean. It thrives when you look after yourself.',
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
  容器.replaceChildren(介绍页);
  void 播放入场动画(介绍页);
  await 看完.结果;
  轻触反馈();
  const 名字 = await new Promise<string | null>(
    (完成) => void 换到起名卡(介绍页, 创建起名卡(完成, 读取绒豆名字(用户id))),
  );
  if (名字) 设置绒豆名字(用户id, 名字);
  结束时();
}
