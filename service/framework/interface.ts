/*
 * Holds together what is needed to recognise a request and answer it: path, method, logic,
 * returner and a fixed payload. Everything is set in the constructor and only read afterwards
 * through the getters, while 匹配路径 decides whether a path belongs here.
 */
import type { 接口逻辑 } from './logic';
import type { 接口返回器 } from './returner';

/** 一个接口：在哪条路径上、怎样做、怎样回答。造好后不再变，所有请求共用。 */
export class 接口<错误 = unknown, 结果 = unknown> {
  private readonly 请求路径: string | RegExp;
  private readonly 请求方法: string;
  private readonly 接口逻辑: 接口逻辑<never, object, 错误, 结果>;
  private readonly 接口返回器: 接口返回器;
  private readonly 接口负载: Readonly<Record<string, unknown>>;

  constructor(
    请求路径: string | RegExp,
    请求方法: string,
    接口逻辑: 接口逻辑<never, object, 错误, 结果>,
    接口返回器: 接口返回器<错误, 结果>,
    接口负载: Readonly<Record<string, unknown>> = {},
  ) {
    this.请求路径 = 请求路径;
    this.请求方法 = 请求方法;
    this.接口逻辑 = 接口逻辑;
    this.接口返回器 = 接口返回器;
    this.接口负载 = 接口负载;
  }

  获得路径(): string | RegExp {
    return this.请求路径;
  }

  获得方法(): string {
    return this.请求方法;
  }

  获得接口逻辑(): 接口逻辑<never, object, 错误, 结果> {
    return this.接口逻辑;
  }

  获得接口返回器(): 接口返回器 {
    return this.接口返回器;
  }

  获得接口负载(): Readonly<Record<string, unknown>> {
    return this.接口负载;
  }

  匹配路径(路径: string): boolean {
    // A string must match exactly, so /a does not match /a/; a pattern matches anywhere in the
    // path unless it is anchored.
    if (typeof this.请求路径 === 'string') return this.请求路径 === 路径;
    // 带 g 或 y 标志的模式会记住上次停在哪里。
    this.请求路径.lastIndex = 0;
    return this.请求路径.test(路径);
  }
}
