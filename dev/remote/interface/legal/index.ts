import { 虚拟文件返回器 } from '../../../../service/framework/host/file-returners';
import { 接口 } from '../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../service/framework/logic';
import { Right } from '../../../../service/framework/result';
import { 写成网页, type 协议文档 } from '../../../../web/app/shell/legal/document';
import { 隐私政策 } from '../../../../web/app/shell/legal/privacy';
import { 用户协议 } from '../../../../web/app/shell/legal/terms';
import type { 语言 } from '../../../../web/toolkit/contracts/language';

const 页面们: readonly [路径: string, 文档: 协议文档, 语言: 语言][] = [
  ['/terms', 用户协议, 'zh-CN'],
  ['/terms/en', 用户协议, 'en-US'],
  ['/privacy', 隐私政策, 'zh-CN'],
  ['/privacy/en', 隐私政策, 'en-US'],
];

export default 页面们.map(([路径, 文档, 语言]) => {
  const 网页 = { fileContent: 写成网页(文档, 语言), MIMEType: 'text/html; charset=utf-8' };
  return new 接口(
    路径,
    'get',
    接口逻辑.构造([], async () => new Right(网页)),
    new 虚拟文件返回器(),
  );
});
