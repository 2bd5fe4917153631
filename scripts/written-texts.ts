/*
 * Turns source files into records of the texts they contain and of where those texts go. One walk
 * over each syntax tree collects literals, places already split by language, values that get
 * displayed, functions with their return values, and the origin of names. Calls go into a map
 * shared by all files, so a function's arguments can be found from other files. Matching is by
 * bare name, without types or scopes beyond the enclosing function.
 */
import type { ESTree } from 'vite';
import { 名字, 模板文字, type 节点, 走语法树 } from './syntax.ts';

type 函数 = ESTree.Function | ESTree.ArrowFunctionExpression;
/** 一个名字在一个函数里（顶层是 null）的来历：写着的值，或者第几个形参，或者其中的一个成员。 */
type 来历 = { 名: string; 里: 函数 | null; 值?: 节点 | null; 序?: number; 成员?: string };
/**
 * Carries the record of its own file, because the shared map mixes calls from all of them.
 */
type 调用 = { 点: ESTree.CallExpression | ESTree.NewExpression; 在: 读到的 };
export type 读到的 = {
  文件: string;
  函数们: Map<函数, { 名: string; 返回: 节点[] }>;
  来历们: 来历[];
  /** 同名的成员不分是哪个对象的。 */
  成员们: Map<string, 节点[]>;
  /**
   * Keyed by the name used in this file, holding the name used in the source: `import { a as b }`
   * is stored under b with 名 a.
   */
  引入: Map<string, { 来源: string; 名: string }>;
  /**
   * Expressions whose value is assigned or passed to one of the display properties and methods
   * below.
   */
  出口: 节点[];
  /** 已经按语言分开的地方；只进日志的也不用分。 */
  分过的: 节点[];
  字面们: 节点[];
  /** 被 Object.keys 整张拿去用的表。 */
  整张用的: string[];
};

/** 写进这些地方的字，页面就显示或者念出来。 */
const 显示的属性 =
  /^(textContent|innerText|innerHTML|children|placeholder|title|alt|ariaLabel|aria-(label|description|valuetext))$/;
const 显示的方法 = /^(append|prepend|replaceChildren|replaceWith|before|after|createTextNode)$/;
export const 分语言的函数 = /^(双语|选择语言文案)$/;
const 中文的键 = /^(zh|zh-CN|中|中文)$/;
const 记日志的方法 = /^(log|debug|info|warn|error)$/;
export const 有汉字 = /\p{Script=Han}/u;

export const 加进 = <键, 值>(表: Map<键, 值[]>, 键: 键, 值: 值) => void 表.set(键, [...(表.get(键) ?? []), 值]);
/**
 * Bounds are inclusive, so a node contains itself. Positions are offsets in one text, so both
 * nodes must come from the same file.
 */
export const 含着 = (外: 节点, 里: 节点) => 外.start <= 里.start && 里.end <= 外.end;
export const 写的字 = (点: 节点 | null | undefined): string => {
  if (点?.type === 'TemplateLiteral') return 模板文字(点);
  return 点?.type === 'Literal' && typeof 点.value === 'string' ? 点.value : '';
};
/** 中文旁边站着它的英文；小写的一个词多半是存的值或颜色。 */
const 是一对 = (中文: 节点 | null | undefined, 英文: 节点 | null | undefined) =>
  有汉字.test(写的字(中文)) && !有汉字.test(写的字(英文)) && /[A-Z]|[a-z¤] /.test(写的字(英文));

/**
 * Looks for a Chinese text directly followed by its English one: '保存', 'Save' is a pair, while
 * '红', 'red' is not, having neither a capital nor a space after a letter. For the first item the
 * predecessor is undefined, which has no Chinese and cannot match.
 */
const 有一对 = (项们: readonly (节点 | null)[]) => 项们.some((项, 序) => 是一对(项们[序 - 1], 项));

function 读文件(文件: string, 文本: string, 调用们: Map<string, 调用[]>): 读到的 {
  const 读到: 读到的 = {
    ...{ 文件, 函数们: new Map(), 来历们: [], 成员们: new Map(), 引入: new Map() },
    ...{ 出口: [], 分过的: [], 字面们: [], 整张用的: [] },
  };
  const 外层: 函数[] = [];
  // Properties that belong to destructuring patterns. The walk meets a pattern before its
  // properties, so they are listed here by the time the Property handler sees them.
  const 解开的 = new Set<节点>();
  // Registers a function under the name of whatever holds it. This happens at the declaration,
  // property or method, before the walk enters the function itself, so the better name is in place
  // first.
  const 起名 = (名: string, 值: 节点 | null | undefined) => {
    if (/^(ArrowFunction|Function)Expression$|^FunctionDeclaration$/.test(值?.type ?? ''))
      读到.函数们.set(值 as 函数, { 名, 返回: [] });
  };
  // Records where each name in a pattern comes from. For the first parameter `{ title: t = 'Hi'
  // }`, t gets two records: member title of parameter 0, and the default value 'Hi'. Rest elements
  // are passed over.
  const 解开 = (模式: 节点 | null, 来历: Omit<来历, '名'>): void => {
    if (模式?.type === 'Identifier') 读到.来历们.push({ 名: 模式.name, ...来历 });
    if (模式?.type === 'AssignmentPattern') {
      解开(模式.left, 来历);
      解开(模式.left, { 里: 来历.里, 值: 模式.right });
    }
    // In a nested pattern the inner key replaces the outer one, so a record names the innermost
    // member.
    if (模式?.type === 'ObjectPattern')
      for (const 项 of 模式.properties) if (项.type === 'Property') 解开(项.value, { ...来历, 成员: 名字(项.key) });
  };
  // Common to object properties, class fields and assignments to members. A field without a value
  // is skipped; a value under a display name is also noted as an exit.
  const 记成员 = (键: 节点, 值: 节点 | null) => {
    if (!值) return;
    起名(名字(键), 值);
    加进(读到.成员们, 名字(键), 值);
    if (显示的属性.test(名字(键))) 读到.出口.push(值);
  };
  const 进 = (点: 函数) => {
    // A function without a name from its holder uses its own, or an empty string when it is passed
    // along anonymously.
    if (!读到.函数们.has(点)) 起名(点.id ? 名字(点.id) : '', 点);
    for (const [序, 形参] of 点.params.entries()) 解开(形参, { 里: 点, 序 });
    // An arrow function with an expression for a body has no return statement, so the body itself
    // is its return value.
    if (点.body && 点.body.type !== 'BlockStatement') 读到.函数们.get(点)?.返回.push(点.body);
    // Pushed last but before the body is walked; the exit handler pops it, which keeps the
    // innermost function at the end of the stack.
    外层.push(点);
  };
  const 出 = () => void 外层.pop();

  走语法树(文件, 文本, {
    ImportDeclaration: ({ source, specifiers }) => {
      for (const 项 of specifiers)
        if (项.type === 'ImportSpecifier') 读到.引入.set(项.local.name, { 来源: source.value, 名: 名字(项.imported) });
    },
    ExportNamedDeclaration: ({ source, specifiers }) => {
      // Re-exports are stored like imports, under the exported name. Without a source the names
      // are this file's own and nothing is stored.
      for (const { exported, local } of source ? specifiers : [])
        读到.引入.set(名字(exported), { 来源: source?.value ?? '', 名: 名字(local) });
    },
    FunctionDeclaration: 进,
    FunctionExpression: 进,
    ArrowFunctionExpression: 进,
    'FunctionDeclaration:exit': 出,
    'FunctionExpression:exit': 出,
    'ArrowFunctionExpression:exit': 出,
    ReturnStatement: ({ argument }) => {
      // A return belongs to the innermost function, whose record was made on entry.
      const 里 = 外层.at(-1);
      if (argument && 里) 读到.函数们.get(里)?.返回.push(argument);
    },
    ClassDeclaration: ({ id, body }) => {
      // A constructor is registered under the class name, which matches how `new X(...)` is filed
      // among the calls.
      for (const 员 of body.body)
        if (员.type === 'MethodDefinition') 起名(名字(员.kind === 'constructor' ? id : 员.key), 员.value);
    },
    VariableDeclarator: ({ id, init }) => {
      起名(名字(id), init);
      // Destructuring works here too: `const { a } = f()` records a as member a of the value f().
      // At the top level the enclosing function is null.
      解开(id, { 里: 外层.at(-1) ?? null, 值: init });
    },
    ObjectPattern: ({ properties }) => {
      for (const 项 of properties) 解开的.add(项);
    },
    Property: (点) => {
      const { key, value } = 点;
      // `({ data }) => …` 是拿出 data，不是写下它。
      if (解开的.has(点)) return;
      记成员(key, value);
      // An unquoted key is an identifier and does not reach the Literal handler, so it is added
      // here when its value is a literal.
      if (value.type === 'Literal') 读到.字面们.push(key);
    },
    PropertyDefinition: ({ key, value }) => 记成员(key, value),
    AssignmentExpression: ({ left, right }) => {
      if (left.type === 'MemberExpression') 记成员(left, right);
    },
    Literal: (点) => void 读到.字面们.push(点),
    TemplateLiteral: (点) => void 读到.字面们.push(点),
    ArrayExpression: (点) => {
      if (有一对(点.elements)) 读到.分过的.push(点);
    },
    ConditionalExpression: (点) => {
      // Either branch may hold the Chinese text, so both orders are tried.
      if (是一对(点.consequent, 点.alternate) || 是一对(点.alternate, 点.consequent)) 读到.分过的.push(点);
    },
    ObjectExpression: (点) => {
      // One key that stands for Chinese marks the whole object as split, including the texts under
      // its other keys.
      if (点.properties.some((项) => 项.type === 'Property' && 中文的键.test(名字(项.key)))) 读到.分过的.push(点);
    },
    NewExpression: (点) => 加进(调用们, 名字(点.callee), { 点, 在: 读到 }),
    CallExpression: (点) => {
      const 方法 = 名字(点.callee);
      加进(调用们, 方法, { 点, 在: 读到 });
      // The whole call is marked, so texts nested anywhere in its arguments count as split too.
      // Log methods are recognised by name, whatever object they are called on.
      if (分语言的函数.test(方法) || 记日志的方法.test(方法) || 有一对(点.arguments)) 读到.分过的.push(点);
      if (方法 === 'keys') 读到.整张用的.push(名字(点.arguments[0]));
      // Must be called on an object: a bare `before(...)` or `after(...)` is some other function,
      // not a DOM method.
      if (点.callee.type === 'MemberExpression' && 显示的方法.test(方法)) 读到.出口.push(...点.arguments);
      // The first argument names the attribute and is not shown itself, so the value after it is
      // what counts as an exit.
      if (方法 === 'setAttribute' && 显示的属性.test(名字(点.arguments[0]))) 读到.出口.push(...点.arguments.slice(1));
    },
  });
  return 读到;
}

export type 读到的源码 = { 文件们: Map<string, 读到的>; 调用们: Map<string, 调用[]> };
export function 读源码(源码: Record<string, string>): 读到的源码 {
  const 调用们 = new Map<string, 调用[]>();
  // The shared map is filled while the files are being read, so it is complete only once the last
  // one is done.
  return { 文件们: new Map(Object.entries(源码).map(([文件, 文本]) => [文件, 读文件(文件, 文本, 调用们)])), 调用们 };
}

/** 没有按语言分开的字：要么是名字和键，要么漏了一种语言。 */
export const 没分语言的字 = ({ 字面们, 分过的 }: 读到的): 节点[] =>
  字面们.filter((点) => !分过的.some((分过) => 含着(分过, 点)));
