/*
 * Builds two blocks of sample widgets: a grid of containers and messages, and a file picker with a
 * working upload. The module keeps no state, so each call returns new elements. 创建容器一览 puts the
 * grid together from the small helpers above it, while 创建文件选择 hands 逐个上传 to the picker, which
 * supplies the files, an abort signal and a progress callback.
 */
import { 手风琴 } from '../../toolkit/accordion';
import { 警告提示组件 } from '../../toolkit/alert';
import { 创建元素 } from '../../toolkit/base';
import { 普通按钮 } from '../../toolkit/buttons';
import { 卡片组件 } from '../../toolkit/card';
import { 等待可取消任务 } from '../../toolkit/contracts/abort';
import { 示例上传契约 } from '../../toolkit/contracts/api/demo';
import { 文件选择器 } from '../../toolkit/form/file-picker';
import { type 图标名, 图标路径 } from '../../toolkit/icon-paths';
import { 图标组件 } from '../../toolkit/icons';
import { 信息提示 } from '../../toolkit/overlay/toast';
import { 调用 } from '../../toolkit/request/call';
import { 空状态组件, 结果组件 } from '../../toolkit/result';
import { 滚动容器 } from '../../toolkit/scroll-container';
import { 横向tab组件 } from '../../toolkit/tabs';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建竖排, 创建等宽网格 } from './layout';

/**
 * The browser's own paragraph margins would add to the spacing of whatever holds the text.
 */
const 段落 = (文字: string): HTMLElement => 创建元素('p', { style: { margin: '0' }, children: 文字 });
/**
 * The void makes the handler return undefined, whatever the toast call returns.
 */
const 说按到了 = () => void 信息提示(双语('按到了', 'Pressed'));

function 创建标签页(): HTMLElement {
  const 标签页们 = new 横向tab组件();
  const 各页 = [
    [双语('早上', 'Morning'), 双语('洁面、保湿、防晒。', 'Cleanse, moisturize, sunscreen.')],
    [双语('晚上', 'Evening'), 双语('卸妆、洁面、精华、面霜。', 'Remove, cleanse, serum, cream.')],
    [双语('每周', 'Weekly'), 双语('一次面膜就够了。', 'One mask is plenty.')],
  ];
  // 各页 is inferred as arrays rather than pairs, so the compiler may take an item for undefined;
  // the defaults keep both strings. The label doubles as 标识, so two pages with the same label
  // would share one identifier.
  for (const [标签 = '', 内容 = ''] of 各页) 标签页们.添加标签页({ 标签, 标识: 标签 }, 段落(内容));
  return 标签页们;
}

/** 一排图标比屏幕宽，所以横着滚动。 */
function 创建横向滚动(): HTMLElement {
  const 容器 = new 滚动容器({ 方向: 'horizontal' });
  // 里面没有可以按的，滚动区自己要能拿到焦点，方向键才滚得动它。
  const 滚动区 = { tabIndex: 0, role: 'group', ariaLabel: 双语('横着滚动的图标', 'Icons that scroll sideways') };
  // The attributes go on the inner element that scrolls, since focus on the outer container
  // wouldn't send the arrow keys there.
  Object.assign(容器.获得滚动元素(), 滚动区);
  const 名称们 = Object.keys(图标路径) as 图标名[];
  // With max-content the row is as wide as its icons instead of its container, which leaves
  // something to scroll.
  容器.append(
    创建元素('div', {
      style: { display: 'flex', gap: 'var(--间距-5)', width: 'max-content', padding: 'var(--间距-4)' },
      children: 名称们.map((名称) => new 图标组件(名称, 32)),
    }),
  );
  // The fixed height keeps the strip to one row of 32px icons, and the hidden overflow cuts the
  // content off at the rounded corners.
  return 创建元素('div', {
    style: { height: '64px', borderRadius: 'var(--圆角-中)', background: 'var(--次要背景颜色)', overflow: 'hidden' },
    children: 容器,
  });
}

/**
 * The cells are two vertical stacks, then a result and an empty state as cells of their own. The
 * sample buttons share 说按到了, so pressing one shows a toast and changes nothing else.
 */
export function 创建容器一览(): HTMLElement {
  return 创建等宽网格(
    '420px',
    [
      创建竖排([
        new 手风琴({
          项列表: [
            {
              标题: 双语('为什么要防晒？', 'Why sunscreen?'),
              内容: 段落(双语('阴天也有紫外线。', 'Clouds let ultraviolet light through.')),
              初始展开: true,
            },
            {
              标题: 双语('多久换一次枕套？', 'How often to change a pillowcase?'),
              内容: 段落(双语('每周一次。', 'Once a week.')),
            },
            { 标题: 双语('还没写好', 'Not written yet'), 内容: 段落(''), 禁用: true },
          ],
        }),
        创建标签页(),
        创建横向滚动(),
      ]),
      创建竖排([
        new 警告提示组件({ 内容: 双语('明早 7 点会提醒你。', 'You will be reminded at 7 tomorrow.') }),
        new 警告提示组件({ 类型: '成功', 内容: 双语('已经保存。', 'Saved.'), 可关闭: true }),
        new 警告提示组件({
          类型: '警告',
          标题: 双语('快过期了', 'Expiring soon'),
          内容: 双语('面霜还能用 12 天。', 'The cream is good for 12 more days.'),
        }),
        new 警告提示组件({ 类型: '错误', 内容: 双语('没有连上服务。', "Couldn't reach the service.") }),
        new 卡片组件({
          标题: 双语('危险区', 'Danger zone'),
          描述: 双语('卡片可以强调，也可以在标题旁放按钮。', 'A card can stand out, with buttons beside its title.'),
          强调: '危险',
          操作区: new 普通按钮({ 文本: 双语('操作', 'Act'), 尺寸: '紧凑', 点击处理函数: 说按到了 }),
        }),
      ]),
      new 结果组件({
        类型: '成功',
        标题: 双语('计划已更新', 'Plan updated'),
        描述: 双语('新的安排从明天开始。', 'The new steps start tomorrow.'),
        操作区: new 普通按钮({ 文本: 双语('看看', 'Have a look'), 点击处理函数: 说按到了 }),
      }),
      new 空状态组件(),
    ],
    'var(--间距-5)',
  );
}

/** 一个一个送给服务，进度是送到了的字节；取消后剩下的不再送。 */
async function 逐个上传(文件们: File[], { 信号, 报告进度 }: { 信号: AbortSignal; 报告进度: (百分比: number) => void }) {
  // The total is known before the first upload, so each report can be a share of all the bytes
  // rather than of the number of files.
  const 总字节 = 文件们.reduce((和, { size }) => 和 + size, 0);
  let 已送字节 = 0;
  for (const 文件 of 文件们) {
    // One file is awaited before the next starts. A rejection leaves the loop, so later files
    // aren't sent and progress stays where it was.
    await 等待可取消任务(调用(示例上传契约, { files: 文件 }), 信号);
    已送字节 += 文件.size;
    // Files of 300 and 100 bytes report 75, then 100. If all files are empty, the divisor of 1
    // gives 0 instead of NaN.
    报告进度((100 * 已送字节) / Math.max(1, 总字节));
  }
}

export function 创建文件选择(): HTMLElement {
  // The size limit is for one file: 1024 * 1024 is 1,048,576 bytes, so five files may come to five
  // times that.
  return new 文件选择器({
    允许多选: true,
    接受类型: 'image/*',
    单文件最大字节: 1024 * 1024,
    最大文件数: 5,
    提示文本: 双语('最多 5 张图片', 'Up to 5 images'),
    上传命令: 逐个上传,
  });
}
