// 构建配置也引用这个文件，所以带上结尾。
import { 写成网页, type 运营信息 } from './document.ts';
import { 隐私政策 } from './privacy.ts';
import { 用户协议 } from './terms.ts';

/** 四张网页和它们的路径。应用向服务的来源要它们；构建也写出一份，给那个来源用。 */
export function 写出协议网页(运营: 运营信息): [路径: string, 网页: string][] {
  // Yields /terms, /terms/en, /privacy and /privacy/en; 协议文档地址 in viewer.ts builds the same paths,
  // so change both together.
  return Object.entries({ '/terms': 用户协议, '/privacy': 隐私政策 }).flatMap(([路径, 文档]): [string, string][] => [
    [路径, 写成网页(文档, 'zh-CN', 运营)],
    [`${路径}/en`, 写成网页(文档, 'en-US', 运营)],
  ]);
}
