/*
 * Holds the shape that every interface agreement follows, the helpers that build one, and the
 * types derived from it. 定契约 is the base; 定远端契约 adds the application prefix, and 定函数契约 puts its
 * functions on one shared path, where 函数名 tells them apart. Both set the path and 仅远端 after the
 * spread, so the caller's object can't replace them.
 */
import type * as z from 'zod';

export const 应用前缀 = '/api/project/vorbel/';
export const 云函数路径 = `${应用前缀}call-function`;
export const 盲盒状态路径 = `${应用前缀}collection/status`;

/** 人同意以后，会交给 AI 的几类东西。 */
export type AI用途 = 'skin' | 'protocol' | 'food' | 'asset' | 'chat' | 'memory' | 'voice' | 'report';
export const 没同意AI = '需要先同意使用 AI 服务。';

/** 页面和服务对一个接口的全部约定；两边都只从这里取路径和模式。 */
export type 契约 = {
  路径: string;
  正文: z.ZodType;
  成功: z.ZodType;
  /** 除了没登录、不是管理员，还会答的失败。 */
  失败?: readonly string[];
  /** 不写就是登录了的用户。 */
  身份?: '公开' | '管理员';
  /** 送去的会交给 AI：账号收回了同意，服务就答 `没同意AI`，页面再问人一次。 */
  交给AI?: AI用途;
  /** 页面里的工作线程不回答它。 */
  仅远端?: true;
  /** 有它就用表单送：这些字段是文件，`正文` 是其余的。 */
  文件?: readonly string[];
  /** 读到的会改好整份写回去：有不认得的值就不算读到，免得写丢。别的回答里，页面只略过不认得的那一处。 */
  整份写回?: true;
  /** 推送通道上的一条消息。 */
  推送?: z.ZodType;
  函数名?: string;
  /** 顺带报的数，谁也不等它的回答；被内容拦截器挡下，也不说明断了网。 */
  没人等?: true;
  /** 最多等多少毫秒；不写就是 20 秒，带文件的 60 秒。只有真要做这么久的事才写。 */
  时限?: number;
  /**
   * 再做一遍和做一遍一样：只是读，或者写的是同一个值。连接断在半路时，页面照原样再问一次。
   * 同一个契约有读有写时，由正文说了算；只在认得重复的服务那里才一样的，是 `认得才重问`。
   * 答 `断了才问` 的，不因为久就再问。
   */
  可重问?: true | ((正文: never, 认得重复: boolean) => boolean | '断了才问');
  /**
   * 再做一遍就不对了：请求客户端在地址里写上 `operationId`。认得它的服务记得那次的结局，照样再来，只答那一次的；
   * 只有这样的服务（`服务认得重复`），页面才重问。排着队的事，由调用方给它自己的编号。
   */
  办一次?: true;
  /** 改的是不是同一样东西。同一台设备早先送出、后来才到的，不再改它，答现在的样子。 */
  同一样?: (正文: never) => string;
};

/** 正文里已经有编号（一个提议、一轮聊天、一次工具调用），认得它的服务只办一次。 */
export const 认得才重问 = (_正文: unknown, 认得重复: boolean): boolean => 认得重复;

/**
 * Returns its argument unchanged and checks nothing at run time. The `const` type parameter is the
 * point: it keeps `失败: ['协议不存在']` as that exact text instead of `string`, which 失败文字 depends on.
 */
export const 定契约 = <const 约 extends 契约>(约: 约): 约 => 约;

/** 应用的接口里，只有远端答的。下面的记号：页面没用到的，打包时去得掉。 */
// @__NO_SIDE_EFFECTS__
export const 定远端契约 = <const 约 extends Omit<契约, '路径'>>(名: string, 约: 约) =>
  定契约({ ...约, 路径: `${应用前缀}${名}`, 仅远端: true });

/** 服务函数共用一条路径：`正文` 是请求的 data，`成功` 是回答的 result。 */
export const 定函数契约 = <
  const 约 extends Pick<契约, '正文' | '成功' | '时限' | '可重问' | '交给AI'> & { 函数名: string },
>(
  约: 约,
) => ({ ...约, 路径: 云函数路径, 仅远端: true }) as const;

/**
 * `文件: ['files']` becomes a required `files` field holding one Blob or a list. Without 文件 the
 * result is `unknown`, which vanishes in the intersection in 正文.
 */
type 文件们<约> = 约 extends { 文件: readonly (infer 名 extends string)[] }
  ? Record<名, Blob | readonly Blob[]>
  : unknown;

type 编号<约> = 约 extends { 办一次: true } ? { operationId?: string | undefined } : unknown;

/**
 * Uses the schema's input side, so fields with a default may be left out when sending; 回答 uses the
 * output side, where they are filled in.
 */
export type 正文<约 extends 契约> = z.input<约['正文']> & 文件们<约> & 编号<约>;
export type 回答<约 extends 契约> = z.output<约['成功']>;
/**
 * A contract without 失败 gives `never`, so no specific failure text can be matched against it.
 */
export type 失败文字<约> = 约 extends { 失败: readonly (infer 文字 extends string)[] } ? 文字 : never;
export type 推送消息<约> = 约 extends { 推送: infer 模式 extends z.ZodType } ? z.output<模式> : never;

/**
 * 页面只用回答的一部分，或者要容忍旧服务少给字段时，换一个更宽的模式来读。
 * 它必须收得下契约里的回答，所以两边的字段不会各走各的。
 */
export const 宽读 = <约 extends 契约, 模式 extends z.ZodType>(
  约: 约,
  模式: 模式 & ([回答<约>] extends [z.input<模式>] ? unknown : '收不下契约里的回答'),
): Omit<约, '成功'> & { 成功: 模式 } => ({ ...约, 成功: 模式 });
