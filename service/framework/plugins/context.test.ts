/*
 * Compares the path plugin with Node's own posix functions over awkward paths: empty, only
 * slashes, dots, trailing slashes, non-ASCII names.
 */
import { posix } from 'node:path';
import { expect, test } from 'vitest';
import { type 响应, type 请求, 默认请求附加参数 } from '../request';
import { 路径解析插件 } from './context';

test.each([
  '/a/b/c.tar.gz',
  '/a/b/',
  '/a/.hidden',
  '/',
  '//',
  '/a',
  'a',
  '',
  '.',
  '..',
  '/a/..',
  '/a.b/c',
  '/a.',
  '/a/b//',
  '/豆 包.png',
])('路径“%s”按 POSIX 的规矩拆开', async (rawPath) => {
  // Encoded because the plugin decodes request.path; rawPath must come back exactly as listed.
  const 请求 = { path: encodeURI(rawPath) } as 请求;
  const 结果 = await new 路径解析插件().运行(请求, {} as 响应, 默认请求附加参数);
  expect(结果.getValue()).toEqual({
    path: { rawPath, dir: posix.dirname(rawPath), file: posix.basename(rawPath), ext: posix.extname(rawPath) },
  });
});
