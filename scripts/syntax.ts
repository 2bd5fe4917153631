/*
 * Wraps Vite's parser for the source checks: it parses a text, walks its tree with the caller's
 * visitor, and reduces nodes to plain names or template text.
 */
import { type ESTree, parseSync, Visitor } from 'vite';

export type 节点 = ESTree.Node;

/** 模板里 ${…} 的位置。 */
export const 空位 = '¤';
/**
 * A template has one more piece of text than it has expressions, so `a${x}b` becomes a¤b with one
 * mark per expression.
 */
export const 模板文字 = (模板: ESTree.TemplateLiteral) => 模板.quasis.map(({ value }) => value.raw).join(空位);

/**
 * Takes the last part of a member chain, so `a.b.c` gives c, and the target of a default, so `x =
 * 1` gives x. Other nodes and null give an empty string.
 */
export function 名字(点: 节点 | null | undefined): string {
  if (点?.type === 'Identifier' || 点?.type === 'PrivateIdentifier') return 点.name;
  if (点?.type === 'Literal') return String(点.value);
  if (点?.type === 'AssignmentPattern') return 名字(点.left);
  return 点?.type === 'MemberExpression' ? 名字(点.property) : '';
}

const 读过的 = new Map<string, ESTree.Program>();

/** 几种检查都要读所有的源文件，同一份文本只解析一次。 */
export function 走语法树(文件: string, 文本: string, 遇到: ConstructorParameters<typeof Visitor>[0]): void {
  const 树 = 读过的.get(文本) ?? parseSync(文件, 文本).program;
  读过的.set(文本, 树);
  new Visitor(遇到).visit(树);
}
