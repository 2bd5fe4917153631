/*
 * Checks class names, style texts and style constants across a set of source files without running
 * them. Each file is first read into one record of style sheets, plain strings, constants and the
 * expressions that serve as class, selector or style. Those expressions are then traced back
 * through constants and conditions to the literals they may come from, and compared with the
 * classes of the sheets the file can see. Files must all be read before the first is judged,
 * because a class may be defined in another file.
 */
import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { ESTree } from 'vite';
import { 列出源文件 } from './source-files.ts';
import { 名字, 模板文字, 空位, type 节点, 走语法树 } from './syntax.ts';

/** 一个源文件里和外观有关的东西。 */
type 读到的 = {
  文件: string;
  /** 它引入了哪些区域的东西。 */
  靠着: Set<string>;
  样式表们: string[];
  /** 没有 css 记号的字符串。 */
  文字们: string[];
  /**
   * Scopes are not told apart, so a name declared several times keeps every declaration and each
   * counts as a possible source.
   */
  常量: Map<string, ESTree.VariableDeclarator[]>;
  类名处: 节点[];
  选择器处: 节点[];
  样式处: 节点[];
};

const 类名键 = /^(className|class|.*类名)$/;
const 样式键 = /^(style|元素样式|宿主样式)$/;
const 选择器里的类 = /\.(-?[\p{L}_][\p{L}\w¤-]*)/gu;
/**
 * Two shapes count: a brace with a property ended by a semicolon, or a selector, one space and a
 * braced property. 'p { margn: 0 }' has no semicolon and matches the second way.
 */
const 像样式表 = /\{\s*(?:[a-z-]+|--[\p{L}\w-]+)\s*:[^{}]+;|[\w)\]] \{\s*[a-z-]+\s*:[^{}]+\}/u;

/**
 * web/app/home/page.ts gives web/app/home, web/toolkit/look/tokens.ts gives web/toolkit, and a
 * path outside web counts as pages.
 */
const 区域 = (文件: string) => /^web\/(app\/)?[^/]+/.exec(文件)?.[0] ?? 'pages';

function 读文件(文件: string, 文本: string): 读到的 {
  const 读到: 读到的 = {
    文件,
    靠着: new Set([区域(文件), 'web/toolkit']),
    样式表们: [],
    文字们: [],
    常量: new Map(),
    类名处: [],
    选择器处: [],
    样式处: [],
  };
  // The handler for the tag has to run before the one for the template inside it; otherwise css`…`
  // would land among the plain strings.
  const 有记号 = new Set<节点>();
  const 形参 = new Map<string, string[]>();
  // Calls are judged after the walk, because a function may be declared below its first use and 形参
  // must already hold its parameter names.
  const 调用们: ESTree.CallExpression[] = [];
  const 记下 = (键: string, 值: 节点) => {
    if (类名键.test(键)) 读到.类名处.push(值);
    if (样式键.test(键)) 读到.样式处.push(值);
  };
  走语法树(文件, 文本, {
    ImportDeclaration: ({ source }) => void 读到.靠着.add(区域(join(dirname(文件), source.value))),
    TaggedTemplateExpression: ({ tag, quasi }) => {
      if (名字(tag) === 'css') 有记号.add(quasi);
    },
    TemplateLiteral: (点) => void (有记号.has(点) ? 读到.样式表们 : 读到.文字们).push(模板文字(点)),
    Literal: ({ value }) => {
      if (typeof value === 'string') 读到.文字们.push(value);
    },
    VariableDeclarator: (点) => {
      const 名 = 名字(点.id);
      读到.常量.set(名, [...(读到.常量.get(名) ?? []), 点]);
      if (点.init?.type === 'ArrowFunctionExpression') 形参.set(名, 点.init.params.map(名字));
    },
    FunctionDeclaration: ({ id, params }) => void 形参.set(名字(id), params.map(名字)),
    // 导出的常量用在别的文件里，只能凭名字认。
    ExportNamedDeclaration: ({ declaration: 声明 }) => {
      if (声明?.type !== 'VariableDeclaration') return;
      读到.样式处.push(...声明.declarations.filter(({ id }) => /(样式|外观)$/.test(名字(id))));
    },
    Property: ({ key, value }) => 记下(名字(key), value),
    AssignmentExpression: ({ left, right }) => 记下(名字(left), right),
    CallExpression: (点) => void 调用们.push(点),
  });

  for (const { callee, arguments: 实参 } of 调用们) {
    const 方法 = 名字(callee);
    const 对象 = callee.type === 'MemberExpression' ? 名字(callee.object) : '';
    // The second argument of toggle is a condition, so strings in it are not class names.
    if (对象 === 'classList') 读到.类名处.push(...(方法 === 'toggle' ? 实参.slice(0, 1) : 实参));
    else if (/^(querySelector|querySelectorAll|closest|matches)$/.test(方法)) 读到.选择器处.push(...实参);
    else if (/^应用(宿主)?样式$/.test(方法)) 读到.样式处.push(...实参.slice(1));
    else if (/^(setAttribute|assign)$/.test(方法)) for (const 值 of 实参.slice(1)) 记下(名字(实参[0]), 值);
    else for (const [序, 值] of 实参.entries()) 记下(形参.get(方法)?.[序] ?? '', 值);
  }
  return 读到;
}

/** 一个表达式的值可能来自它的哪几部分。 */
function 来路(点: 节点, 读到: 读到的): (节点 | null)[] {
  switch (点.type) {
    case 'ConditionalExpression':
      return [点.consequent, 点.alternate];
    case 'LogicalExpression':
      // The left side of && is the result only when it is falsy, so it can add no name; || and ??
      // may yield either side.
      return 点.operator === '&&' ? [点.right] : [点.left, 点.right];
    case 'ArrayExpression':
      return 点.elements;
    case 'ObjectExpression':
      return 点.properties;
    case 'TemplateLiteral':
      // 粘在别的字上的空位不是完整的名字。
      return 点.expressions.filter((式, 序) => 式.type !== 'Identifier' || !/\S$/.test(点.quasis[序]?.value.raw ?? ''));
    case 'Property':
      return [点.value];
    case 'SpreadElement':
      return [点.argument];
    case 'MemberExpression':
      // 表[键] may be any value of 表, so the whole object is followed; a fixed member such as 表.甲 is
      // not. join and filter lead back to their list.
      return 点.computed || /^(join|filter)$/.test(名字(点)) ? [点.object] : [];
    case 'CallExpression':
      return [点.callee];
    case 'Identifier':
      return 读到.常量.get(点.name) ?? [];
    case 'VariableDeclarator':
      return [点.init];
    case 'ParenthesizedExpression':
    case 'TSAsExpression':
    case 'TSSatisfiesExpression':
      return [点.expression];
    default:
      return [];
  }
}

function 追溯(起点们: 节点[], 读到: 读到的, 到此为止: (点: 节点) => boolean): 节点[] {
  const 走过 = new Set(起点们);
  // A Set loop also visits entries added while it runs, so this follows the sources to their end,
  // and a constant that refers to itself is still visited once.
  for (const 点 of 走过) if (!到此为止(点)) for (const 前 of 来路(点, 读到)) if (前) 走过.add(前);
  return [...走过];
}

function 可能的文字(起点们: 节点[], 读到: 读到的): string[] {
  // 「前缀-${…}」只凭前缀来查，不再往里看。
  const 是拼的 = (点: 节点) => 点.type === 'TemplateLiteral' && 模板文字(点).includes(`-${空位}`);
  return 追溯(起点们, 读到, 是拼的).flatMap((点) => {
    if (点.type === 'TemplateLiteral') return 模板文字(点);
    return 点.type === 'Literal' && typeof 点.value === 'string' ? 点.value : [];
  });
}

/**
 * Attribute parts are cut out first, or [href="a.b"] would yield a class b.
 */
const 找类名 = (选择器: string) =>
  [...选择器.replace(/\[[^\]]*\]/g, '').matchAll(选择器里的类)].map(([, 名]) => 名 ?? '');
/** 只看花括号前面的选择器，和「记号」注释。 */
const 表里的类名 = (表: string) =>
  [
    ...(表.match(/\/\* 记号[^*]*\*\//g) ?? []),
    ...(表.replace(/\/\*.*?\*\//gs, '').match(/[^{};]+(?=\{)/g) ?? []),
  ].flatMap(找类名);

/**
 * A name with a gap, such as 钮-${种类}, needs only one known class that starts with 钮-; a name
 * without a gap must match exactly. A name that begins with a gap passes as soon as any class is
 * known.
 */
function 认得(名: string, 已知: string[]): boolean {
  const [前缀 = ''] = 名.split(空位);
  return 前缀 === 名 ? 已知.includes(名) : 已知.some((有的) => 有的.startsWith(前缀));
}

function 没有类型的样式常量(读到: 读到的): string[] {
  const 有类型 = (点: 节点) =>
    点.type === 'TSSatisfiesExpression' || (点.type === 'VariableDeclarator' && Boolean(点.id.typeAnnotation));
  const 是对象 = (点: 节点 | null): boolean =>
    点?.type === 'ObjectExpression' || (点?.type === 'TSAsExpression' && 是对象(点.expression));
  // 属性的值是单个样式值，不是样式对象。
  return 追溯(读到.样式处, 读到, (点) => 有类型(点) || 点.type === 'Property').flatMap((点) =>
    点.type === 'VariableDeclarator' && !有类型(点) && 是对象(点.init) ? 名字(点.id) : [],
  );
}

/** 老的网页视图会把这几样整条丢掉：写在规则里面的规则，和 `:nth-child(… of …)`。 */
function 老视图不认的(表: string): string[] {
  const 外面的: string[] = [];
  return [...表.replace(/\/\*.*?\*\//gs, '').matchAll(/([^{};]*)([{}])/g)].flatMap(([, 头 = '', 括号]) => {
    if (括号 === '}') {
      外面的.pop();
      return [];
    }
    const 在规则里 = 外面的.some((前) => !前.startsWith('@'));
    外面的.push(头.trim());
    return 在规则里 || /:nth-[a-z-]+\([^()]* of /.test(头) ? 头.trim() : [];
  });
}

/** 一个文件看得见的样式表：它靠着的各个区域的，手机应用里还有外壳的。 */
const 看得见 = ({ 文件, 靠着 }: 读到的, 表在: string) =>
  靠着.has(区域(表在)) || (文件.startsWith('web/app/') && 表在.startsWith('web/app/shell/'));

export function 查源码的外观(源码: Record<string, string>): string[] {
  const 文件们 = Object.entries(源码).map(([文件, 文本]) => 读文件(文件, 文本));
  const 表们 = 文件们.map(({ 文件, 样式表们 }) => ({ 文件, 类名们: 样式表们.flatMap(表里的类名) }));
  return 文件们.flatMap((读到) => {
    const { 文件 } = 读到;
    const 已知 = 表们.flatMap((表) => (表.类名们.length > 0 && 看得见(读到, 表.文件) ? 表.类名们 : []));
    const 用到 = [
      ...可能的文字(读到.类名处, 读到).flatMap((文字) => 文字.match(/\S+/g) ?? []),
      ...可能的文字(读到.选择器处, 读到).flatMap(找类名),
    ];
    const 问题们 = [
      ...用到.filter((名) => !认得(名, 已知)).map((名) => `uses the unknown class ${名.replaceAll(空位, '…')}`),
      ...读到.文字们
        .filter((文字) => 像样式表.test(文字))
        .map((文字) => `has a style text without the css tag: ${文字.trim().split('\n')[0]?.slice(0, 40)}`),
      ...读到.样式表们.flatMap(老视图不认的).map((头) => `has a nested rule or "of", which old browsers drop: ${头}`),
      ...没有类型的样式常量(读到).map((名) => `has the style constant ${名} without "satisfies 样式"`),
    ];
    // The same problem found twice in a file is told once.
    return [...new Set(问题们)].map((问题) => `${文件} ${问题}`);
  });
}

/** 没有样式表认得的类名，Biome 读不到的样式文本，类型查不到的样式常量。 */
export const 查外观 = (): string[] =>
  查源码的外观(Object.fromEntries(列出源文件(['web', 'pages']).map((文件) => [文件, readFileSync(文件, 'utf8')])));
