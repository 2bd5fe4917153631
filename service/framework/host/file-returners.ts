/*
 * Sends files as responses from three sources: a readable stream, content already in memory, and a
 * path on disk. Each returner receives the outcome of the logic, answers a Left with an error
 * body, and sets headers from a Right before sending the bytes. What can fail early, the first
 * chunk of a stream or the reading of a file, is done before those headers are set, so an error
 * answer doesn't carry them.
 */
import { readFile } from 'node:fs/promises';
import { Readable, type Writable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import * as z from 'zod';
import { 记录数据 } from '../redact';
import { 拒收结果, 接口返回器, type 返回实现 } from '../returner';

const 下载内容 = z.object({
  data: z.instanceof(Readable),
  filename: z.string().optional(),
  mimeType: z.string().optional(),
});

/** 把字节流当作下载送出，不必先读进内存。 */
export class 文件流式下载返回器<错误模式 extends z.ZodType> extends 接口返回器<
  z.input<错误模式>,
  z.input<typeof 下载内容>
> {
  private readonly 实现错误类型: 错误模式;

  constructor(实现错误类型: 错误模式) {
    super();
    this.实现错误类型 = 实现错误类型;
  }

  override 获得接口错误形式() {
    return z.object({ status: z.literal('fail'), data: this.实现错误类型 });
  }

  override 获得接口正确形式() {
    // A success is raw bytes and not a JSON reply, so there is no form to declare.
    return z.unknown();
  }

  override readonly 实现: 返回实现<z.input<错误模式>, z.input<typeof 下载内容>> = async (
    _请求,
    响应,
    结局,
    { log },
  ) => {
    const 日志 = log.extend('文件流式下载返回器');
    if (结局.isLeft()) {
      const 值 = 结局.assertLeft().getLeft();
      // The error is checked against the declared type, and the parsed value is what gets sent,
      // not the original.
      const 校验 = await this.实现错误类型.safeParseAsync(值);
      if (!校验.success) return 拒收结果(日志, 值, 校验.error);
      const 回答 = { status: 'fail', data: 校验.data };
      await 记录数据(日志, '最终结果: %o', 回答);
      响应.send(回答);
      return;
    }
    const 值 = 结局.assertRight().getRight();
    // Confirms that data really is a Node Readable before anything touches it.
    const 校验 = 下载内容.safeParse(值);
    if (!校验.success) return 拒收结果(日志, 值, 校验.error);
    const { data, filename, mimeType } = 校验.data;
    // Must stay ahead of the setHeader calls: if the source fails here, the resulting error answer
    // isn't labelled as a download.
    const 数据块们 = await 等到第一块(data);
    if (mimeType !== undefined) 响应.setHeader('Content-Type', mimeType);
    if (filename !== undefined) {
      // The name is percent-encoded as UTF-8 because header values can't carry such characters
      // directly: "照片 a.jpg" becomes %E7%85%A7%E7%89%87%20a.jpg.
      响应.setHeader('Content-Disposition', `attachment; filename*=UTF-8''${encodeURIComponent(filename)}`);
    }
    // pipeline waits when the client reads slowly, and destroys the stream if either side fails.
    await pipeline(数据块们, 响应 as unknown as Writable);
  };
}

/** 源头一开始就坏了的话，回答还没开始，主机来得及答 500。 */
async function 等到第一块(流: Readable): Promise<AsyncGenerator<unknown>> {
  // Taken by hand so that the same iterator can continue after the first chunk.
  const 迭代 = 流[Symbol.asyncIterator]();
  const 首块 = await 迭代.next();
  return (async function* () {
    // An empty stream gives an empty body, not an undefined chunk.
    if (首块.done) return;
    yield 首块.value;
    // Ending early passes through yield* to the stream's own iterator, which then destroys the
    // stream.
    yield* 迭代;
  })();
}

type 缓存选项 = { 缓存控制?: string };
type 文件内容 = { fileContent: string | Uint8Array; MIMEType: string };

/** 送出逻辑在内存里造好的内容。 */
export class 虚拟文件返回器 extends 接口返回器<unknown, 文件内容> {
  private readonly 选项: 缓存选项;

  constructor(选项: 缓存选项 = {}) {
    super();
    this.选项 = 选项;
  }

  override 获得接口错误形式() {
    return z.unknown();
  }

  override 获得接口正确形式() {
    return z.unknown();
  }

  override readonly 实现: 返回实现<unknown, 文件内容> = async (_请求, 响应, 结局, { log }) => {
    const 日志 = log.extend('虚拟文件返回器');
    if (结局.isLeft()) {
      const error = 结局.assertLeft().getLeft();
      await 日志.warn('文件生成失败: %s', error);
      // Every Left becomes a 404, with the error value as it is in the body.
      响应.status(404).send({ error });
      return;
    }
    const { fileContent, MIMEType } = 结局.assertRight().getRight();
    响应.setHeader('Content-Type', MIMEType);
    if (this.选项.缓存控制 !== undefined) 响应.setHeader('Cache-Control', this.选项.缓存控制);
    await 日志.trace('返回虚拟文件, MIME类型: %s', MIMEType);
    // The conversion shares memory with the array, and a view into a larger buffer sends just its
    // own range.
    响应.send(写成字节(fileContent));
  };
}

const 内置类型: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'application/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
  '.eot': 'application/vnd.ms-fontobject',
  '.md': 'text/markdown; charset=utf-8',
  '.xml': 'application/xml',
};

/** 按路径送出磁盘上的文件，类型由扩展名决定。 */
export class 静态文件返回器 extends 接口返回器<unknown, { filePath: string }> {
  /**
   * The dispatcher reads this flag and logs such requests at trace level instead of debug.
   */
  override readonly 静态资源 = true;
  private readonly 缓存控制: string | undefined;
  private readonly 类型们: Map<string, string>;

  constructor(选项: 缓存选项 & { MIME类型映射?: Readonly<Record<string, string>> } = {}) {
    super();
    this.缓存控制 = 选项.缓存控制;
    // Later entries win, so the caller's types override the built-in ones. Keys need the leading
    // dot and lower case.
    this.类型们 = new Map(Object.entries({ ...内置类型, ...选项.MIME类型映射 }));
  }

  override 获得接口错误形式() {
    return z.unknown();
  }

  override 获得接口正确形式() {
    return z.unknown();
  }

  override readonly 实现: 返回实现<unknown, { filePath: string }> = async (_请求, 响应, 结局, { log }) => {
    const 日志 = log.extend('静态文件返回器');
    if (结局.isLeft()) {
      const error = 结局.assertLeft().getLeft();
      await 日志.error('文件获取失败: %s', error);
      响应.status(404).send({ error });
      return;
    }
    const { filePath } = 结局.assertRight().getRight();
    let 内容: Buffer;
    try {
      // The whole file is held in memory, so this suits files of modest size.
      内容 = await readFile(filePath);
    } catch (错误) {
      await 日志.error('读取文件失败: %s, 错误: %o', filePath, 错误);
      响应.status(500).send({ error: '读取文件失败' });
      return;
    }
    // "PHOTO.JPG" is looked up as ".jpg". A path without a dot yields just its last character,
    // which no built-in key matches, so it falls back to the generic type.
    const 类型 = this.类型们.get(filePath.slice(filePath.lastIndexOf('.')).toLowerCase()) ?? 'application/octet-stream';
    响应.setHeader('Content-Type', 类型);
    if (this.缓存控制 !== undefined) 响应.setHeader('Cache-Control', this.缓存控制);
    await 日志.trace('返回文件: %s, MIME类型: %s', filePath, 类型);
    响应.send(内容);
  };
}

/** HTTP 库只认得 Buffer，别的字节数组会被写成 JSON。 */
const 写成字节 = (内容: string | Uint8Array): string | Buffer =>
  typeof 内容 === 'string' ? 内容 : Buffer.from(内容.buffer, 内容.byteOffset, 内容.byteLength);
