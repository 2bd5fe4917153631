/*
 * Scripts the gear tutorial from the home card through adding, checking off, opening and editing
 * one product. A single sample object carries the state: the steps change it in memory, and the
 * page is redrawn from it by hand. The order matters, because a step points at an element that the
 * preceding draw put on screen. Failing to finish the photo or the edit step leaves the session
 * before the closing message.
 */
import { 创建元素, 块, type 子内容 } from '../../../toolkit/base';
import type { 装备 } from '../../../toolkit/contracts/api/products';
import { 双语 } from '../../../toolkit/texts';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import type { 练习会话, 练习脚本 } from '../../shell/practice/session';
import { 示例照片地址 } from '../camera/capture';
import { 创建装备卡片 } from './cards';
import { 创建详情底栏, 创建详情正文, 创建详情顶栏, type 详情操作 } from './detail';
import { 装备资料面板 } from './form';
import { 装备拍照练习 } from './photo-practice';
import { 装备页样式 } from './style';
import { 翻译固定文案 } from './texts';
import { 创建装备分类页签, 创建装备底栏, 创建装备空状态, 创建装备页头 } from './views';

const 不做事 = () => undefined;
const 不存 = async () => undefined;
// biome-ignore format: 一行一个太长
const 都不做: 详情操作 = {
  返回: 不做事, 编辑: 不做事, 使用: 不存, 改阶段: 不存, 补读: 不存, 用完: 不存, 恢复: 不存, 删除: 不存,
};

/**
 * Builds a new object per run, so edits made in one run do not show up in the next. Ingredients
 * are translated as one string and then split at the slashes.
 */
const 创建示例 = (): 装备 => ({
  ...{ id: 'practice', type: 'skincare', status: 'active', usedToday: false, version: 1 },
  name: 双语('示例保湿乳', 'Sample Moisturizer'),
  brand: 'Mirvo',
  role: '乳霜',
  instructions: 双语('早晚洁面后，薄薄涂一层。', 'A thin layer after cleansing, morning and evening.'),
  ingredients: 双语('水/甘油/角鲨烷/神经酰胺 NP', 'Water/Glycerin/Squalane/Ceramide NP').split('/'),
  imageUrl: 示例照片地址('装备'),
});

/** 用装备库自己的零件搭的一页，按哪里都不做事。样式里有 :host，所以自己一个影子根。 */
function 创建练习架子(练习: 练习会话, 示例: 装备) {
  const 页 = 块('gear-page');
  const 外壳 = 创建元素('div');
  外壳.attachShadow({ mode: 'open' }).append(创建页面通用样式(), 创建元素('style', { textContent: 装备页样式 }), 页);
  // The temporary div lets 创建元素 turn the mixed children into real nodes, which are then moved into
  // the page in place of the old ones.
  const 画 = (...children: 子内容[]) => 页.replaceChildren(...创建元素('div', { children }).childNodes);
  const 列表 = (内容: HTMLElement) =>
    画(创建装备页头(不做事), 创建装备分类页签(示例.type, 不做事), 内容, 创建装备底栏(不做事, null));
  // The empty shelf has to be drawn first: its `.gear-primary` button is the target of the first
  // step on this page.
  列表(创建装备空状态(示例.type, 不做事, 不做事));
  练习.正式页面('', null, 外壳);
  return {
    画卡片: () => 列表(块('gear-grid', 创建装备卡片(示例, [], 不存, 不做事))),
    画详情: () => 画(创建详情顶栏(false, 都不做), 创建详情正文(示例, [], 都不做), 创建详情底栏(示例, 都不做)),
    找(选择器: string): HTMLElement {
      const 元素 = 页.querySelector<HTMLElement>(选择器);
      // A renamed class stops the tutorial with the selector in the message, instead of passing
      // null on as a target.
      if (!元素) throw new Error(`装备练习缺少 ${选择器}`);
      return 元素;
    },
  };
}

/** 答是否保存了。卡片不等人：按返回键收起面板不算出错。 */
async function 编辑练习(练习: 练习会话, 示例: 装备, 存好了: () => void): Promise<boolean> {
  let 已保存 = false;
  const { 用法, 保存, 关上了 } = 装备资料面板(练习.宿主, 翻译固定文案('编辑装备'), 示例, async (资料) => {
    await 练习.指引.退场();
    // Merge before 存好了, since that callback redraws the detail view from 示例.
    Object.assign(示例, 资料);
    已保存 = true;
    存好了();
  });
  // 小屏幕上，卡片会盖住面板的下半截。
  用法.scrollIntoView({ block: 'start', behavior: 'instant' });
  // Typing takes a while and the user may close the panel meanwhile; whichever ends first lets the
  // flow go on.
  await Promise.race([关上了, 练习.打字(用法, 双语('只在晚上用，涂厚一点。', 'Evenings only, a bit more.'))]);
  // A detached save button means the panel is gone and there is nothing left to point at.
  if (!保存.isConnected) return false;
  await 练习.提示({
    目标: 保存,
    标题: 双语('用法改好了，点“保存”。', 'The directions are changed. Tap “Save”.'),
    说明: 双语('这次替你填好了，只改练习装备。', 'We typed it for you. Only the practice product changes.'),
    形式: '指引',
  });
  await 关上了;
  return 已保存;
}

/** 教程列表里的“装备”：从首页进来，拍照入库，标记已用，再改资料。什么也不写。 */
export const 装备练习: 练习脚本 = async (练习) => {
  // Loaded when the tutorial starts, so the home page replica does not weigh on whoever merely
  // imports this script.
  const { 创建首页练习画面, 读取首页教学数据 } = await import('../../home/tutorials/home-replica');
  await 练习.等操作(
    创建首页练习画面(练习, 读取首页教学数据()).装备,
    双语('你的护肤品，收在这里。', 'Your products live here.'),
    双语('点这张卡片，打开护肤架。', 'Tap this card to open your shelf.'),
  );

  const 示例 = 创建示例();
  const { 找, 画卡片, 画详情 } = 创建练习架子(练习, 示例);
  await 练习.等操作(
    找('.gear-primary'),
    双语('先放一件进来。', 'Let’s add one.'),
    双语(
      '点这里拍照。练习用的是示例，不会动你的装备。',
      'Tap here to snap it. This is a sample; your shelf stays as it is.',
    ),
  );
  if (!(await 装备拍照练习(练习, 示例))) return 练习.退出();

  画卡片();
  await 练习.等操作(
    找('.gear-check'),
    双语('今天用过了，就打个勾。', 'Used it today? Check it off.'),
    双语('计划里今天要用它的任务，会一起勾上。', 'Today’s tasks that call for it are checked off too.'),
    2,
  );
  // Set before the redraw, so the new card already shows the check mark.
  示例.usedToday = true;
  画卡片();
  await 练习.等操作(
    找('.gear-card-open'),
    双语('勾上了。再点开看看。', 'Checked off. Now open it.'),
    双语('成分、用法和搭配提醒都在里面。', 'Its ingredients, directions and pairing reminders are inside.'),
    2,
  );
  画详情();
  await 练习.等操作(
    找('.gear-secondary'),
    双语('资料随时能改。', 'You can change the details any time.'),
    双语('点“编辑”，改一下用法。', 'Tap “Edit” to change the directions.'),
    2,
  );
  if (!(await 编辑练习(练习, 示例, 画详情))) return 练习.退出();
  await 练习.完成(
    找('.gear-section:last-child'),
    双语('改好了。接下来，你来。', 'Saved. Now it’s your turn.'),
    双语(
      '把手上的护肤品也这样拍进来，计划就照着它们排。',
      'Add your own products the same way, and your plan is built around them.',
    ),
  );
};
