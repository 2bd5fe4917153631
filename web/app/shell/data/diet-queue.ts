import * as z from 'zod';
import { 文档写入契约 } from '../../../toolkit/contracts/api/documents';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 获得当前用户id } from '../session/current-user';
import { 取服务状态 } from '../session/service-status';
import { 创建独跑任务 } from '../session/user-tasks';
import { 写入存储, 每用户存储键, 用户键, 读取存储列表 } from '../storage-keys';
import { type 饮食记录, 饮食记录模式 } from './diet-shape';
import { 写入请求体, 改写文档, 用令牌问, type 问法 } from './document-store';
import { 列出缓存条件, 改缓存 } from './read-cache';

const 集合 = 'diet_records';

const 饮食队列项模式 = z.discriminatedUnion('类型', [
  z.object({
    类型: z.literal('add'),
    操作编号: z.string(),
    记录: 饮食记录模式,
    /** 送出过：服务可能已经有了，只是回答没到。从此不能当它没发生过。 */
    送出过: z.literal(true).exactOptional(),
  }),
  z.object({ 类型: z.literal('update'), 记录id: z.string(), 字段: 饮食记录模式.partial() }),
  z.object({ 类型: z.literal('remove'), 记录id: z.string() }),
]);
export type 饮食队列项 = z.infer<typeof 饮食队列项模式>;

const 队列键 = (用户id: string) => 用户键(每用户存储键.饮食队列, 用户id);

export const 读取饮食队列 = (用户id: string): 饮食队列项[] => 读取存储列表(队列键(用户id), 饮食队列项模式);

const 写入饮食队列 = (用户id: string, 队列: 饮食队列项[]) =>
  写入存储(队列键(用户id), 队列.length === 0 ? null : JSON.stringify(队列));

const 所属记录 = (项: 饮食队列项): string => (项.类型 === 'add' ? 项.记录._id : 项.记录id);

export const 有待传修改 = (用户id: string, 记录id: string): boolean =>
  读取饮食队列(用户id).some((项) => 所属记录(项) === 记录id);

export function 排入饮食队列(用户id: string, 项: 饮食队列项): void {
  写入饮食队列(用户id, 合入(读取饮食队列(用户id), 项));
}

/** 同一条记录的几次修改并成最少的几步。 */
function 合入(队列: 饮食队列项[], 项: 饮食队列项): 饮食队列项[] {
  const 记录id = 所属记录(项);
  const 没送出的添加 = 队列.find((旧项) => 旧项.类型 === 'add' && 旧项.记录._id === 记录id && !旧项.送出过);
  switch (项.类型) {
    case 'add':
      return 队列.some((旧项) => 旧项.类型 === 'add' && 旧项.操作编号 === 项.操作编号) ? 队列 : [...队列, 项];
    case 'update': {
      if (队列.some((旧项) => 旧项.类型 === 'remove' && 旧项.记录id === 记录id)) return 队列;
      let 并进去了 = false;
      const 新队列 = 队列.map((旧项): 饮食队列项 => {
        if (旧项 === 没送出的添加 && 旧项.类型 === 'add') {
          并进去了 = true;
          return { ...旧项, 记录: 饮食记录模式.parse({ ...旧项.记录, ...项.字段 }) };
        }
        if (旧项.类型 !== 'update' || 旧项.记录id !== 记录id) return 旧项;
        并进去了 = true;
        return { ...旧项, 字段: { ...旧项.字段, ...项.字段 } };
      });
      return 并进去了 ? 新队列 : [...新队列, 项];
    }
    case 'remove': {
      const 其余 = 队列.filter((旧项) => 所属记录(旧项) !== 记录id);
      return 没送出的添加 ? 其余 : [...其余, 项];
    }
  }
}

/** 让还没送到的修改先在界面上生效。 */
export function 应用饮食队列(记录们: 饮食记录[], 队列: readonly 饮食队列项[], 日期: string | null): 饮食记录[] {
  let 结果 = 记录们;
  for (const 项 of 队列) {
    if (项.类型 === 'add') {
      const 已有 = 结果.some(({ operationId }) => operationId === 项.操作编号);
      if (!已有 && (日期 === null || 项.记录.date === 日期)) 结果 = [项.记录, ...结果];
    } else if (项.类型 === 'update') {
      结果 = 结果.map((记录) => (记录._id === 项.记录id ? 饮食记录模式.parse({ ...记录, ...项.字段 }) : 记录));
    } else {
      结果 = 结果.filter(({ _id }) => _id !== 项.记录id);
    }
  }
  return 结果;
}

/** 送到了，就不在队里了：下次读到服务之前，它留在缓存里。 */
export function 记进饮食缓存(用户id: string, 项: 饮食队列项): void {
  for (const 条件 of 列出缓存条件(用户id, 集合)) {
    const 日期 = typeof 条件 === 'string' ? 条件 : null;
    改缓存(用户id, 集合, z.array(饮食记录模式), (记录们) => 应用饮食队列(记录们, [项], 日期), 条件);
  }
}

export type 饮食上传结果 = {
  已同步数量: number;
  被拒绝: { 名称: string; 原因: string }[];
  网络不可用: boolean;
  涉及日期: string[];
};

/**
 * 补传的是早先改的：之后在别处又改过，就留下别处的。记录已经删了，就没有可改的。
 * 每一种都可以照样再送一次。
 */
export async function 送出饮食修改(项: 饮食队列项, 问: 问法, 用户id?: string, 是补传 = false): Promise<void> {
  if (项.类型 === 'add') {
    await 问(文档写入契约, 写入请求体(集合, { operation: 'add', data: 项.记录 }));
  } else if (项.类型 === 'remove') {
    await 问(文档写入契约, 写入请求体(集合, { operation: 'remove', documentId: 项.记录id }));
  } else {
    const { 记录id: documentId, 字段 } = 项;
    const 校验 = z.looseObject({ updatedAt: z.number().nullish() });
    const 改 = (现在的: z.infer<typeof 校验> | null) =>
      !现在的 || (是补传 && (现在的.updatedAt ?? 0) > (字段.updatedAt ?? 0)) ? null : 字段;
    await 改写文档({ 集合, 查询: { documentId }, 校验, 问, 用户id, 改 });
  }
}

/** 没登录、在维护，都不是对这条修改的拒绝：留着下次再送。 */
const 是拒绝 = (错误: unknown): 错误 is 接口请求错误 =>
  错误 instanceof 接口请求错误 && 错误.错误码 !== '未登录' && !取服务状态(错误);

/**
 * 一条一条按次序送出。每次都重新看队列的头一条：等回答的时候，后面的可能又改过或撤掉了。
 * 换了人就停下，剩下的等这个人回来。
 */
export const 上传离线饮食队列 = 创建独跑任务(async (用户id, token): Promise<饮食上传结果> => {
  const 结果: 饮食上传结果 = { 已同步数量: 0, 被拒绝: [], 网络不可用: false, 涉及日期: [] };
  while (API管理器.获得token() === token && 获得当前用户id() === 用户id) {
    const 项 = 取出头一条(用户id);
    if (!项) break;
    try {
      await 送出饮食修改(项, 用令牌问(token), 用户id, true);
      结果.已同步数量 += 1;
      const 日期 = 项.类型 === 'add' ? 项.记录.date : 项.类型 === 'update' ? 项.字段.date : undefined;
      if (日期) 结果.涉及日期.push(日期);
      记进饮食缓存(用户id, 项);
      移出队列(用户id, 项, false);
    } catch (错误) {
      if (!是拒绝(错误)) {
        结果.网络不可用 = true;
        break;
      }
      结果.被拒绝.push({ 名称: 项.类型 === 'add' ? 项.记录.foodName : '', 原因: 错误.message });
      移出队列(用户id, 项, 项.类型 === 'add');
    }
  }
  return 结果;
});

/** 添加先记下“送出过”再送：应用这时被关掉，也不会忘。 */
function 取出头一条(用户id: string): 饮食队列项 | undefined {
  const [首项, ...其余] = 读取饮食队列(用户id);
  if (首项?.类型 !== 'add' || 首项.送出过) return 首项;
  const 标过的: 饮食队列项 = { ...首项, 送出过: true };
  写入饮食队列(用户id, [标过的, ...其余]);
  return 标过的;
}

/** 等回答时又改过的不算送到；添加被拒绝的记录，后面的修改也没有着落了。 */
function 移出队列(用户id: string, 项: 饮食队列项, 连同后续: boolean): void {
  const 原文 = JSON.stringify(项);
  const 留下 = (旧项: 饮食队列项) => (连同后续 ? 所属记录(旧项) !== 所属记录(项) : JSON.stringify(旧项) !== 原文);
  写入饮食队列(用户id, 读取饮食队列(用户id).filter(留下));
}
