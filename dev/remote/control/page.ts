/*
 * Assembles one self-contained HTML page as a string when the module loads: fault options, styles
 * and browser script are built as text and placed into the final template. In the browser, the
 * script fetches the state and redraws scenarios, clock, rules and seeds from it; changes to
 * rules, scenarios, clock and contract mode redraw from the snapshot in their own reply. Script
 * selectors, element ids, name attributes and the members the endpoints expect are tied together
 * by strings alone, so a rename must be made in all of those places.
 */
import { type 故障, 故障表 } from './faults';

/**
 * The parameters a fault uses are joined with spaces into data-uses, which the script splits again
 * to hide each label whose data-parameter is not listed. A fault without parameters gives an empty
 * text, which splits into one empty name that matches no label, so all parameter labels are
 * hidden. Names and descriptions are inserted as raw HTML; a quote or angle bracket in them would
 * break the option.
 */
const 故障选项 = Object.entries(故障表 as Record<string, 故障>)
  .map(([名, { 说明, 参数 = [] }]) => `<option value="${名}" data-uses="${参数.join(' ')}">${说明}</option>`)
  .join('');

/**
 * The label[hidden] rule is needed because labels are set to display: grid, and such a page rule
 * beats the browser's own display: none for the hidden attribute. Without it, parameters the
 * chosen fault does not use would stay on screen although the script has marked them hidden.
 */
const 样式 = `
  :root { color-scheme: light dark; font: 15px/1.6 system-ui, sans-serif; accent-color: #9b516f; }
  body { max-width: 60rem; margin: 0 auto; padding: 1.5rem 1rem 4rem; }
  section { border: 1px solid color-mix(in srgb, currentColor 18%, transparent); border-radius: 1rem; padding: 1rem 1.25rem; margin: 1rem 0; }
  h1 { font-size: 1.4rem; } h2 { font-size: 1.05rem; margin: 0 0 .75rem; }
  form, .row { display: flex; flex-wrap: wrap; gap: .75rem; align-items: end; }
  .row { margin-top: .75rem; }
  label { display: grid; grid-template-columns: minmax(0, auto); gap: .2rem; font-size: .85rem; }
  label[hidden] { display: none; }
  input, select, button { font: inherit; padding: .4rem .7rem; border-radius: .6rem; border: 1px solid color-mix(in srgb, currentColor 35%, transparent); }
  select { max-width: 100%; }
  label { max-width: 100%; }
  button:enabled { cursor: pointer; }
  ul { list-style: none; padding: 0; margin: .75rem 0 0; display: grid; gap: .5rem; }
  li { display: flex; flex-wrap: wrap; gap: .75rem; align-items: center; }
  code { overflow-wrap: anywhere; }
  [role=status] { min-height: 1.6em; }
`;

/** 页面自己的代码：只调用旁边那几个接口，所以页面能做的，命令行和测试也能做。 */
const 脚本 = `
const 找 = (选) => document.querySelector(选);
const 说 = (文字) => { 找('[role=status]').textContent = 文字; };
async function 请求(方法, 路径, 正文) {
  const 回答 = await fetch('/api/dev/' + 路径, { method: 方法,
    ...(正文 && { headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(正文) }) });
  const 文本 = await 回答.text();
  if (!回答.ok) { 说(文本); throw new Error(文本); }
  return JSON.parse(文本).data;
}
const 码 = (文字) => { const c = document.createElement('code'); c.textContent = 文字; return c; };
const 行 = (...内容) => { const li = document.createElement('li'); li.append(...内容); return li; };
const 按钮 = (文字, 做) => { const b = document.createElement('button'); b.textContent = 文字; b.onclick = 做; return b; };
function 显示({ clock, rules, scenarios, seeds, plain }) {
  找('#plain').textContent = plain ? '开着（' + plain + '）' : '关着';
  找('#scenarios').replaceChildren(...scenarios.map(({ scenario, description, on }) =>
    行(Object.assign(按钮(on ? '开着' : '打开', async () => 显示(await 请求('POST', 'scenarios', { scenario }))), { disabled: on, title: scenario }),
      description)));
  找('#now').textContent = new Date(clock.now).toLocaleString() + (clock.offset ? '（拨过）' : '');
  找('#rules').replaceChildren(...(rules.length ? rules.map((规则) => 行(码(JSON.stringify(规则)))) : [行('没有规则，一切正常。')]));
  找('#seeds').replaceChildren(...seeds.map(({ seed, login, password, description }) =>
    行(按钮('重置', async () => { await 请求('POST', 'seeds', { seed, language: 找('#language').value }); 说('已重置：' + description); }),
      description, 码(password ? login + ' / ' + password : login))));
}
const 刷新 = async () => 显示(await 请求('GET', 'state'));
const 故障 = 找('[name=fault]');
const 选参数 = () => {
  const 用到 = 故障.selectedOptions[0].dataset.uses.split(' ');
  for (const 标签 of document.querySelectorAll('[data-parameter]')) 标签.hidden = !用到.includes(标签.dataset.parameter);
};
故障.onchange = 选参数;
找('#rule').onsubmit = async (事件) => {
  事件.preventDefault();
  const 规则 = {};
  for (const 控件 of 事件.target.querySelectorAll('[name]')) {
    if (控件.closest('[hidden]') || 控件.value === '') continue;
    try {
      规则[控件.name] = 控件.type === 'number' ? Number(控件.value) : 控件.name === 'data' ? JSON.parse(控件.value) : 控件.value;
    } catch { 说('数据不是 JSON'); return; }
  }
  显示(await 请求('POST', 'rules', 规则)); 说('已添加规则');
};
找('#clear').onclick = async () => { 显示(await 请求('DELETE', 'rules')); 说('已清除'); };
for (const 钮 of document.querySelectorAll('[data-plain]')) 钮.onclick = async () => {
  const unknown = 钮.dataset.plain;
  显示(await 请求('POST', 'plain', unknown ? { on: true, unknown } : { on: false }));
};
找('#clock').onsubmit = async (事件) => {
  事件.preventDefault();
  显示(await 请求('POST', 'clock', { at: new Date(找('#at').value).toISOString() }));
};
找('#real').onclick = async () => 显示(await 请求('POST', 'clock', { offset: 0 }));
找('#offline').onsubmit = async (事件) => {
  事件.preventDefault();
  const seconds = Number(找('#seconds').value);
  await 请求('POST', 'offline', { seconds }); 说('端口关上 ' + seconds + ' 秒');
};
找('#say').onsubmit = async (事件) => {
  事件.preventDefault();
  const { calls } = await 请求('POST', 'say', { text: 找('#words').value });
  说(calls.length ? '说了' : '现在没有通话'); 事件.target.reset();
};
选参数(); 刷新();
`;

/**
 * The script sits last in the body because it looks up elements as soon as it runs. Name
 * attributes in the rule form become the JSON members of the rule: hidden or empty controls are
 * left out, number inputs are converted, and data is parsed as JSON, so path 'me' with delay '500'
 * and an empty times sends delay 500 and no times at all. The button with an empty data-plain
 * sends on: false. The button for real time needs type="button", or clicking it would submit the
 * clock form too.
 */
export const 控制页 = `<!doctype html>
<html lang="zh-CN">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>替身控制台</title><style>${样式}</style></head>
<body>
<h1>替身控制台</h1>
<p role="status"></p>
<section><h2>出错</h2>
<form id="rule">
  <label>路径<input name="path" required placeholder="me 或 /api/* 或 /ws"></label>
  <label>怎样<select name="fault">${故障选项}</select></label>
  <label data-parameter="text">文字<input name="text"></label>
  <label data-parameter="detail">给用户看的详情<input name="detail"></label>
  <label data-parameter="minutes">几分钟后恢复<input name="minutes" type="number" min="1"></label>
  <label data-parameter="data">数据（JSON）<input name="data" placeholder="[]"></label>
  <label>延迟（毫秒）<input name="delay" type="number" min="0"></label>
  <label>几次（空着就一直）<input name="times" type="number" min="1"></label>
  <button>添加</button>
</form>
<ul id="rules"></ul>
<div class="row"><button id="clear">清除规则和场景</button></div></section>
<section><h2>只照约定：<span id="plain"></span></h2>
<p>不多会，也不多答：没有编号、修订和服务的时间，来几次办几次，文件说删就删。</p>
<div class="row"><button data-plain="ignore">打开，不认得的略过</button>
<button data-plain="refuse">打开，不认得的拒绝</button><button data-plain="">关上</button></div></section>
<section><h2>场景</h2><ul id="scenarios"></ul></section>
<section><h2>时钟：<span id="now"></span></h2>
<form id="clock"><label>拨到<input id="at" type="datetime-local" required></label><button>拨</button>
<button id="real" type="button">回到真的现在</button></form></section>
<section><h2>通话</h2>
<form id="say"><label>替用户说一句<input id="words" required placeholder="我中午吃了一碗米饭"></label><button>说</button></form></section>
<section><h2>断网</h2>
<form id="offline"><label>关上端口（秒）<input id="seconds" type="number" min="1" value="10" required></label><button>断开</button></form></section>
<section><h2>示例账号</h2>
<label>内容的语言<select id="language"><option value="zh-CN">中文</option><option value="en-US">English</option></select></label>
<ul id="seeds"></ul></section>
<script>${脚本}</script>
</body></html>`;
