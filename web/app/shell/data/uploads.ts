import * as z from 'zod';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 压缩照片 } from './compress-photo';

export type 图片种类 = 'avatar' | 'feedback' | 'chat' | 'journey' | 'skin';

const 上传文件模式 = z.looseObject({ id: z.string(), url: z.string() });
export type 上传文件 = z.infer<typeof 上传文件模式>;

export async function 上传图片文件(图片: Blob, 种类: 图片种类): Promise<上传文件> {
  const token = API管理器.获得token();
  const 用途 = 种类 === 'avatar' || 种类 === 'skin' ? 'avatar' : 'photo';
  const 表单 = new FormData();
  表单.set('kind', 种类);
  表单.set('files', await 压缩照片(图片, `${种类}.jpg`, 用途));
  // 压缩要花时间；这时换了人，照片不能传到别人名下。
  if (API管理器.获得token() !== token) throw new Error('登录已失效');
  return 上传文件模式.parse(await API管理器.请求form并处理错误('/api/project/vorbel/file/upload', 表单));
}
