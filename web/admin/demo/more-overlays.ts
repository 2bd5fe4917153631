/*
 * Builds the demo sections for drawers, dialogs, toasts, menus, hints, failure texts and the
 * studio. Each section is a row of buttons, and nearly all of them go through one helper that
 * awaits the handler and drops its result. The overlays themselves come from the toolkit; this
 * code supplies their options and texts. The failure buttons send no request: they feed handmade
 * responses to the same translation that real ones would need. The studio entries load their
 * modules only when pressed.
 */
import { type 按钮基类, 普通按钮 } from '../../toolkit/buttons';
import { 服务不可用码, 服务维护码, type 标准接口响应 } from '../../toolkit/contracts/envelope';
import { 显示确认对话框, 显示输入对话框 } from '../../toolkit/dialogs';
import { 抽屉 } from '../../toolkit/drawer';
import { 创建表单帮助按钮 } from '../../toolkit/form/control';
import { 创建图标 } from '../../toolkit/icons';
import { 右键菜单管理器 } from '../../toolkit/overlay/menu';
import { 关闭模态框, 显示模态框 } from '../../toolkit/overlay/panel';
import { 显示吐司, 错误提示 } from '../../toolkit/overlay/toast';
import { 获得接口错误提示 } from '../../toolkit/request/failure-texts';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建小节, 创建横排, 创建竖排, 创建等宽网格 } from './layout';

/**
 * Calls the handler without arguments, so functions such as 关闭模态框 can be passed as they are and do
 * not receive the click event. The awaited value is discarded, so a dialog's answer goes no
 * further.
 */
const 创建按钮 = (文本: string, 点击处理函数: () => unknown): 按钮基类 =>
  new 普通按钮({ 文本, 自动加载: false, 点击处理函数: async () => void (await 点击处理函数()) });

function 创建抽屉们(): HTMLElement {
  const 各边 = [
    ['右', 双语('右边', 'Right')],
    ['左', 双语('左边', 'Left')],
    ['底部', 双语('底部', 'Bottom')],
  ] as const;
  return 创建横排(
    各边.map(([方向, 名称]) => {
      // One drawer is made per side up front and reused at each press. It is returned beside its
      // button, because it has to be in the document before it can open.
      const 面板 = new 抽屉({ 方向, 标题: 名称 });
      面板.append(
        创建竖排([
          双语(
            '焦点留在抽屉里；按 Escape 或点外面关闭。',
            'The focus stays in here. Escape or a press outside closes it.',
          ),
          创建按钮(双语('再打开一个对话框', 'Open a dialog on top'), () =>
            显示确认对话框(双语('对话框在抽屉上面。', 'The dialog lies on the drawer.')),
          ),
        ]),
      );
      return [创建按钮(名称, () => 面板.打开()), 面板];
    }),
  );
}

/** 不靠右键，所以手指和键盘也打得开。 */
function 创建菜单按钮(): HTMLElement {
  // Supplies the text and callback that the menu entries share; the spreads below add the icon and
  // the flags.
  const 项 = (文本: string) => ({ 文本, 回调: () => void 显示吐司(文本, { 位置: 'center' }) });
  const 按钮 = 创建按钮(双语('打开菜单', 'Open a menu'), () => {
    // Measured at press time, since scrolling or wrapping may have moved the button. A lower edge
    // at 200 puts the menu at 204, leaving a gap of 4 pixels.
    const { left, bottom } = 按钮.getBoundingClientRect();
    右键菜单管理器
      .获得实例()
      .显示菜单(left, bottom + 4, [
        { ...项(双语('编辑', 'Edit')), 图标: 创建图标('edit') },
        { ...项(双语('复制', 'Copy')), 图标: 创建图标('copy'), 快捷键: 'Ctrl+C' },
        { ...项(双语('锁定', 'Lock')), 图标: 创建图标('lock'), 禁用: true },
        '分隔符',
        { ...项(双语('删除', 'Delete')), 图标: 创建图标('trash'), 危险: true },
      ]);
  });
  return 按钮;
}

function 创建对话框们(): HTMLElement {
  return 创建横排([
    创建按钮(双语('危险的确认', 'Dangerous question'), () =>
      显示确认对话框(双语('删除这条记录？', 'Delete this record?'), 双语('删除后无法恢复。', "This can't be undone."), {
        危险: true,
      }),
    ),
    创建按钮(双语('输入密码', 'Ask for a password'), () =>
      显示输入对话框(双语('请输入密码', 'Your password'), '', undefined, { 密码: true }),
    ),
    创建按钮(双语('只能从里面关闭', 'Closed from inside only'), () =>
      显示模态框(
        { 标题: 双语('先读完', 'Read first'), 可关闭: false, 宽度: '360px' },
        创建竖排([
          双语('Escape 和点遮罩都关不掉它。', "Escape and a press outside won't close this."),
          创建按钮(双语('读完了', 'I have read it'), 关闭模态框),
        ]),
      ),
    ),
    创建按钮(双语('带操作的吐司', 'Toast with an action'), () =>
      显示吐司(双语('已删除一条记录', 'One record deleted'), {
        位置: 'bottom',
        持续时间: 8000,
        操作: {
          文字: 双语('撤销', 'Undo'),
          // The action answers with a second toast; no record is deleted or restored here.
          点击: () => void 显示吐司(双语('已恢复', 'It is back'), { 类型: 'success' }),
        },
      }),
    ),
    创建按钮(双语('留着不走的吐司', 'Toast that stays'), () =>
      显示吐司(双语('关掉它才会走', 'Here until you close it'), { 位置: 'bottom', 持续时间: 0, 紧凑: true }),
    ),
    创建菜单按钮(),
    创建横排([
      双语('说明', 'Hint'),
      创建表单帮助按钮(
        双语('说明出现在旁边，鼠标、触摸和 Tab 都能打开。', 'A hint beside the button, by mouse, touch or Tab.'),
      ),
    ]),
  ]);
}

/** 服务的每种失败，用户看到的是哪句话。 */
function 创建失败文案们(): HTMLElement {
  // The cases differ in status and in the form of data: an object with an error code, a plain
  // string, or a string with a separate detail. Each shape takes its own way to a sentence.
  const 失败们: [名称: string, 响应: 标准接口响应][] = [
    [双语('维护中', 'Being upgraded'), { status: 'fail', data: { 错误码: 服务维护码 } }],
    [双语('服务不可用', 'Not available'), { status: 'unexpected', data: { 错误码: 服务不可用码 } }],
    [双语('出乎意料', 'Unexpected'), { status: 'unexpected', data: 'TypeError' }],
    [双语('被拒绝', 'Refused'), { status: 'fail', data: '用户不存在或密码错误' }],
    [
      双语('附有详情', 'With details'),
      { status: 'fail', data: '参数错误', detail: 双语('名字太长了', 'The name is too long') },
    ],
  ];
  return 创建横排(失败们.map(([名称, 响应]) => 创建按钮(名称, () => 错误提示(获得接口错误提示(响应)))));
}

function 创建画室入口(): HTMLElement {
  // The content is awaited before the modal is shown, so a module that fails to load leaves no
  // empty modal behind. Each press builds new content, while the browser keeps the loaded module.
  const 打开 = (标题: string, 加载: () => Promise<HTMLElement>) =>
    创建按钮(标题, async () => 显示模态框({ 标题, 宽度: 'min(1100px, 100%)' }, await 加载()));
  return 创建横排([
    打开(双语('绒豆舞台', 'The mascot on stage'), async () => new (await import('./mascot-stage')).绒豆舞台()),
    打开(双语('转着看绒豆', 'Turn a figure around'), async () => (await import('./figure-turntable')).创建绒豆转台()),
  ]);
}

export function 创建更多浮层(): HTMLElement {
  const 小节们: [标题: string, 内容: HTMLElement][] = [
    [双语('抽屉', 'Drawers'), 创建抽屉们()],
    [双语('对话框、吐司、菜单和说明', 'Dialogs, toasts, menus and hints'), 创建对话框们()],
    [双语('接口失败', 'Failed requests'), 创建失败文案们()],
    [双语('画室', 'The studio'), 创建画室入口()],
  ];
  // Sections need at least 420px each, so a container of 900px shows two side by side and a
  // narrower one stacks them.
  return 创建等宽网格(
    '420px',
    小节们.map(([标题, 内容]) => 创建小节(标题, null, 内容)),
    'var(--间距-5)',
  );
}
