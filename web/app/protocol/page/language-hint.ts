/*
 * Guesses the language a plan was written in from its task texts and builds a one-line note when
 * that differs from the interface language.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 获得当前语言, type 语言 } from '../../../toolkit/contracts/language';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';

/** 汉字占三成以上就是中文；既没有汉字也没有字母就说不准。 */
function 判断文本语言(文本们: readonly string[]): 语言 | null {
  const 全文 = 文本们.join('');
  const 汉字 = 全文.match(/[\u3400-\u4dbf\u4e00-\u9fff]/g)?.length ?? 0;
  const 字母 = 全文.match(/[A-Za-z]/g)?.length ?? 0;
  if (汉字 + 字母 === 0) return null;
  // 20 Chinese characters beside 30 letters give 0.4, so zh-CN; 3 beside 7 give exactly 0.3, which
  // is not above the limit, so en-US.
  return 汉字 / (汉字 + 字母) > 0.3 ? 'zh-CN' : 'en-US';
}

/** 计划用什么语言写成，就是什么语言；和界面不一样时说一声。 */
export function 创建语言提示({ weeklyProtocol: 周 }: 协议文档, 要入场: boolean): HTMLElement | null {
  const 计划语言 = 判断文本语言((周?.days.flat() ?? []).map(({ content }) => content));
  if (计划语言 === null || 计划语言 === 获得当前语言()) return null;
  return 创建元素('p', {
    className: `protocol-note${要入场 ? ' protocol-note-enter' : ''}`,
    children: 双语(
      '这份计划是用英文写的，下一份会用中文。',
      'This plan was written in Chinese. Your next one will be in English.',
    ),
  });
}
