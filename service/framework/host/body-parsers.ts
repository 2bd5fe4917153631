import express, { type Request, type Response } from 'express';
import multer from 'multer';
import type { 正文选项 } from '../request';
import { 普通对象深合并 } from '../values';

const 兆 = 1024 * 1024;

/** 库的默认上限只有 100 kB，一份周计划或一张图片就会超过；文件和字段则完全没有上限，而它们都放在内存里。 */
const 默认选项: 正文选项 = {
  json: { limit: 10 * 兆 },
  urlencoded: { limit: 10 * 兆 },
  multipart: { limits: { fileSize: 50 * 兆, files: 10, fields: 50, fieldSize: 兆 } },
};

const 只量大小: multer.StorageEngine = {
  _handleFile(_请求, { stream }, 完成) {
    let size = 0;
    stream.on('data', (一块: Buffer) => {
      size += 一块.length;
    });
    stream.on('end', () => 完成(null, { size, buffer: Buffer.alloc(0) }));
  },
  _removeFile: (_请求, _文件, 完成) => 完成(null),
};

const 中间件 = {
  json: (选项: 正文选项['json']) => express.json(选项),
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
  return new Promise((完成, 失败) => 解析(请求, 响应, (错误?: unknown) => (错误 ? 失败(统一过大(错误)) : 完成())));
}

/** 页面从这个名字认出“内容过大”，告诉用户缩小图片。 */
function 统一过大(错误: unknown): unknown {
  if (!(错误 instanceof multer.MulterError) || 错误.code !== 'LIMIT_FILE_SIZE') return 错误;
  return Object.assign(new Error('request entity too large'), { name: 'PayloadTooLargeError' });
}
