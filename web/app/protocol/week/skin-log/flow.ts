/*
 * Lays a full-screen layer over the host and takes the day-seven record there, as a photo or as
 * answers to picture questions. Both ways end in 保存, which shows a waiting page and then either
 * calls 记好了 and closes, or puts back a page to try again from. The camera page can also switch to
 * the questions. 关了 keeps late callbacks from drawing on a closed layer, and 保存中 keeps two saves
 * from overlapping.
 */
import { css, 创建元素, type 子内容 } from '../../../../toolkit/base';
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import { 双语 } from '../../../../toolkit/texts/pair';
import { 相机弹层, 相机样式 } from '../../../questions/skin/camera';
import { 创建测肤流程头, 创建肤质流程样式, 块, 宽按钮, 小字, 插图 } from '../../../questions/skin/controls';
import { 渲染图片对比题, 题页样式 } from '../../../questions/skin/question-pages';
import { 肤质图片题组 } from '../../../questions/skin/questions';
import { 取错误文字 } from '../../../shell/kit/error-text';
import { 吉祥物姿势图 } from '../../../shell/kit/guided-page';
import { 创建加载中视图 } from '../../../shell/kit/loading-view';
import { 提示没留住 } from '../../../shell/kit/toasts/short-toast';
import { 关闭交互层, 打开交互层 } from '../../../shell/layers/interaction-layer';
import { 失败反馈, 成功反馈 } from '../../../shell/native/haptics';
import { 翻译固定文案 } from '../texts';
import { 保存第七天图片对比, 保存第七天肤质照片, type 图片选择 } from './records';

const 记录层样式 = css`
  .week-log-layer {
    position: fixed;
    inset: 0;
    z-index: 115;
    background: var(--欢迎背景);
    color: var(--文字颜色);
  }
  .week-log-kept img {
    height: 150px;
  }
  .week-log-saving {
    flex: 1;
    min-height: 0 !important;
  }
`;

export type 记录去处 = { 报告id: string; 记好了: () => void };

/** 宿主里要已经有页面通用样式。 */
export function 显示第七天肤质记录(宿主: ShadowRoot, 方式: '照片' | '图片对比', { 报告id, 记好了 }: 记录去处): void {
  const 标题 = 翻译固定文案('肤质记录标题');
  // Indexed by question number and kept for the life of the layer, so going back or retrying a
  // failed save finds the earlier picks.
  const 答案们: 图片选择[] = [];
  let 保存中 = false;
  let 关了 = false;
  const 舞台 = 创建元素('div', { className: 'skin-fill' });
  const 相册 = 创建元素('input', { type: 'file', accept: 'image/jpeg,image/png,image/webp', hidden: true });
  const 层 = 创建元素('section', {
    className: 'week-log-layer',
    ariaLabel: 标题,
    children: [创建肤质流程样式(题页样式, 相机样式, 记录层样式), 舞台, 相册],
  });
  const 相机 = new 相机弹层(
    存照片,
    () => 相册.click(),
    () => 显示题(0),
    {
      文件前缀: 'skin-day7',
      仅留照片: {
        说明: 翻译固定文案('肤质记录相机说明'),
        备选按钮: 翻译固定文案('肤质记录改用对比'),
        底部说明: 翻译固定文案('肤质记录只自己看'),
      },
    },
  );

  function 关闭(): void {
    关了 = true;
    相机.关闭();
    关闭交互层(层);
  }

  function 显示页(说明: string, 内容: 子内容): void {
    const children = [创建测肤流程头(标题, 说明, 关闭), 内容];
    舞台.replaceChildren(创建元素('main', { className: 'skin-flow-page', children }));
  }

  /** 等着的时候人可以走：存成了照样打勾，没存成照样说一声。 */
  async function 保存(存: () => Promise<void>, 没存成: () => void): Promise<void> {
    // A second call during a save returns without sending anything.
    if (保存中) return;
    保存中 = true;
    const 等待 = 创建加载中视图(翻译固定文案('正在保存…'));
    等待.classList.add('week-log-saving');
    显示页(翻译固定文案('肤质记录任务说明'), 等待);
    try {
      await 存();
    } catch (错误) {
      void 获得网页日志().warn('肤质记录保存失败', 错误);
      失败反馈();
      提示没留住(取错误文字(错误, 翻译固定文案('肤质记录保存失败')));
      // The failure message above shows even after the person has left; only the retry page needs
      // the layer to be open.
      if (!关了) 没存成();
      return;
    } finally {
      保存中 = false;
    }
    成功反馈();
    记好了();
    关闭();
  }

  function 显示相机(): void {
    显示页(翻译固定文案('肤质记录拍照页说明'), 相机.获得内容());
    void 相机.打开();
  }

  function 存照片(照片: File): Promise<void> {
    // A failed photo leads back to the camera, since the file isn't kept for another try.
    return 保存(() => 保存第七天肤质照片(报告id, 照片), 显示相机);
  }

  function 存对比(): Promise<void> {
    // The retry button calls 存对比 again, which sends the same 答案们.
    const 重试 = [
      块(
        'skin-centre week-log-kept',
        插图(吉祥物姿势图.托腮),
        小字(双语('你选的图都还在，不用重选', 'Your picks are still here. No need to choose again')),
      ),
      宽按钮(翻译固定文案('肤质记录重试保存'), 存对比),
    ];
    return 保存(
      () => 保存第七天图片对比(报告id, 答案们),
      () => 显示页(翻译固定文案('肤质记录保存失败'), 重试),
    );
  }

  function 显示题(序号: number): void {
    // This page can be reached from the camera's comparison button, so the camera is shut before
    // the stage is replaced.
    相机.关闭();
    const 回答 = (维度: 图片选择['维度'], 分数: number) => {
      if (关了) return;
      // Writing by index means a changed answer replaces the old one. With three questions,
      // answering index 1 goes on to 2, and answering 2 starts the save.
      答案们[序号] = { 维度, 分数 };
      if (序号 + 1 < 肤质图片题组.length) 显示题(序号 + 1);
      else void 存对比();
    };
    const 文字 = { 标题, 说明: 翻译固定文案('肤质记录对比页说明'), 底部提示: 翻译固定文案('肤质记录对比页底部') };
    const 上一题 = 序号 > 0 ? () => 显示题(序号 - 1) : null;
    舞台.replaceChildren(渲染图片对比题(序号, 回答, 关闭, 上一题, 答案们[序号]?.分数, 文字));
    舞台.querySelector('h2')?.focus({ preventScroll: true });
  }

  相册.addEventListener('change', () => {
    const [照片] = 相册.files ?? [];
    // Emptied after the file is taken out; otherwise choosing the same picture again would fire no
    // change event.
    相册.value = '';
    if (照片) void 存照片(照片);
  });
  相册.addEventListener('cancel', (事件) => {
    // 冒泡上去，对话框会当成是要关它。
    事件.stopPropagation();
    if (!关了) void 相机.打开();
  });
  打开交互层(宿主, 层, 层, 'detail', 关闭);
  // If the layer didn't make it into the page, stop here, before the camera is started for
  // nothing.
  if (!层.isConnected) return;
  if (方式 === '照片') 显示相机();
  else 显示题(0);
}
