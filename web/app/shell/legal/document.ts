/*
 * Turns a bilingual legal text into one complete HTML page, returned as a string. The text arrives
 * as pairs with Chinese at index 0 and English at index 1; 写成网页 takes one side by language,
 * escapes it and sets it between a fixed head with inline styles and a footer built from the
 * operator settings. Nothing is kept between calls, so the same arguments give the same page.
 */
import { css } from '../../../toolkit/base/css.ts';
import type { 语言 } from '../../../toolkit/contracts/language';
import type { 文案对 } from '../../../toolkit/texts/pair';

export type 协议全文 = {
  标题: 文案对;
  开头: 文案对;
  /** `锚点`让别的页面直接打开这一节。 */
  各节: readonly { 标题: 文案对; 锚点?: string; 段落: readonly 文案对[] }[];
};

/** 运营者是构建和部署时的设置；空着的不显示。 */
export type 运营信息 = Partial<
  Record<'VORBEL_COMPANY_NAME' | 'VORBEL_SUPPORT_EMAIL' | 'VORBEL_FILING_NUMBER', string | undefined>
>;

/**
 * Footer rows appear in this order, each joining a translated label to a value that is the same in
 * both languages.
 */
const 运营信息行: readonly (readonly [设置: keyof 运营信息, 名目: 文案对])[] = [
  ['VORBEL_COMPANY_NAME', ['运营者：', 'Operated by: ']],
  ['VORBEL_SUPPORT_EMAIL', ['联系我们：', 'Contact us: ']],
  ['VORBEL_FILING_NUMBER', ['备案号：', 'Filing number: ']],
];

const 草稿说明: 文案对 = [
  '这是草稿，还没有经过律师审阅，正式发布前会更新。',
  'This is a draft. A lawyer has not reviewed it yet, and it will be updated before release.',
];

const 样式 = css`
  :root {
    color-scheme: light dark;
    color: CanvasText;
    font:
      15px / 1.75 system-ui,
      sans-serif;
  }
  body {
    max-width: 42rem;
    margin: 0 auto;
    padding: 1.25rem 1.25rem 4rem;
    overflow-wrap: anywhere;
  }
  h1 {
    font-size: 1.5rem;
    line-height: 1.3;
  }
  h2 {
    font-size: 1.1rem;
    margin: 2rem 0 0.5rem;
    scroll-margin-top: 1rem;
  }
  p {
    margin: 0.5rem 0;
  }
  .draft {
    margin: 1rem 0;
    border-radius: 1rem;
    padding: 0.75rem 1rem;
    background: #a38bd02e;
    font-size: 0.9rem;
  }
  footer {
    margin-top: 2.5rem;
    font-size: 0.9rem;
  }
`;

/**
 * One pass over the text, so the & of a new reference is not escaped again: <b becomes &#60;b, and
 * a double quote becomes &#34;.
 */
const 转义 = (文字: string) => 文字.replace(/[&<>"]/g, (字) => `&#${字.charCodeAt(0)};`);

/** 一整张网页，不引用别的文件，在框架里也能单独打开。 */
export function 写成网页({ 标题, 开头, 各节 }: 协议全文, 语言: 语言, 运营: 运营信息): string {
  // Languages other than zh-CN take index 1, the English side.
  const 选 = (文字: 文案对) => 转义(文字[语言 === 'zh-CN' ? 0 : 1]);
  // An empty class name short-circuits to an empty string, which leaves a bare p tag.
  const 段 = (文字: 文案对, 类名 = '') => `<p${类名 && ` class="${类名}"`}>${选(文字)}</p>`;
  // The anchor becomes the id exactly as written, so it must equal the fragment that a link
  // carries.
  const 正文 = 各节.map(
    (节) => `<h2${节.锚点 ? ` id="${节.锚点}"` : ''}>${选(节.标题)}</h2>${节.段落.map((文字) => 段(文字)).join('')}`,
  );
  const 落款 = 运营信息行.map(([设置, 名目]) => (运营[设置] ? `<p>${选(名目)}${转义(运营[设置])}</p>` : ''));
  return `<!doctype html>
<html lang="${语言}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${选(标题)}</title>
<style>${样式}</style>
</head>
<body><h1>${选(标题)}</h1>${段(草稿说明, 'draft')}${段(开头)}${正文.join('')}<footer>${落款.join('')}</footer></body>
</html>`;
}
