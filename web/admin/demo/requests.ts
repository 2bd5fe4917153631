/*
 * Describes the demo endpoints in one table of paths and Zod schemas, and sends requests through
 * it. A caller names an endpoint; its body type and answer type follow from that entry. The answer
 * is parsed before it is handed back, so callers get data of the declared shape or a rejection.
 * File uploads go separately, because they send a form instead of JSON.
 */
import * as z from 'zod';
import type { JSON值 } from '../../toolkit/contracts/envelope';
import { API管理器, type 请求选项 } from '../../toolkit/request/api-manager';

type 示例接口 = { 路径: string; 请求: z.ZodType; 回答: z.ZodType };

const 空 = z.object({});
const 用户 = z.object({ id: z.string(), name: z.string() });
const 排序 = z.object({ field: z.enum(['id', 'name']), direction: z.enum(['asc', 'desc']) });

/** 示例页用到的全部接口。 */
export const 示例接口表 = {
  加法: {
    路径: '/api/demo/base/add',
    请求: z.object({ a: z.number(), b: z.number() }),
    回答: z.object({ res: z.number() }),
  },
  查看登录: { 路径: '/api/demo/auth/is-login', 请求: 空, 回答: z.object({ isLogin: z.boolean() }) },
  登录: {
    路径: '/api/demo/auth/login',
    请求: z.object({ userName: z.string(), userPassword: z.string() }),
    回答: z.object({ token: z.string() }),
  },
  列出用户: {
    路径: '/api/demo/crud/user/read',
    请求: z.object({
      page: z.int(),
      size: z.int(),
      orderBy: z.array(排序).optional(),
      filter: z.object({ id: z.string().optional(), name: z.string().optional() }).optional(),
    }),
    回答: z.object({ data: z.array(用户), total: z.int() }),
  },
  新建用户: {
    路径: '/api/demo/crud/user/create',
    请求: z.object({ name: z.string(), pwd: z.string(), isAdmin: z.boolean() }),
    回答: 空,
  },
  改用户名: {
    路径: '/api/demo/crud/user/update',
    请求: z.object({ userId: z.string(), newName: z.string() }),
    回答: 空,
  },
  删除用户: { 路径: '/api/demo/crud/user/delete', 请求: z.object({ id: z.string() }), 回答: 空 },
  接口类型: { 路径: '/api/demo/interface-types', 请求: 空, 回答: z.object({ types: z.string() }) },
  推送测试: { 路径: '/api/demo/ws/ws-test', 请求: 空, 回答: 空 },
  桌面提示框: { 路径: '/api/demo/electron/dialog', 请求: 空, 回答: 空 },
  桌面焦点: { 路径: '/api/demo/electron/set-focus', 请求: z.object({ value: z.boolean() }), 回答: 空 },
} satisfies Record<string, 示例接口>;

const 上传回答 = z.object({ message: z.string(), files: z.array(z.object({ name: z.string(), size: z.number() })) });

export async function 上传文件(文件们: readonly File[], 说明 = ''): Promise<z.infer<typeof 上传回答>> {
  const 表单 = new FormData();
  // Repeats one field name per file, which is how a form carries a list; an empty list sends no
  // such field.
  for (const 文件 of 文件们) 表单.append('files', 文件);
  // An empty description is left out altogether, not sent as an empty field.
  if (说明 !== '') 表单.append('description', 说明);
  return 上传回答.parse(await API管理器.请求form并处理错误('/api/demo/file/upload-file', 表单));
}

type 接口名 = keyof typeof 示例接口表;
/**
 * The input side is what a caller writes before parsing; the output side below is what parsing
 * returns.
 */
type 请求体<名 extends 接口名> = z.input<(typeof 示例接口表)[名]['请求']>;
type 回答<名 extends 接口名> = z.output<(typeof 示例接口表)[名]['回答']>;

/** 失败时用户已经看到提示，这里照样抛出。 */
export async function 请求示例接口<名 extends 接口名>(
  名称: 名,
  体: 请求体<名>,
  选项: 请求选项 = {},
): Promise<回答<名>> {
  // Widening to 示例接口 makes the schema callable for any name but loses its link to 名, hence the
  // cast on return.
  const { 路径, 回答 }: 示例接口 = 示例接口表[名称];
  // The body is checked by its type alone, at compile time; its schema is not run here. An answer
  // that does not fit makes parse throw, so the promise rejects.
  return 回答.parse(await API管理器.请求postJson并处理错误(路径, 体 as JSON值, 选项)) as 回答<名>;
}
