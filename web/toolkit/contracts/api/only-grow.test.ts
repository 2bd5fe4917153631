/*
 * Checks that the current contracts still fit the snapshot of the previous version, kept as one
 * JSON line per contract. Body and success schemas become JSON Schema, are reduced to the parts
 * being compared, and are then checked in opposite directions: old requests against the new body,
 * new answers against what the old page reads. With `RELEASED` set, the snapshot is rewritten
 * first and the comparison then runs against it.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import * as z from 'zod';
import { 读出契约们 } from '../../../../tests/all-contracts';
import type { 契约 } from './contract';

/**
 * 上一版应用装在人的手机里，照上一版的契约问，也照它来读。发布以后换成新的一版：
 * `RELEASED=1 npx vitest run --project node web/toolkit/contracts/api/only-grow.test.ts`。
 */
const 上一版 = 'web/toolkit/contracts/api/last-version.jsonl';

type 样子 = {
  type?: string | string[];
  const?: unknown;
  enum?: unknown[];
  properties?: Record<string, 样子>;
  required?: string[];
  /** 多一个成员也不收。 */
  strict?: true;
  items?: 样子;
  anyOf?: 样子[];
  allOf?: 样子[];
};
type 一份 = { 问: 样子; 答: 样子 };

/** 只留比较要看的。 */
function 化简(模式: z.core.JSONSchema.BaseSchema): 样子 {
  const { type, enum: 取值, properties, required, items, additionalProperties } = 模式;
  const [几种, 合起来] = [模式.anyOf ?? 模式.oneOf, 模式.allOf].map((们) => 们?.map((某) => 化简(某 as typeof 模式)));
  const 全部 = {
    ...{ type, const: 模式.const, enum: 取值, anyOf: 几种, allOf: 合起来, required },
    properties:
      properties && Object.fromEntries(Object.entries(properties).map(([名, 值]) => [名, 化简(值 as typeof 模式)])),
    items: items && 化简(items as typeof 模式),
    strict: additionalProperties === false || undefined,
  };
  // The round trip drops keys that are `undefined`, giving the same shape as a snapshot line read
  // from disk.
  return JSON.parse(JSON.stringify(全部));
}
/**
 * A field with a default is optional as input but present as output. Old answers are therefore
 * kept as input, what the page needs, and compared with the new output.
 */
const 写成样子 = (模式: z.ZodType, io: 'input' | 'output') =>
  化简(z.toJSONSchema(模式, { io, unrepresentable: 'any' }));

/** 照 `送的` 说的话，`收的` 有哪几处收不下。页面略过不认得的值，所以回答不比取值。 */
function 收不下(送的: 样子, 收的: 样子, 比取值: boolean, 路 = ''): string[] {
  const 再比 = (甲: 样子, 乙: 样子) => 收不下(甲, 乙, 比取值, 路);
  const 最少 = (各种: string[][]) => 各种.reduce((少的, 这种) => (这种.length < 少的.length ? 这种 : 少的));
  // The sender may send any of its alternatives, so each must fit, while the receiver needs one
  // that fits. The sender is split first: for string-or-null on both sides, null then finds its
  // own branch instead of being held against the string one.
  if (送的.anyOf) return 送的.anyOf.flatMap((一种) => 再比(一种, 收的));
  if (收的.anyOf) return 最少(收的.anyOf.map((一种) => 再比(送的, 一种)));
  if (收的.allOf) return 收的.allOf.flatMap((一份) => 再比(送的, 一份));
  // A side without a `type` puts no limit here, so nothing is reported.
  if (!送的.type || !收的.type) return [];
  const 各型 = [收的.type].flat();
  const 不收的 = [送的.type]
    .flat()
    .filter((型) => !各型.includes(型) && !(型 === 'integer' && 各型.includes('number')));
  if (不收的.length > 0) return [`${路}：${不收的}`];
  const 取值 = ({ const: 一个, enum: 几个 }: 样子) => 几个 ?? (一个 === undefined ? undefined : [一个]);
  const 认得的 = 取值(收的);
  // 分得清是哪一种，才比得下去。
  const 换了种 = 送的.const !== undefined && 收的.const !== undefined && 送的.const !== 收的.const;
  // For requests, a free string sent to an enum is a problem: its value list is `undefined`, and
  // the negation makes that true. Two different literals clash even in answers, otherwise a union
  // branch of the wrong kind could look like the best fit.
  if (换了种 || (比取值 && 认得的 && !取值(送的)?.every((值) => 认得的.includes(值)))) return [`${路}：取值`];
  if (送的.items && 收的.items) return 收不下(送的.items, 收的.items, 比取值, `${路}[]`);
  // A field the receiver requires must also be required by the sender; an extra field matters just
  // to a strict receiver.
  const [有的, 收的们] = [送的.properties ?? {}, 收的.properties ?? {}];
  return [
    ...(收的.required ?? []).filter((名) => !送的.required?.includes(名)).map((名) => `${路}.${名}：没有了`),
    ...Object.entries(有的).flatMap(([名, 值]) => {
      const 收 = 收的们[名];
      if (收) return 收不下(值, 收, 比取值, `${路}.${名}`);
      return 收的.strict ? [`${路}.${名}：不收`] : [];
    }),
  ];
}

/** 上一版的页面用更宽的模式读，没有也行。 */
const 不用答的 = ['手机登录契约 答.testCode：没有了', '发送验证码契约 答.testCode：没有了'];

/** 后台和陈列室的页面跟着服务一起换。 */
const 装在手机里的 = ({ 身份, 路径 }: 契约) => 身份 !== '管理员' && !路径.startsWith('/api/demo/');

test('契约只增不减：上一版应用送来的都收，它要读的都还答', async () => {
  const 现在的 = new Map((await 读出契约们()).filter(([, 约]) => 装在手机里的(约)));
  if (process.env.RELEASED) {
    const 行们 = [...现在的].map(([名, { 正文, 成功 }]) =>
      JSON.stringify([名, { 问: 写成样子(正文, 'input'), 答: 写成样子(成功, 'input') }]),
    );
    writeFileSync(上一版, `${行们.join('\n')}\n`);
  }
  const 从前的: [名: string, 一份][] = readFileSync(上一版, 'utf8')
    .trim()
    .split('\n')
    .map((行) => JSON.parse(行));
  // Keeps an empty or cut-off snapshot from passing with little to compare.
  expect(从前的.length).toBeGreaterThan(50);
  const 不行的 = 从前的.flatMap(([名, { 问, 答 }]) => {
    const 约 = 现在的.get(名);
    if (!约) return `${名}：没有了`;
    return [
      ...收不下(问, 写成样子(约.正文, 'input'), true, `${名} 问`),
      ...收不下(写成样子(约.成功, 'output'), 答, false, `${名} 答`),
    ];
  });
  // Compared exactly, order included, so an exception that no longer occurs fails the test too.
  expect(不行的).toEqual(不用答的);
});
