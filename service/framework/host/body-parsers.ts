/*
 * Reads a request body with the Express or multer parser for its kind, after merging the caller's
 * options with the size defaults. The callback style becomes a promise that rejects when parsing
 * fails.
 */
import express, { type Request, type Response } from 'express';
import multer from 'multer';
import type { 正文选项 } from '../request';
import { 普通对象深合并 } from '../values';

const 兆 = 1024 * 1024;

/** 库的默认上限只有 100 kB，一份周计划就会超过；文件和字段则完全没有上限，而它们都放在内存里。 */
const 默认选项: 正文选项 = {
  json: { limit: 兆 },
  urlencoded: { limit: 兆 },
  multipart: { limits: { fileSize: 50 * 兆, files: 10, fields: 50, fieldSize: 兆 } },
};

const 只量大小: multer.StorageEngine = {
  _handleFile(_请求, { stream }, 完成) {
    let size = 0;
    // Listening for data also keeps the stream flowing; without it the end would not come.
    stream.on('data', (一块: Buffer) => {
      size += 一块.length;
    });
    stream.on('end', () => 完成(null, { size, buffer: Buffer.alloc(0) }));
  },
  _removeFile: (_请求, _文件, 完成) => 完成(null),
};

/** 用了多年的人最大的一份文档也不到它的十分之一。 */
const 最多几个值 = 200_000;
const [逗号, 方括号, 花括号] = Buffer.from(',[{');

/** 一个值只占两三个字节，读出来却要占几十，还要一个个去查：先数一数。文字里的标点也数进去，不差这些。 */
function 数一数值(_请求: unknown, _响应: unknown, 字节们: Buffer): void {
  let 个数 = 0;
  // In UTF-8, bytes of multi-byte characters are all above the ASCII range, so none is mistaken
  // for one of these marks.
  for (let 位置 = 0; 位置 < 字节们.length; 位置++) {
    const 字节 = 字节们[位置];
    if (字节 === 逗号 || 字节 === 方括号 || 字节 === 花括号) 个数++;
  }
  if (个数 > 最多几个值) throw new Error(`内容超过 ${最多几个值} 项`);
}

const 中间件 = {
  // verify sees the unpacked bytes before they are parsed, and a throw there prevents the parsing.
  // It follows the spread, so options can't replace it.
  json: (选项: 正文选项['json']) => express.json({ ...选项, verify: 数一数值 }),
  urlencoded: (选项: 正文选项['urlencoded']) => express.urlencoded(选项),
  multipart: ({ 不留内容, limits = {} }: 正文选项['multipart']) =>
    multer({ limits, storage: 不留内容 ? 只量大小 : multer.memoryStorage() }).any(),
};

/** 读请求体，填好请求的 body 和 files。 */
export function 解析正文<种类 extends keyof 正文选项>(
  请求: Request,
  响应: Response,
  种类: 种类,
  选项: 正文选项[种类],
): Promise<void> {
  const 解析 = 中间件[种类](普通对象深合并(默认选项[种类], 选项) as 正文选项[种类]);
  // 排队的时候走了的人，再也等不到他的正文。
  if (请求.destroyed && !请求.complete) return Promise.reject(new Error('连接断了'));
  return new Promise((完成, 失败) => 解析(请求, 响应, (错误?: unknown) => (错误 ? 失败(统一过大(错误)) : 完成())));
}

/** 页面从这个名字认出“内容过大”，告诉用户缩小图片。 */
function 统一过大(错误: unknown): unknown {
  if (!(错误 instanceof multer.MulterError) || 错误.code !== 'LIMIT_FILE_SIZE') return 错误;
  return Object.assign(new Error('request entity too large'), { name: 'PayloadTooLargeError' });
}
