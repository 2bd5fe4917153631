// biome-ignore-all lint/suspicious/noTemplateCurlyInString: 这些字符串是被检查的源码
import { expect, test } from 'vitest';
import { 查源码的外观 } from './check-looks.ts';

/**
 * Each case becomes web/app/home/page.ts beside three style sheets. It sees the shell's 钮-主 but
 * not 餐 of the diet area; 钩子 is known only through its 记号 comment, and 旧 in an ordinary comment is
 * not known.
 */
const 查 = (源码: string) =>
  查源码的外观({
    'web/app/shell/kit/look.ts': 'css`.钮-主 { margin: 0; }`',
    'web/app/diet/look.ts': 'css`.餐 { margin: 0; }`',
    'web/app/home/look.ts': 'css`/* 记号 .钩子 */ /* 不再有 .旧 */ .卡.亮 { background: url(a.png); }`',
    'web/app/home/page.ts': 源码,
  });

test.each([
  "f({ className: 种类 === '别的' ? '卡 亮' : '钮-主 钩子' })",
  "f({ className: `卡${亮 ? ' 亮' : ''} 钮-${种类}` })",
  "元素.classList.toggle('亮', 值 === '别的'); 元素.closest('.卡[href=\"a.b\"]')",
  'const 甲 = { margin: 0 } satisfies 样式; const 乙: 样式 = { top: 0 }; f({ style: { ...甲, ...乙 } })',
  "const 色 = { 红: 'red' }; f({ style: { color: 色[名] } })",
  'css`@media print { .卡 { margin: 0; } .卡 b { top: 0; } } @keyframes 转 { to { rotate: 9deg; } }`',
])('放过 %s', (源码) => expect(查(源码)).toEqual([]));

// Each source must give exactly one problem, so the other names in it are shown to pass. The png
// of url(a.png) stands inside the braces and therefore defines no class.
test.each([
  ["f({ className: '卡 量' })", 'class 量'],
  ["f({ className: '餐' })", 'class 餐'],
  ["f({ className: '旧' })", 'class 旧'],
  ["f({ className: 'png' })", 'class png'],
  ["f({ className: `卡${亮 ? ' 量' : ''}` })", 'class 量'],
  ['f({ className: `纽-${种类}` })', 'class 纽-…'],
  ["const 名们 = ['卡', 亮 && '量']; 元素.className = 名们.filter(Boolean).join(' ')", 'class 量'],
  ["const 表 = { 甲: '卡', 乙: '量' } as const; f({ className: 表[键] })", 'class 量'],
  ["const 块 = (字, 类名) => f({ className: 类名 }); 块('字', '量')", 'class 量'],
  ["元素.classList.add('卡', '量')", 'class 量'],
  ["根.querySelector('.卡:not(.量)')", 'class 量'],
  ['const 表 = `p { margn: 0; }`', 'without the css tag'],
  ["f({ textContent: 'p { margn: 0 }' })", 'without the css tag'],
  ['const 甲 = { margn: 0 }; f({ style: { ...(亮 ? 甲 : {}) } })', 'constant 甲'],
  ['const 甲 = { 大: { margn: 0 } } as const; 应用样式(元素, 甲[键])', 'constant 甲'],
  ['export const 卡外观 = { margn: 0 }', 'constant 卡外观'],
  ['css`@media print { .卡 { margin: 0; > b { top: 0; } } }`', 'old browsers drop: > b'],
  ['css`.卡 > :nth-child(1 of b) { margin: 0; }`', 'old browsers drop: .卡 > :nth'],
])('拦下 %s', (源码, 问题) => expect(查(源码)).toEqual([expect.stringContaining(问题)]));
