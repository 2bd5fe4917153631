/*
 * Shows the skin type on the profile page and opens the stored result. The card offers the test
 * until a valid type code exists, then a summary with ways to view or retake it. Viewing loads its
 * modules on demand and picks between the animated report and the plain result page. A separate
 * notice appears once after the type has changed.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, 块 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 肤质变了 } from '../../questions/skin/marks';
import { 是肤质代码, type 肤质代码, 肤质类型表, 肤质结果的, 说 } from '../../questions/skin/types';
import type { 用户档案 } from '../../shell/data/profiles';
import { 创建卡片, 创建按钮, 创建胶囊 } from '../../shell/kit/controls';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { type 个人页面, 创建小按钮, 小字 } from './kit';
import { 翻译固定文案 } from './texts';

const 字母表 = { O: '油', D: '干', S: '敏', R: '耐', P: '色素', N: '非色素', W: '皱纹', T: '紧致' } as const;

/** 测肤留下的记号，看一次就用掉。 */
export function 创建肤质变化提示({ 导航 }: 个人页面): HTMLElement | null {
  const 变了 = 肤质变了();
  if (!变了.读()) return null;
  // Cleared while the notice is being built, so the next redraw of the page no longer shows it.
  变了.写(null);
  return 创建卡片(
    [
      创建元素('b', { children: 翻译固定文案('肤质结果已更新') }),
      小字(翻译固定文案('已有报告和本周协议仍保留生成时的旧资料，不会自动清空打卡或改写内容。需要时可主动重新生成。')),
      创建按钮(翻译固定文案('前往协议重新生成'), { 大小: '小', onclick: () => 导航.打开('protocol') }),
    ],
    { className: 'profile-notice', ariaLabel: 翻译固定文案('肤质资料变化提示') },
  );
}

/** 答过困扰的人看带动画的报告，其余的看结果页。 */
async function 查看肤质({ 根, 导航 }: 个人页面, 档案: 用户档案, 类型: 肤质代码): Promise<void> {
  // A type without stored scores gives nothing to display, so the tap leads to the test instead.
  if (!档案.baumannScores) return 导航.打开('skin-test');
  const [{ 展示肤质报告 }, { 创建肤质档案页, 肤质档案样式 }, { 创建肤质流程样式 }] = await Promise.all([
    import('../../questions/skin/report'),
    import('../../questions/skin/result-page'),
    import('../../questions/skin/controls'),
  ]);
  // 下载的工夫里可能又点了一下。
  if (根.querySelector('.profile-report')) return;
  const 容器 = 块('profile-report', null);
  const 层 = 创建元素('section', {
    className: 'profile-detail',
    role: 'dialog',
    ariaLabel: 翻译固定文案('肤质报告'),
    children: [创建肤质流程样式(肤质档案样式), 容器],
  });
  const 返回 = () => 关闭交互层(层);
  // Navigation waits in the closing callback, so the test does not open while this layer is still
  // up.
  const 重测 = () => 关闭交互层(层, false, () => 导航.打开('skin-test'));
  打开交互层(根, 层, 层, 'detail');
  if (!档案.skinConcerns?.length) {
    return 容器.append(
      创建肤质档案页(肤质结果的(类型, 档案.baumannScores), 'questionnaire', { 返回, 重测, 查看已存报告: true }),
    );
  }
  // Leaves the layer both when the report ends and when it fails; an error still travels on to the
  // caller's catch.
  await 展示肤质报告(容器, 档案, { 可返回: true, 回放: true }).finally(返回);
}

export function 创建肤质卡(页: 个人页面, 档案: 用户档案): HTMLElement {
  const { baumannType: 类型 } = 档案;
  const 去测 = () => 页.导航.打开('skin-test');
  const 卡 = (src: string, 内容: HTMLElement[]) =>
    创建卡片([创建元素('div', { children: 内容 }), 创建元素('img', { alt: '', src })], { className: 'profile-skin' });
  // Narrows the type to a known code, which the lookups below rely on for the title and the
  // picture.
  if (!是肤质代码(类型)) {
    return 卡(素材地址('姿势', '思考'), [
      创建元素('h2', { children: 翻译固定文案('建立属于你的肌肤档案') }),
      创建按钮(翻译固定文案('开始肤质测试'), { 大小: '小', onclick: 去测 }),
    ]);
  }
  // Catches here because the click handler discards the promise; a failed download is logged
  // instead of going unhandled.
  const 查看 = () =>
    查看肤质(页, 档案, 类型).catch((错误: unknown) => 获得网页日志().error('显示已存肤质报告失败', 错误));
  // A code such as DSPW yields the picture key dspw and the labels 干, 敏, 色素 and 皱纹, one per
  // letter.
  return 卡(素材地址('肤质图鉴', 类型.toLowerCase() as Lowercase<肤质代码>), [
    小字(翻译固定文案('肌肤档案：') + 类型),
    创建元素('h2', { children: 说(肤质类型表[类型].标签) }),
    块(
      'profile-wrap',
      [...类型].map((字母) => 创建胶囊(翻译固定文案(字母表[字母 as keyof typeof 字母表]))),
    ),
    块('profile-wrap', [
      创建按钮(双语('查看肤质', 'View'), { 大小: '小', 'data-focus': 'skin', onclick: () => void 查看() }),
      创建小按钮(翻译固定文案('重测'), 去测),
    ]),
  ]);
}
