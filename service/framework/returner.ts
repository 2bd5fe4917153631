/*
 * A returner turns the outcome of an interface into its answer. The common one sets the headers,
 * checks the value against the schema for its side, wraps the parsed value in an envelope, logs
 * its size and sends it; a value that does not fit makes it throw before anything is sent. The
 * custom one leaves all of this to the function it is given.
 */
import * as z from 'zod';
import type { Log } from './logger';
import { 描述数据, 记录数据 } from './redact';
import type { 响应, 请求, 请求附加参数 } from './request';
import type { Either } from './result';

export type 返回实现<错误, 结果> = (
  请求: 请求,
  响应: 响应,
  结局: Either<错误, 结果>,
  附加参数: 请求附加参数,
) => Promise<void>;

/** 把接口的结局写成回答。 */
export abstract class 接口返回器<错误 = never, 结果 = never> {
  /** 静态资源的请求很多，日志只记在 trace 级。 */
  readonly 静态资源: boolean = false;

  /** 整个失败回答的模式。 */
  abstract 获得接口错误形式(): z.ZodType;
  /** 整个成功回答的模式。 */
  abstract 获得接口正确形式(): z.ZodType;

  /** 写成属性而不是方法，逻辑给出的错误和结果才会逐一查对。 */
  abstract readonly 实现: 返回实现<错误, 结果>;
}

/** 不合模式的结果不回答：记下来，交给主机回答 500。 */
export async function 拒收结果(日志: Log, 值: unknown, 报告: z.ZodError): Promise<never> {
  // Only the kind and size of the value go into this line, not its content.
  await 日志.error(`结果无法通过校验: ${描述数据(值)}`);
  await 日志.error('错误: %o', JSON.stringify(报告.issues));
  // This function never returns normally, so a caller that writes return 拒收结果(...) can treat the
  // check as passed afterwards.
  throw new Error('结果无法通过校验');
}

/** 逻辑可以直接给错误值，也可以附上给用户看的详情。 */
export type 带详情错误<错误> = 错误 | { readonly 错误: 错误; readonly 详情?: string };

/** 固定的，或者看请求而定的。 */
type 返回头 = Readonly<Record<string, string>> | ((请求: 请求) => Readonly<Record<string, string>>);

/** 绝大多数接口的返回器：回答标准的响应信封。 */
export class 常用接口返回器<错误模式 extends z.ZodType, 正确模式 extends z.ZodType> extends 接口返回器<
  带详情错误<z.input<错误模式>>,
  z.input<正确模式>
> {
  private readonly 实现错误类型: 错误模式;
  private readonly 实现正确类型: 正确模式;
  private readonly 自定义返回头: 返回头;

  constructor(实现错误类型: 错误模式, 实现正确类型: 正确模式, 自定义返回头: 返回头 = {}) {
    super();
    this.实现错误类型 = 实现错误类型;
    this.实现正确类型 = 实现正确类型;
    this.自定义返回头 = 自定义返回头;
  }

  override 获得接口错误形式() {
    // This schema describes the object that 组成失败回答 builds, so the two must change together. detail
    // is optional because it is left out when there is none.
    return z.object({ status: z.literal('fail'), data: this.实现错误类型, detail: z.string().optional() });
  }

  override 获得接口正确形式() {
    return z.object({ status: z.literal('success'), data: this.实现正确类型 });
  }

  /**
   * An arrow function keeps its this even when 实现 is passed around alone. It is created before the
   * constructor body fills the fields, so they may be read only when it is called.
   */
  override readonly 实现: 返回实现<带详情错误<z.input<错误模式>>, z.input<正确模式>> = async (
    请求,
    响应,
    结局,
    附加参数,
  ) => {
    const 日志 = 附加参数.log.extend('常用接口返回器');
    const 头 = typeof this.自定义返回头 === 'function' ? this.自定义返回头(请求) : this.自定义返回头;
    // Headers must be set before send, and success and failure get the same ones.
    for (const [名称, 值] of Object.entries(头)) 响应.setHeader(名称, 值);
    const 回答 = await 结局.match(
      (值) => this.组成失败回答(值, 日志),
      async (值) => {
        const 校验 = await this.实现正确类型.safeParseAsync(值);
        if (!校验.success) return 拒收结果(日志, 值, 校验.error);
        // The parsed value is sent, not the original, so defaults and transforms of the schema
        // take effect and a plain z.object drops keys it does not know.
        return { status: 'success', data: 校验.data };
      },
    );
    await 记录数据(日志, '最终结果: %o', 回答);
    响应.send(回答);
  };

  private async 组成失败回答(值: unknown, 日志: Log) {
    let 待查 = 值;
    let 详情: unknown;
    // The bare value is tried first, so an error type that has its own field 错误 is accepted whole.
    // With an enum of '未登录', { 错误: '未登录', 详情: 'x' } fails here, is unwrapped below, passes, and
    // 'x' becomes the detail.
    let 校验 = await this.实现错误类型.safeParseAsync(待查);
    if (!校验.success && typeof 值 === 'object' && 值 !== null && '错误' in 值) {
      待查 = 值.错误;
      详情 = '详情' in 值 ? 值.详情 : undefined;
      校验 = await this.实现错误类型.safeParseAsync(待查);
    }
    if (!校验.success) return 拒收结果(日志, 待查, 校验.error);
    return { status: 'fail', data: 校验.data, ...(详情 === undefined ? {} : { detail: 详情 }) };
  }
}

/** 回答的样子完全由给定的函数决定。 */
export class 自定义接口返回器<错误, 结果> extends 接口返回器<错误, 结果> {
  readonly 实现错误类型: z.ZodType<unknown, 错误>;
  readonly 实现正确类型: z.ZodType<unknown, 结果>;
  private readonly 接口错误类型: z.ZodType;
  private readonly 接口正确类型: z.ZodType;
  override readonly 实现: 返回实现<错误, 结果>;

  constructor(
    实现错误类型: z.ZodType<unknown, 错误>,
    实现正确类型: z.ZodType<unknown, 结果>,
    接口错误类型: z.ZodType,
    接口正确类型: z.ZodType,
    实现函数: 返回实现<错误, 结果>,
  ) {
    super();
    this.实现错误类型 = 实现错误类型;
    this.实现正确类型 = 实现正确类型;
    this.接口错误类型 = 接口错误类型;
    this.接口正确类型 = 接口正确类型;
    this.实现 = 实现函数;
  }

  override 获得接口错误形式(): z.ZodType {
    return this.接口错误类型;
  }

  override 获得接口正确形式(): z.ZodType {
    return this.接口正确类型;
  }
}
