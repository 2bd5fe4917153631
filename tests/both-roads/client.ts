/*
 * Defines the interface through which the shared checks reach a service, and the answers they
 * expect.
 */
import { expect } from 'vitest';

/** 一条路：页面里的工作线程，或者替身的服务器。 */
export type 客户端 = {
  /** 正文是文本时原样送出，好试坏的请求体。 */
  请求(路径: string, 正文: object | string, 令牌?: string): Promise<{ 状态: number; 正文: unknown }>;
  重设管理员密码(密码: string): Promise<void>;
  /** 文件由上传产生，页面里的服务没有上传，所以直接放进数据库。 */
  放入文件(userId: string, 编号们: readonly string[]): Promise<void>;
};

export const 成功 = (data: object = {}) => ({ 状态: 200, 正文: { status: 'success', data } });
/**
 * A refusal by the rules still has status 200; only a malformed request gets 400.
 */
export const 失败 = (data: string) => ({ 状态: 200, 正文: { status: 'fail', data } });
export const 拒绝 = { 状态: 400, 正文: expect.stringMatching(/^(JSON 解析失败|解析 JSON 失败): /) };
