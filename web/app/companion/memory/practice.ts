/*
 * Walks a learner through one sample memory as a single async script: tap the planet, mark it
 * important, drag it away, undo, then switch to the thoughts view. Each await on the practice
 * session holds back the next step, so the order of the lines is the order of the lesson. Outcomes
 * are staged locally. The sample is a plain object, and rebuilding the universe view from it, or
 * from an empty list, is what shows the result of each step.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语, 带上固定词条 } from '../../../toolkit/texts';
import { 用到才教词条 } from '../../../toolkit/texts/tables/first-use';
import type { 长期记忆 } from '../../shell/data/memories';
import { 新版页面样式 } from '../../shell/kit/card-page-style';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import type { 练习会话 } from '../../shell/practice/session';
import { 创建撤销提示, 创建记忆陪伴区, 创建记忆页眉, 设置记忆页布局 } from './blocks';
import { 打开记忆来源漫画 } from './comic';
import { 创建星球记忆弹层 } from './dialogs';
import { 安装拖动删除 } from './drag-delete';
import { 记忆页样式 } from './style';
import { 创建思绪视图 } from './thoughts';
import { 创建记忆宇宙视图 } from './universe';

const { 翻译固定文案: 说 } = 带上固定词条(用到才教词条);
const 不做事 = () => undefined;

/** 在一条示例记忆上：点开、重点记住、删掉、撤销、换成思绪来看。 */
export async function 记忆宇宙练习(练习: 练习会话): Promise<void> {
  const 记忆: 长期记忆 = { _id: 'practice-memory', content: 说('喜欢下班后散步'), category: '爱好', weight: 1 };
  const 页眉 = 创建记忆页眉('universe', 不做事, 不做事);
  const 视图处 = 创建元素('section', { className: 'memory-view', ariaLabel: 说('练习记忆宇宙') });
  const 主列 = 创建元素('main', { children: [页眉.页面, 视图处, 创建记忆陪伴区(1, 不做事)] });
  设置记忆页布局(主列);
  练习.宿主.append(新版页面样式(), 记忆页样式());

  // The planet now on the page, delivered by the universe view's callback. Each rebuild makes a
  // new element, so steps ask 星球() again instead of keeping an old reference.
  let 画着的: HTMLElement | null = null;
  const 重建 = (记忆组 = [记忆]) => {
    // Reset first: an empty list triggers no callback, and 星球() then throws instead of returning a
    // planet that has left the page.
    画着的 = null;
    视图处.replaceChildren(
      创建记忆宇宙视图(记忆组, '', 不做事, null, new Map(), (元素) => {
        画着的 = 元素;
      }),
    );
  };
  /** 要人去点的星球停在轨道上。 */
  const 星球 = (): HTMLElement => {
    if (!画着的) throw new Error('缺少练习记忆星球');
    for (const 动画 of 画着的.getAnimations()) 动画.pause();
    // The view's own click handler would open its dialog; here the script opens one itself after
    // the tap.
    画着的.onclick = null;
    return 画着的;
  };

  重建();
  练习.正式页面('', 'memory', 主列);
  if (!(await 打开记忆来源漫画(练习))) return;
  await 练习.等操作(星球(), 说('点开这颗星球。'), 说('每颗星球，都藏着一条记忆。'));

  const { 遮罩, 内容, 重点组 } = 创建星球记忆弹层(记忆.content, [记忆], 不做事);
  if (!重点组[0]) throw new Error('缺少重点记住按钮');
  打开交互层(练习.宿主, 遮罩, 内容, 'confirm', () => 练习.退出());
  练习.清理(() => 关闭交互层(遮罩, true));
  await 练习.等操作(重点组[0], 说('这条对你很重要？'), 说('点“重点记住”。'), 1, '下');
  关闭交互层(遮罩, true);
  // Going from 1 to 2 passes the `> 1` test in 是重点, so the rebuilt planet is 50px wide and wears
  // its ring.
  记忆.weight = 2;
  重建();
  await 练习.讲解(星球(), 说('好，我会更留意它。'), 说('记忆不准确或不想保留时，也能删除。'), 说('试试删除'));

  await new Promise<void>((好了) => {
    // Both the drag helper and the session's cleanup receive this function, so either can end the
    // wait. It reads 拖动, which is assigned below, so it must not run before 安装拖动删除 has returned.
    const 收手 = () => {
      拖动.清理();
      好了();
    };
    const 拖动 = 安装拖动删除(视图处, 收手);
    拖动.绑定(星球(), 记忆);
    练习.清理(收手);
    const 说明 = 说('按住半秒，再拖到上方删除区。键盘也可按 Delete。');
    void 练习.提示({ 目标: 星球(), 形式: '指引', 标题: 说('长按，拖到上方。'), 说明, 步数: 2 });
  });
  if (!(await 练习.指引.退场())) return;
  重建([]);
  const 提示 = 创建撤销提示(双语('已移除 1 条记忆，可撤销', '1 memory removed. Undo available.'), true, 不做事);
  主列.append(提示.页面);
  await 练习.等操作(提示.撤销 ?? 提示.页面, 说('删错了，还能撤销。'), 说('趁撤销提示还在，点一下。练习会等着你。'), 2);
  提示.页面.remove();
  重建();
  await 练习.讲解(星球(), 说('星球回来了。'), 说('还有另一种整理记忆的方式。'), 说('看看思绪'));

  await 练习.等操作(页眉.思绪, 说('换个角度看记忆。'), 说('点“思绪”，按类别看星团。'), 2);
  页眉.思绪.ariaPressed = 'true';
  页眉.绒豆系.ariaPressed = 'false';
  视图处.replaceChildren(创建思绪视图([记忆], null, 不做事));
  await 练习.完成(页眉.思绪, 说('同一份记忆，两种看法。'), 说('绒豆系看星球，思绪按类别聚在一起。'));
}
