/*
 * Finds text shown to people that exists only in Chinese. The walk starts at each file's 出口 and
 * goes backwards: 去 queues a node once per wanted member, 去来路 decides by syntax where its value
 * comes from, and 去名字 follows names across scopes, imports and call arguments. 走过 prevents repeats
 * and is also the result, since the final pass asks it which texts were reached.
 */
import { dirname, join } from 'node:path';
import { 名字, 空位, type 节点 } from './syntax.ts';
import {
  写的字,
  分语言的函数,
  加进,
  含着,
  有汉字,
  没分语言的字,
  type 读到的,
  type 读到的源码,
} from './written-texts.ts';

/**
 * Methods whose result still carries the receiver's text, so the walk goes on into the receiver.
 */
const 改字的方法 = /^(replace|replaceAll|split|trim|join|filter)$/;
/** 不会是名字，也不会是键。 */
const 是一句话 = /^\S[^\n]*\p{Script=Han}.*[。？！…]$/su;

/** 可以只有中文的：文件的开头，或者整段的字。 */
const 只有中文也行 = {
  'web/admin/': '管理员的页面只说中文',
  'web/toolkit/table/': '数据表格也是',
  'web/toolkit/log-viewer.ts': '日志也是',
  'web/toolkit/contracts/server-only.ts': '写错了代码的人才看得见',
  [`当前${空位}，点击切换为${空位}`]: '运营后台的排序按钮在两种界面里都说中文',
  无: '过敏一栏存的就是它，显示时另有译法',
  乳霜: '产品的类别存的就是它，显示时另有译法',
  '服务器返回了无法解析的响应，请稍后重试。': '只进日志，给人看的是“意外”那一句',
};
const 可以只有中文 = (文件: string, 文字: string) =>
  Object.keys(只有中文也行).some((例外) => 文件.startsWith(例外) || 文字 === 例外);

/**
 * 给人看的、却只有中文的字。从显示文字的地方往回走，经过变量、成员、形参和返回值，走到的字都是给人看的；
 * 走不到的地方，有头有尾的一句话也算，除非它登记过。
 */
export function 找只有中文的(
  { 文件们, 调用们 }: 读到的源码,
  登记过: (文字: string) => boolean = () => false,
): { 文件: string; 文字: string }[] {
  // For each node, the members asked of it; undefined stands for the value itself. Cycles end
  // because a pair already listed is not queued again.
  const 走过 = new Map<节点, (string | undefined)[]>();
  const 等着: { 点: 节点; 在: 读到的; 成员: string | undefined }[] = [];
  /** 有 `成员` 时，要的是这个值的那个成员。 */
  const 去 = (在: 读到的, 成员: string | undefined, ...点们: (节点 | null | undefined)[]) => {
    for (const 点 of 点们) {
      if (!点 || 走过.get(点)?.includes(成员)) continue;
      加进(走过, 点, 成员);
      等着.push({ 点, 在, 成员 });
    }
  };
  // Follows imports, through re-exports too, to the file that declares the name. An import whose
  // file was not read gives undefined and the trail stops.
  const 找出处 = (在: 读到的, 名: string): { 在: 读到的; 名: string } | undefined => {
    const 引入 = 在.引入.get(名);
    if (!引入) return { 在, 名 };
    const 路径 = join(dirname(在.文件), 引入.来源);
    const 那边 = 文件们.get(`${路径}.ts`) ?? 文件们.get(join(路径, 'index.ts'));
    return 那边 && 找出处(那边, 引入.名);
  };
  const 去名字 = (点: 节点, 这里: 读到的, 成员?: string) => {
    const 出处 = 找出处(这里, 名字(点));
    if (!出处) return;
    const { 在, 名 } = 出处;
    // Inside the same file a scoped source counts only if its scope contains the node; from
    // another file only top-level sources can be seen.
    const 看得见 = 在.来历们.filter(
      (来历) => 来历.名 === 名 && (在 === 这里 && 来历.里 ? 含着(来历.里, 点) : !来历.里),
    );
    // 越靠里的越后读到。
    const 里 = 看得见.at(-1)?.里;
    for (const 来历 of 看得见.filter((来历) => 来历.里 === 里)) {
      // A source that picks a member, as destructuring does, asks its value for that member
      // instead of the one wanted so far.
      const 要的 = 来历.成员 ?? 成员;
      if (来历.序 === undefined) 去(在, 要的, 来历.值);
      // A source with 序 is a parameter: its values are the arguments at that position in calls to
      // the named function, kept only if the callee resolves to this same file.
      const 函数名 = (来历.序 !== undefined && 里 && 在.函数们.get(里)?.名) || '';
      for (const 调用 of (函数名 && 调用们.get(函数名)) || [])
        if (找出处(调用.在, 函数名)?.在 === 在) 去(调用.在, 要的, 调用.点.arguments[来历.序 ?? 0]);
      if (来历.成员) 去(在, 成员, ...(在.成员们.get(来历.成员) ?? []));
    }
  };
  const 去来路 = ({ 点, 在, 成员 }: (typeof 等着)[number]): void => {
    switch (点.type) {
      case 'ConditionalExpression':
        return 去(在, 成员, 点.consequent, 点.alternate);
      case 'LogicalExpression':
        // The left side of && is skipped because it becomes the result only when falsy.
        return 去(在, 成员, 点.operator === '&&' ? null : 点.left, 点.right);
      case 'BinaryExpression':
        return 去(在, 成员, ...(点.operator === '+' ? [点.left, 点.right] : []));
      case 'TemplateLiteral':
        return 去(在, 成员, ...点.expressions);
      case 'ArrayExpression':
        return 去(在, 成员, ...点.elements);
      case 'ObjectExpression':
        // An object is followed only when a member is wanted: for title, only the value under
        // title is queued, now as a value in its own right.
        for (const 项 of 成员 ? 点.properties : [])
          if (项.type === 'SpreadElement') 去(在, 成员, 项.argument);
          else if (名字(项.key) === 成员) 去(在, undefined, 项.value);
        return;
      case 'SpreadElement':
      case 'AwaitExpression':
        return 去(在, 成员, 点.argument);
      case 'ParenthesizedExpression':
      case 'TSAsExpression':
      case 'TSSatisfiesExpression':
      case 'TSNonNullExpression':
      case 'ChainExpression':
        return 去(在, 成员, 点.expression);
      case 'Identifier':
        return 去名字(点, 在, 成员);
      case 'MemberExpression':
        if (点.computed) return;
        // For row.title this asks row for its title; the next line also tries whatever the file
        // records under that member name.
        if (!成员) 去(在, 名字(点), 点.object);
        return 去(在, 成员, ...(在.成员们.get(名字(点)) ?? []));
      case 'CallExpression': {
        // Text that already passes through a per-language function needs no further tracing.
        if (分语言的函数.test(名字(点.callee))) return;
        if (点.callee.type === 'MemberExpression' && 改字的方法.test(名字(点.callee))) 去(在, 成员, 点.callee.object);
        const 出处 = 找出处(在, 名字(点.callee));
        for (const { 名, 返回 } of 出处?.在.函数们.values() ?? []) if (名 === 出处?.名) 去(出处.在, 成员, ...返回);
      }
    }
  };
  for (const 在 of 文件们.values()) 去(在, undefined, ...在.出口);
  // The loop also visits entries that 去来路 appends while it runs, so it ends only when nothing new
  // is found.
  for (const 一处 of 等着) 去来路(一处);
  return [...文件们.values()].flatMap((在) =>
    没分语言的字(在).flatMap((点) => {
      const 文字 = 写的字(点);
      // Text counts if the walk reached it as a value, or if it reads as a whole sentence and is
      // not registered.
      const 给人看 = 走过.get(点)?.includes(undefined) || (是一句话.test(文字) && !登记过(文字));
      return 给人看 && 有汉字.test(文字) && !可以只有中文(在.文件, 文字) ? { 文件: 在.文件, 文字 } : [];
    }),
  );
}
