/*
 * Walks the bodies of non-admin contracts and lists the paths where a million-character string is
 * accepted. The walk follows object fields, union options, array elements, record keys and values,
 * wrappers and pipe inputs.
 */
import { expect, test } from 'vitest';
import * as z from 'zod';
import { 拆开模式, type 模式, 读出契约们 } from '../../../../tests/all-contracts';

/**
 * The photo limit of 14,000,000 lies above this length, so that field is reported; a field capped
 * at 100,000 is not.
 */
const 长文 = 'a'.repeat(1_000_000);

/** 模式里收得下长文的地方，写成怎样走到那里。 */
function 找没上限的(某: 模式, 路: string): string[] {
  const { type, shape = {}, options = [], element, innerType, keyType, valueType, in: 进来的 } = 拆开模式(某);
  if (type === 'string') return z.safeParse(某, 长文).success ? [路] : [];
  const 里面 = [...options, element, innerType, keyType, valueType, 进来的].filter((项) => 项 !== undefined);
  return [
    ...Object.entries(shape).flatMap(([名, 项]) => 找没上限的(项, `${路}.${名}`)),
    ...里面.flatMap((项) => 找没上限的(项, 路)),
  ];
}

test('普通用户送得来的文字都有上限', async () => {
  const 送得来的 = (await 读出契约们()).filter(([, { 身份 }]) => 身份 !== '管理员');
  expect(送得来的.length).toBeGreaterThan(50);
  // 照片写成的数据地址，上限是请求体的大小。
  expect(送得来的.flatMap(([名, { 正文 }]) => 找没上限的(正文, 名))).toEqual(['食物服务契约.img']);
});
