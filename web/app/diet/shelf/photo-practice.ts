/*
 * Walks a user through photographing and shelving a product, using a recognition command that
 * simply reports success and a save that merges into the sample. Camera and form callbacks settle
 * three pending promises, and the main flow awaits them in turn: shutter ready, result on screen,
 * camera closed. Closing the camera or leaving the session settles the three as well, so the flow
 * is not left hanging halfway.
 */
import type { 装备资料 } from '../../../toolkit/contracts/api/products';
import { 创建待定 } from '../../../toolkit/contracts/waiting';
import { 格式化日期 } from '../../../toolkit/texts';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import type { 练习会话 } from '../../shell/practice/session';
import { 食物相机 } from '../camera/food-camera';
import { 装备确认表单 } from './form';
import { 翻译固定文案 } from './teaching-texts';

/** 用真的相机和表单走一遍，只改内存里的 `示例`。答是否确认入库了。 */
export async function 装备拍照练习(练习: 练习会话, 示例: 装备资料): Promise<boolean> {
  const 快门到了 = 创建待定<HTMLElement | null>();
  const 结果到了 = 创建待定<boolean>();
  const 关上了 = 创建待定();
  const 退场 = () => 练习.指引.退场();
  let 已保存 = false;
  const 表单 = 装备确认表单(
    示例,
    async ({ usage: _阶段, ...资料 }) => {
      // `usage` was taken out above, so the merge leaves the sample's own value in place.
      Object.assign(示例, 资料);
      已保存 = true;
    },
    退场,
  );
  表单.提示核对 = () => 结果到了.完成(true);
  const 相机 = new 食物相机({
    用途: '装备',
    日期: 格式化日期(new Date(), { month: 'short', day: 'numeric' }),
    餐次名称: 翻译固定文案('装备'),
    教学: { 允许教学动效: () => 练习.指引.允许动效(), 操作前退场: 退场, 指引: 快门到了.完成, 返回餐次() {}, 收起() {} },
    识别命令: async () => ({ 成功: true, 说明: 翻译固定文案('示例识别完成') }),
    借用确认界面: () => 表单,
  });
  const 不再等 = () => {
    快门到了.完成(null);
    结果到了.完成(false);
    关上了.完成();
  };
  相机.ariaLabel = 翻译固定文案('装备拍照练习');
  相机.addEventListener('已关闭', 不再等);
  打开交互层(练习.宿主, 相机, 相机, 'fade', () => 练习.退出());
  练习.清理(() => {
    关闭交互层(相机, true);
    不再等();
  });
  const 指着 = (目标: HTMLElement, 标题: string, 说明: string) =>
    练习.提示({ 目标, 标题, 说明, 形式: '指引', 步数: 1 });

  const 快门 = await 快门到了.结果;
  // Null comes from 不再等: the camera closed before its shutter was ready to point at.
  if (!快门) return false;
  await 指着(快门, 翻译固定文案('产品正面，拍清楚。'), 翻译固定文案('点大圆钮试拍示例保湿乳，不会打开真实相机。'));
  if (!(await 结果到了.结果)) return false;
  const 选了 = await 练习.等点选(
    表单.在用,
    翻译固定文案('这件是刚开始用，还是一直在用？'),
    翻译固定文案('刚开始用的，Mirvo 会先少量试、慢慢加；一直在用的，就按你现在的习惯排。选一个再入库。'),
    1,
    (做到了) => {
      表单.教学钩子.提示在用 = 做到了;
    },
  );
  表单.教学钩子.提示在用 = null;
  // The form refuses to save until a stage is chosen, so a skipped question is answered with
  // 'ongoing' to keep the last step reachable.
  if (!选了) 表单.在用选定('ongoing');
  await 练习.讲解(表单.在用, 翻译固定文案('好，记下了。'), 翻译固定文案('Mirvo 会按这个来安排。'));
  await 练习.讲解(
    表单.名称,
    翻译固定文案('识别好了，先核对。'),
    翻译固定文案('名称、类别、用法和成分都能修改，请以产品包装为准。'),
    翻译固定文案('核对好了'),
  );
  await 指着(
    表单.保存,
    翻译固定文案('确认后，才会收进仓库。'),
    翻译固定文案('点“确认入库”，看照片收好。本次只保存练习装备。'),
  );
  await 关上了.结果;
  return 已保存;
}
