/*
 * A plugin pairs one async function with two zod schemas, one for its refusal and one for its
 * contribution. 运行 only calls the function; the schemas are handed out by getters and are not
 * applied to the result here. The types at the end turn a list of plugins into the intersection of
 * their contributions.
 */
import type * as z from 'zod';
import type { 响应, 请求, 请求附加参数 } from '../request';
import type { Either, Task } from '../result';

/** 插件的拒绝：直接以这个状态码和内容回答，后面的步骤不再运行。 */
export type 拒绝 = { code: number; data: unknown };

export type 插件实现<贡献, 失败 extends 拒绝 = 拒绝> = (
  请求: 请求,
  响应: 响应,
  附加参数: 请求附加参数,
) => Promise<Either<失败, 贡献>>;

/** 从请求里读出一样东西，放进步骤的参数；读不出就拒绝。 */
export class 插件<贡献, 失败 extends 拒绝 = 拒绝> {
  private readonly 错误类型描述: z.ZodType<失败>;
  private readonly 正确类型描述: z.ZodType<贡献>;
  private readonly 实现: 插件实现<贡献, 失败>;

  constructor(错误类型描述: z.ZodType<失败>, 正确类型描述: z.ZodType<贡献>, 实现: 插件实现<贡献, 失败>) {
    this.错误类型描述 = 错误类型描述;
    this.正确类型描述 = 正确类型描述;
    this.实现 = 实现;
  }

  获得错误类型描述(): z.ZodType<失败> {
    return this.错误类型描述;
  }

  获得正确类型描述(): z.ZodType<贡献> {
    return this.正确类型描述;
  }

  运行(请求: 请求, 响应: 响应, 附加参数: 请求附加参数): Promise<Either<失败, 贡献>> {
    return this.实现(请求, 响应, 附加参数);
  }
}

/** 插件本身，或第一次用到时才造出插件的任务。 */
export type 插件项<贡献 = unknown> = 插件<贡献> | Task<插件<贡献>>;

/**
 * An item that is neither a plugin nor a task of one gives never, which makes the whole
 * intersection below never.
 */
type 贡献于<项> = 项 extends 插件项<infer 贡献> ? 贡献 : never;

/** 一组插件合起来的贡献，即步骤的第一个参数。 */
export type 插件结果<插件们 extends readonly unknown[]> = 插件们 extends readonly [infer 首个, ...infer 其余]
  ? 贡献于<首个> & 插件结果<其余>
  : unknown;
