// biome-ignore-all lint/suspicious/noTemplateCurlyInString: 这些字符串是被检查的源码
import { expect, test } from 'vitest';
import { 找只有中文的 } from './bare-chinese.ts';
import { 查没人用的行 } from './check-texts.ts';
import { 读源码 } from './written-texts.ts';

/**
 * A text can reach the page through an unpacked parameter with a default, or through one unpacked
 * in the function body; the cases below need both ways traced.
 */
const 控件 = `export const 创建按钮 = (内容, { 名称 } = {}) => 创建元素('button', { children: 内容, ariaLabel: 名称 });
  export function 打开面板(配置) { const { 标题 } = 配置; 面板.append(创建元素('h2', { children: 标题 })); }`;
/**
 * The controls stand in a file of their own, so a literal in the page must be followed through the
 * import.
 */
const 读 = (源码: string) =>
  读源码({
    'web/app/shell/kit/controls.ts': 控件,
    'web/app/home/page.ts': `import { 创建按钮, 打开面板 } from '../shell/kit/controls'; ${源码}`,
  });

// Here the Chinese either has its English beside it or goes somewhere that is not page text, such
// as a log, an error, a comparison, a class name or a dataset.
test.each([
  "创建按钮(双语('保存', 'Save')); 元素.textContent = 翻译固定文案('保存')",
  "创建按钮(选择语言文案(() => '保存', () => 'Save')); 创建按钮(英文 ? 'Save' : '保存')",
  "const 表 = { 甲: ['保存', 'Save'] }; for (const 字 of 表.甲) 元素.append(字)",
  "日志.warn('没存上'); throw new Error('缺少编号'); if (状态 === '保存') 播放音效('保存')",
  "创建元素('div', { className: '卡', dataset: { 键: '保存' } })",
  // 函数里的同名变量是另一个。
  "const 标题 = '保存'; const 画 = (标题) => { 元素.textContent = 标题; }; 存('标题', 标题)",
  // 从形参里拿出一个成员，不是写下它。
  "const 过期 = ({ 码 }) => 码 === 0; 过期({ 码: '保存' }); const 取 = () => 信封.码; 元素.textContent = 取().名",
])('放过 %s', (源码) => expect(找只有中文的(读(源码))).toEqual([]));

// Exactly one finding is expected, and it must name page.ts, where the literal is written, not the
// control that puts it on the page.
test.each([
  "元素.textContent = '保存'",
  "元素.ariaLabel = 忙 ? `${名} 保存` : ''",
  "根.append(图, '保存')",
  "元素.setAttribute('aria-label', '保存')",
  "创建按钮('保存')",
  "创建按钮(图标, { 名称: 名称 ?? '保存' })",
  "const 文字 = () => '保存'; 创建按钮([图标, 文字()])",
  "打开面板({ ...共同, 标题: '保存' })",
  "const 配置 = { 标题: '保存' }; 打开面板(配置)",
  "const 行们 = [{ 名: '保存' }]; 根.append(...行们.map((行) => 创建按钮(行.名)))",
  // 走不到的地方，一句话也不会是名字。
  "const 台词 = { 早: ['记得保存哦。'] }; 挑一句(台词)",
  "class 页 { 说(话) { this.提示.textContent = 话; } 存() { this.说('保存'); } }",
])('拦下 %s', (源码) =>
  expect(找只有中文的(读(源码))).toEqual([
    { 文件: 'web/app/home/page.ts', 文字: expect.stringContaining('保存') as string },
  ]),
);

// The table has the single row 保存. A template starting with 保存 or Object.keys on the table counts
// as use; the copy inside 双语 and a function that happens to be called 保存 do not.
test.each([
  ["翻译固定文案('保存')", []],
  ["存({ 保存: 'save' })", []],
  ['翻译固定文案(`保存${几}`)', []],
  ['Object.keys(甲词条)', []],
  ["双语('保存', 'Save')", ['Nothing uses the text "保存" of 甲词条']],
  ['保存()', ['Nothing uses the text "保存" of 甲词条']],
])('%s 用到的行', (源码, 问题们) =>
  expect(查没人用的行(new Map([['甲词条', { 保存: ['保存', 'Save'] }]]), 读(源码))).toEqual(问题们),
);
