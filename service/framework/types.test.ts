import { expectTypeOf, test } from 'vitest';
import * as z from 'zod';
import { 接口 } from './interface';
import { 接口逻辑 } from './logic';
import { 插件 } from './plugins/plugin';
import { type Either, Left, Right, Task } from './result';
import { 常用接口返回器 } from './returner';

const 拒绝模式 = z.object({ code: z.literal(400), data: z.string() });
const 正文插件 = new 插件(
  拒绝模式,
  z.object({ json: z.object({ 名字: z.string() }) }),
  async () => new Right({ json: { 名字: '豆' } }),
);
/**
 * A Task rather than a plugin, so both forms that a plugin list accepts are covered. Its refusal
 * schema is z.never(), so it has no refusal type to add.
 */
const 令牌插件 = new Task(
  async () => new 插件(z.never(), z.object({ userId: z.string().optional() }), async () => new Right({ userId: '1' })),
);

const 检查 = 接口逻辑.构造([令牌插件], async (参数) => {
  expectTypeOf(参数.userId).toEqualTypeOf<string | undefined>();
  // The check removes undefined, which is why the next step sees userId as a plain string.
  return 参数.userId === undefined ? new Left('未登录') : new Right({ userId: 参数.userId });
});

/** 由类型检查来判：插件、步骤、返回器之间的类型都靠推断，接错了不能通过编译。 */
test('类型从插件经过步骤传到返回器', () => {
  const 链 = 接口逻辑
    .空逻辑()
    .绑定(检查)
    .绑定(
      接口逻辑.构造([正文插件, 令牌插件], async (参数, 上游, { log }) => {
        expectTypeOf(参数.json.名字).toEqualTypeOf<string>();
        expectTypeOf(上游).toEqualTypeOf<{ userId: string }>();
        await log.trace('x');
        if (参数.json.名字 === '') return new Left('没有名字');
        return new Right({ 长度: 参数.json.名字.length });
      }),
    );
  // The failures of both steps join into one union, while the success type comes from the last
  // step alone.
  expectTypeOf(链.调用).returns.resolves.toEqualTypeOf<Either<'未登录' | '没有名字', { 长度: number }>>();
  new 接口('/a', 'post', 链, new 常用接口返回器(z.enum(['未登录', '没有名字']), z.object({ 长度: z.number() })));
  // @ts-expect-error 返回器没有列出“没有名字”
  new 接口('/a', 'post', 链, new 常用接口返回器(z.enum(['未登录']), z.object({ 长度: z.number() })));
  // @ts-expect-error 结果少了一项
  new 接口('/a', 'post', 链, new 常用接口返回器(z.enum(['未登录', '没有名字']), z.object({ 宽度: z.number() })));
  // @ts-expect-error 上游没有 userId
  接口逻辑.空逻辑().绑定(接口逻辑.构造([], async (_, 上游: { userId: string }) => new Right(上游)));
});
