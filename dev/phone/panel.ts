/*
 * Draws a simulated phone, an iframe with a keyboard bar, and the controls around it. Controls
 * change the state through 改, which hands the change to the phone inside the iframe or, when there
 * is none, to 修改手机, then reloads if asked and refreshes the panel. Events come the other way:
 * after each load the panel listens to the phone inside, moves the keyboard and lists what
 * happened. The clock, the accounts and spoken text also go to the service under /api/dev.
 */
import { 创建元素, type 子内容, 应用样式 } from '../../web/toolkit/base';
import { 项目标识 } from '../../web/toolkit/contracts/identity';
import type { 模拟手机 } from './shell';
import { 修改手机, type 平台, type 手机改动, type 手机状态, type 许可, 读取手机 } from './state';

const 尺寸们 = { '390 × 844': [390, 844], '360 × 640': [360, 640], '430 × 932': [430, 932] } as const;
const 平台们: Record<平台, string> = {
  ios: 'iOS',
  android: 'Android',
  harmony: 'HarmonyOS',
  desktop: '桌面',
  none: '浏览器',
};
const 账号们 = {
  new: '新用户',
  'mid-plan': '计划走到一半',
  'ended-plan': '计划过完',
  'three-months': '三个月的记录',
  english: '英文的计划',
};
const 组件们 = ['skincare', 'overview', 'water', 'calories', 'cycle', 'nest'];
const 链接们 = ['skincare', 'water', 'calories', 'cycle', 'nest', 'create-plan', 'login'];
const 一小时 = 3_600_000;

/**
 * Read once at start and fixed in the iframe's address, so its checkbox has to load the whole
 * panel again.
 */
const 带试验页面 = new URLSearchParams(location.search).has('trial');
const 屏幕 = 创建元素('iframe', { title: '应用', name: '模拟手机', src: 带试验页面 ? '/?trial#diet' : '/' });
const 键盘 = 创建元素('div', { className: 'keyboard', style: { height: '0' }, children: '键盘' });
const 机身 = 创建元素('div', { className: 'phone', children: [屏幕, 键盘] });
const 通知列表 = 创建元素('ul');
const 事件列表 = 创建元素('ul');
const 钟 = 创建元素('output');

/**
 * Looked up at every call, because a reload gives the iframe new globals. Undefined while the page
 * inside hasn't set it.
 */
const 手机 = () => (屏幕.contentWindow as unknown as { 模拟手机?: 模拟手机 } | null)?.模拟手机;
const 重新打开 = () => 屏幕.contentWindow?.location.reload();
/** 再打开是一个新的网页视图。 */
const 杀掉重开 = () => {
  // Session storage outlives a reload, so it must be cleared by hand to look like a new web view.
  屏幕.contentWindow?.sessionStorage.clear();
  重新打开();
};

function 改(改动: 手机改动, 重开 = false): void {
  if (手机()) 手机()?.修改(改动);
  else 修改手机(改动);
  // Comes after the change, so the reloaded page starts with the new state.
  if (重开) 重新打开();
  刷新();
}

/** 页面和服务一起拨，不然业务日期对不上。 */
async function 拨钟(时钟偏移: number): Promise<void> {
  // The page's clock moves first and stays moved even if the request to the service fails.
  改({ 时钟偏移 });
  await fetch('/api/dev/clock', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ offset: 时钟偏移 }),
  }).catch(() => undefined);
}

/** 让现成的账号回到开头，并用它登录。 */
async function 换账号(seed: string): Promise<void> {
  const 回答 = await fetch('/api/dev/seeds', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ seed, language: 读取手机().语言 }),
  });
  // An answer that isn't JSON fails here, before local storage is touched, so the old account
  // stays.
  const { data } = (await 回答.json()) as { data: { token: string } };
  // Object.keys returns a finished list, so removing keys inside the loop skips none.
  for (const 键 of Object.keys(localStorage)) if (键.startsWith('vorbel_')) localStorage.removeItem(键);
  // Has to follow the loop, which removes this key along with the others that share its prefix.
  localStorage.setItem('vorbel_privacy_consent', 'true');
  localStorage.setItem(`${项目标识}-api-token`, data.token);
  // Puts the iframe's first address back without loading it, so the new account doesn't start on
  // the page where the last one stopped.
  屏幕.contentWindow?.history.replaceState(null, '', 屏幕.src);
  重新打开();
}

const 要说的 = 创建元素('input', { ariaLabel: '通话里要说的话', placeholder: '我中午吃了一碗米饭' });

/** 模拟的通话听不见声音：话从这里递给服务。 */
async function 在通话里说(事件: Event): Promise<void> {
  事件.preventDefault();
  // With nothing typed, the placeholder is what gets said. The text is read before the next line
  // empties the field.
  const body = JSON.stringify({ text: 要说的.value.trim() || 要说的.placeholder });
  要说的.value = '';
  await fetch('/api/dev/say', { method: 'POST', headers: { 'content-type': 'application/json' }, body });
}

const 按钮 = (文字: string, 做: () => unknown) => 创建元素('button', { type: 'button', onclick: 做, children: 文字 });
const 一组 = (名: string, ...children: 子内容[]) =>
  创建元素('fieldset', { children: [创建元素('legend', { children: 名 }), ...children] });

/**
 * The keys of 选项们 are the values handed to 选, and the one equal to 现值 starts out selected.
 */
function 选择<值 extends string>(选项们: Record<值, string>, 现值: 值, 选: (值: 值) => void): HTMLSelectElement {
  return 创建元素('select', {
    onchange: (事件: Event) => 选((事件.target as HTMLSelectElement).value as 值),
    children: Object.entries<string>(选项们).map(([value, 文字]) =>
      创建元素('option', { value, selected: value === 现值, children: 文字 }),
    ),
  });
}

function 勾选(文字: string, 勾着: boolean, 变: (勾着: boolean) => void): HTMLLabelElement {
  const 框 = 创建元素('input', { type: 'checkbox', checked: 勾着, onchange: () => 变(框.checked) });
  return 创建元素('label', { children: [框, 文字] });
}

function 刷新(): void {
  const { 通知们, 时钟偏移 } = 读取手机();
  // The offset is added to the panel's own time: 3,600,000 shows the clock one hour ahead.
  钟.textContent = new Date(Date.now() + 时钟偏移).toLocaleString('zh-CN');
  // The list is rebuilt whole, so notifications that are gone from the state also vanish here.
  通知列表.replaceChildren(
    ...通知们.map((通知) =>
      创建元素('li', {
        children: [
          `${通知.schedule?.at ? new Date(通知.schedule.at).toLocaleString('zh-CN') : '现在'} ${通知.title}：${通知.body} `,
          按钮('点它', () => 手机()?.点通知(通知.id)),
        ],
      }),
    ),
  );
  if (通知们.length === 0) 通知列表.append(创建元素('li', { children: '没有' }));
}

function 记事件(文字: string): void {
  事件列表.prepend(创建元素('li', { children: 文字 }));
  // The newest entry stands first, so the oldest are dropped from the end and 30 remain.
  while (事件列表.childElementCount > 30) 事件列表.lastElementChild?.remove();
}

const 摆键盘 = (高度: number) => 应用样式(键盘, { height: `${高度}px` });
/**
 * The page gives up what the keyboard takes: 291 leaves calc(100% - 291px).
 */
const 挤矮页面 = (高度: number) => 应用样式(屏幕, { height: `calc(100% - ${高度}px)` });

function 换尺寸(名: keyof typeof 尺寸们): void {
  const [宽, 高] = 尺寸们[名];
  应用样式(机身, { width: `${宽}px`, height: `${高}px` });
}

// Each load brings a new phone object without listeners, so they are added again here. The
// keyboard goes back to 0, since the page that opened it is gone.
屏幕.addEventListener('load', () => {
  摆键盘(0);
  挤矮页面(0);
  手机()?.监听('键盘', (高度) => 摆键盘(Number(高度)));
  手机()?.监听('挤矮页面', (高度) => 挤矮页面(Number(高度)));
  手机()?.监听('去设置', () => 记事件('被带去系统设置：闹钟和提醒'));
  手机()?.监听('退出应用', () => 记事件('应用退到了桌面'));
  手机()?.监听('震动', (种类) => 记事件(`震动 ${种类}`));
  手机()?.监听('麦克风', (状态) => 记事件(`麦克风${状态}`));
  手机()?.监听('请求评分', () => 记事件('请求评分'));
});

/**
 * Gives the controls their starting values only; handlers that build on the present state read it
 * again.
 */
const 状态 = 读取手机();
document.body.append(
  机身,
  创建元素('main', {
    children: [
      一组(
        '手机',
        选择(平台们, 状态.平台, (平台) => 改({ 平台 }, true)),
        选择({ 'zh-CN': '中文', 'en-US': 'English' }, 状态.语言, (语言) => {
          // Has to go before 改, which starts the reload, or the page could come up with the stored
          // language.
          localStorage.removeItem(`${项目标识}-language`);
          改({ 语言 }, true);
        }),
        选择(
          Object.fromEntries(Object.keys(尺寸们).map((名) => [名, 名])) as Record<keyof typeof 尺寸们, string>,
          '390 × 844',
          换尺寸,
        ),
        选择({ 216: '矮键盘', 291: '普通键盘', 346: '高键盘' } as Record<string, string>, String(状态.键盘高度), (高) =>
          改({ 键盘高度: Number(高) }),
        ),
        选择({ choose: '相册：挑文件', cancel: '相册：取消', fail: '相册：出错' }, 状态.相册, (相册) => 改({ 相册 })),
        勾选('联网', 状态.联网, (联网) => 改({ 联网 })),
        勾选('刘海', 状态.安全区, (安全区) => 改({ 安全区 }, true)),
        勾选('别的应用在放音乐', 状态.别的声音在放, (别的声音在放) => 改({ 别的声音在放 })),
        勾选('试验页面', 带试验页面, (要) => location.assign(要 ? '?trial' : location.pathname)),
      ),
      一组(
        '账号',
        ...Object.entries(账号们).map(([名, 文字]) => 按钮(文字, () => 换账号(名))),
        按钮('退出登录', () => {
          // Removes only the token; the other stored keys stay, unlike in 换账号.
          localStorage.removeItem(`${项目标识}-api-token`);
          重新打开();
        }),
      ),
      一组(
        '按键',
        按钮('返回键', () => 手机()?.按返回键()),
        按钮('回到桌面', () => 手机()?.切换前台(false)),
        按钮('再打开', () => 手机()?.切换前台(true)),
        按钮('杀掉重开', 杀掉重开),
      ),
      一组(
        '钟',
        钟,
        按钮('+1 小时', () => 拨钟(读取手机().时钟偏移 + 一小时)),
        按钮('+1 天', () => 拨钟(读取手机().时钟偏移 + 24 * 一小时)),
        按钮('现在', () => 拨钟(0)),
      ),
      一组(
        '系统许可',
        ...(Object.entries(状态.许可们) as [keyof 手机状态['许可们'], 许可][]).map(([项, 现值]) =>
          创建元素('label', {
            children: [
              项,
              选择<许可>(
                { prompt: '没问过', granted: '允许', 'prompt-with-rationale': '拒绝过一次', denied: '拒绝' },
                现值,
                (回答) => 改({ 许可们: { [项]: 回答 } }),
              ),
            ],
          }),
        ),
        勾选('闹钟和提醒（安卓）', 状态.准时闹钟, (准时闹钟) => 改({ 准时闹钟 })),
      ),
      一组(
        '桌面小组件',
        ...组件们.map((名) =>
          勾选(名, 状态.桌面组件们.includes(名), (有) =>
            改({ 桌面组件们: [...读取手机().桌面组件们.filter((项) => 项 !== 名), ...(有 ? [名] : [])] }),
          ),
        ),
      ),
      一组(
        '通话',
        创建元素('form', { onsubmit: 在通话里说, children: [要说的, 创建元素('button', { children: '说' })] }),
      ),
      一组('点小组件', ...链接们.map((名) => 按钮(名, () => 手机()?.打开链接(`vorbel://${名}`)))),
      一组('计划好的通知', 通知列表),
      一组('发生的事', 事件列表),
      创建元素('a', { href: '/api/dev/', target: '_blank', children: '让服务出点状况' }),
    ],
  }),
);
// Matches the size that its select shows at the start.
换尺寸('390 × 844');
刷新();
// Keeps the clock running, and picks up notifications that the app inside has planned or cancelled
// in the meantime.
setInterval(刷新, 1000);
