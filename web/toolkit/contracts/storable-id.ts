import * as z from 'zod';

/** 用来找东西的名字和编号。数据库会丢掉开头的 U+FEFF，换掉空字符和半个表情：带着它们的，存下就再也找不到。 */
export const 可存标识模式 = z.string().refine((值) => !/^\uFEFF|[\0\p{Cs}]/u.test(值), '含有存不下的字符');
