/*
 * Plugins that read JSON, form, URL-encoded or query input and check it against a zod schema. The
 * three body kinds go through 解析正文, which has the host read the body, limits its depth and then
 * calls 校验输入; the query plugin calls 校验输入 directly. A failure becomes a Left with code 400 and a
 * text, and a success is wrapped under the plugin's own key: json, form, urlencoded or query.
 */
import * as z from 'zod';
import { type Log, 写成日志文本 } from '../logger';
import { 记录数据 } from '../redact';
import type { 上传文件, 正文选项, 请求, 请求附加参数 } from '../request';
import { type Either, Left, Right } from '../result';
import { 比这更深 } from '../values';
import { 插件 } from './plugin';

const 输入拒绝 = z.object({ code: z.literal(400), data: z.string() });
type 输入拒绝 = z.infer<typeof 输入拒绝>;

/** 日志和拒绝的说法各插件略有不同，照此逐字写出。 */
const 说法 = {
  json: {
    插件: 'JSON参数解析插件',
    格式: 'JSON',
    准备: '准备解析 JSON 参数：%o',
    失败: '解析 JSON 参数失败：%o',
    拒绝: '解析 JSON 失败: %o',
    成功: '成功解析 JSON 参数',
  },
  multipart: {
    插件: 'Form参数解析插件',
    格式: 'Form',
    准备: '准备解析 Form 参数：%o',
    失败: '解析 Form 参数失败：%o',
    拒绝: '解析 Form 参数失败: %o',
    成功: '成功解析 Form 参数和文件',
  },
  urlencoded: {
    插件: 'UrlEncoded参数解析插件',
    格式: 'UrlEncoded',
    准备: '准备解析UrlEncoded数据：%o',
    失败: '解析UrlEncoded数据失败：%o',
    拒绝: '解析UrlEncoded数据失败: %o',
    成功: '成功解析UrlEncoded数据',
  },
  query: {
    插件: 'Query参数解析插件',
    准备: '准备解析 Query 参数：%o',
    失败: '解析 Query 参数失败：%o',
    拒绝: '解析 Query 参数失败: %o',
    成功: '成功解析 Query 参数',
  },
} as const;

/** 贡献只有一项；模式是泛型的，zod 自己推不出这项的类型。 */
const 单项模式 = <键 extends string, 模式 extends z.ZodType>(键: 键, 模式: 模式) =>
  z.object({ [键]: 模式 }) as unknown as z.ZodType<Record<键, z.output<模式>>>;

/** 数据库只读得了一千层，每一层递归都要占栈；应用自己的文档不到十层。 */
const 最深层数 = 64;
/**
 * Applies to the log line and to the answer alike, so one bad list cannot make either of them
 * huge.
 */
const 最多说几处 = 20;

const 拒绝请求 = (data: string): Left<输入拒绝> => new Left({ code: 400, data });

/** 引擎会把读不懂的那段原文写进错误；原文里可能有密码。 */
const 写成错误文本 = (错误: unknown): string => String(错误).replace(/, (\.{3})?".*"(\.{3})? is not valid JSON$/s, '');

async function 校验输入<模式 extends z.ZodType>(
  日志: Log,
  文字: (typeof 说法)[keyof typeof 说法],
  模式: 模式,
  值: unknown,
): Promise<Either<输入拒绝, z.output<模式>>> {
  await 记录数据(日志, 文字.准备, 值);
  // The async form is needed because a schema may contain asynchronous checks, on which the
  // synchronous one throws.
  const 校验 = await 模式.safeParseAsync(值);
  if (!校验.success) {
    // 一个长列表可以处处都错；说出头几处就够了。
    const 错处们 = 校验.error.issues.slice(0, 最多说几处);
    // 说明里会带上送来的键，日志里不要。
    await 日志.warn(文字.失败, JSON.stringify(错处们.map(({ code, path }) => [code, ...path])));
    return 拒绝请求(写成日志文本(文字.拒绝, JSON.stringify(错处们)));
  }
  await 日志.trace(文字.成功);
  // Returns the schema's output and not the raw input, so defaults and conversions in the schema
  // take effect.
  return new Right(校验.data);
}

async function 解析正文<种类 extends keyof 正文选项, 模式 extends z.ZodType>(
  种类: 种类,
  模式: 模式,
  选项: 正文选项[种类],
  请求: 请求,
  附加参数: 请求附加参数,
): Promise<Either<输入拒绝, z.output<模式>>> {
  const 文字 = 说法[种类];
  const 日志 = 附加参数.log.extend(文字.插件);
  try {
    // Fills request.body, and for forms also request.files. It rejects when the body cannot be
    // read, which the catch below turns into a 400.
    await 请求.解析正文(种类, 选项);
    // Checked before the value reaches the log and the schema. Throwing here sends a body that is
    // too deep through the same refusal as a syntax error.
    if (比这更深(请求.body, 最深层数)) throw new Error(`嵌套超过 ${最深层数} 层`);
  } catch (错误) {
    // The shortened text goes into both the log and the answer, so neither repeats the passage
    // that could not be parsed.
    const 原因 = 写成错误文本(错误);
    await 日志.warn(`${文字.格式} 中间件解析失败：%o`, 原因);
    return 拒绝请求(`${文字.格式} 解析失败: ${原因}`);
  }
  // 没有请求体时，HTTP 库让 body 空着。
  return 校验输入(日志, 文字, 模式, 请求.body === undefined ? {} : 请求.body);
}

export class JSON参数解析插件<模式 extends z.ZodType> extends 插件<{ json: z.output<模式> }, 输入拒绝> {
  constructor(模式: 模式, 选项: 正文选项['json'] = {}) {
    super(输入拒绝, 单项模式('json', 模式), async (请求, _响应, 附加参数) =>
      (await 解析正文('json', 模式, 选项, 请求, 附加参数)).map((json) => ({ json })),
    );
  }
}

export class UrlEncoded参数解析插件<模式 extends z.ZodType> extends 插件<{ urlencoded: z.output<模式> }, 输入拒绝> {
  /**
   * extended is true unless the caller's options say otherwise, since those are spread after it.
   */
  constructor(模式: 模式, 选项: 正文选项['urlencoded'] = {}) {
    super(输入拒绝, 单项模式('urlencoded', 模式), async (请求, _响应, 附加参数) =>
      (await 解析正文('urlencoded', 模式, { extended: true, ...选项 }, 请求, 附加参数)).map((urlencoded) => ({
        urlencoded,
      })),
    );
  }
}

export class Query参数解析插件<模式 extends z.ZodType> extends 插件<{ query: z.output<模式> }, 输入拒绝> {
  constructor(模式: 模式) {
    // Works on the query that is already parsed, so it reads no body and has no parse failure of
    // its own to report.
    super(输入拒绝, 单项模式('query', 模式), async (请求, _响应, 附加参数) => {
      const 日志 = 附加参数.log.extend(说法.query.插件);
      return (await 校验输入(日志, 说法.query, 模式, 请求.query)).map((query) => ({ query }));
    });
  }
}

type 表单<字段> = { data: 字段; files: 上传文件[] };

export class Form参数解析插件<模式 extends z.ZodType> extends 插件<{ form: 表单<z.output<模式>> }, 输入拒绝> {
  constructor(模式: 模式, 选项: 正文选项['multipart'] = {}) {
    // Only the fields are checked by the caller's schema. z.custom without a check function
    // accepts any value, so it gives the files a type but does not test them.
    const 表单模式 = z.object({ data: 模式, files: z.array(z.custom<上传文件>()) });
    super(
      输入拒绝,
      单项模式('form', 表单模式 as unknown as z.ZodType<表单<z.output<模式>>>),
      async (请求, _响应, 附加参数) =>
        (await 解析正文('multipart', 模式, 选项, 请求, 附加参数)).map((data) => ({
          form: { data, files: (请求.files ?? []).map(还原文件名) },
        })),
    );
  }
}

/** 解析器把文件名的每个字节当成一个字符交来；还原不成 UTF-8 的保持原样。 */
function 还原文件名(文件: 上传文件): 上传文件 {
  // 豆 is E8 B1 86 in UTF-8 and arrives as three characters with those codes; read as bytes again,
  // they decode to one character.
  const 编码们 = Array.from(文件.originalname, (字) => 字.codePointAt(0) ?? 0);
  // A code above 255 cannot be a single byte, so this name was not delivered byte by byte and is
  // left alone.
  if (编码们.some((编码) => 编码 > 0xff)) return 文件;
  try {
    // fatal makes invalid UTF-8 throw instead of putting in replacement characters, which is what
    // leads to the unchanged name below. The result is a copy; the parser's own object is not
    // changed.
    return { ...文件, originalname: new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(编码们)) };
  } catch {
    return 文件;
  }
}
