/*
 * Builds a request body by walking a schema recursively. At string, number and array nodes the
 * caller's candidates are tried first, and the first one the schema accepts is used.
 */
import * as z from 'zod';
import { 拆开模式, type 模式 } from './all-contracts';

export const 某编号 = '3f2b8c1e-5d4a-4c6b-9e7f-1a2b3c4d5e6f';
export const 日期 = (差: number) => new Date(Date.now() + 差 * 86_400_000).toISOString().slice(0, 10);

/** 先试离谱的；模式不收，再试平常的，好走到更里面去。 */
export type 口味 = { 文们?: string[]; 数们?: number[]; 项数们?: number[]; 随便?: unknown };

const 平常的文 = [
  'x',
  某编号,
  日期(0),
  new Date().toISOString(),
  'Asia/Shanghai',
  '13900000000',
  '123456',
  '23:00',
  'usa',
];

/** 照模式造一份它收得下的正文，处处都往离谱里写。 */
export function 造正文(某: 模式, 口味: 口味): unknown {
  const { 文们 = [], 数们 = [], 项数们 = [], 随便 } = 口味;
  const { type, shape = {}, options = [], entries = {}, values = [], ...里面 } = 拆开模式(某);
  // Validates against this node's whole schema, so limits on length or range count too. Gives
  // undefined when no candidate passes.
  const 挑 = (候选们: unknown[]) => 候选们.find((值) => z.safeParse(某, 值).success);
  const { keyType, valueType, element } = 里面;
  if (type === 'string') return 挑([...文们, ...平常的文]);
  if (type === 'number') return 挑([...数们, 1, 5, 0, 100]);
  if (type === 'object') return Object.fromEntries(Object.entries(shape).map(([名, 项]) => [名, 造正文(项, 口味)]));
  if (type === 'enum' || type === 'literal') return [...Object.values(entries), ...values][0];
  if (type === 'array') {
    const 一项 = element && 造正文(element, 口味);
    // One built item is repeated: lengths [1000, 3] try 1000 copies, then 3, then fall back to a
    // single item. The copies share one reference.
    return element && (挑(项数们.map((项数) => Array(项数).fill(一项))) ?? [一项]);
  }
  if (type === 'record') return keyType && valueType && { [String(造正文(keyType, 口味))]: 造正文(valueType, 口味) };
  const 下一层 = options[0] ?? 里面.innerType ?? 里面.in;
  return 下一层 ? 造正文(下一层, 口味) : type === 'boolean' ? true : 随便;
}
