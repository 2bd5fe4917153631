/*
 * Defines how offline diet edits are queued, merged, shown and sent. The 饮食箱 outbox is given 合入 to
 * fold a new edit into those waiting and 送出饮食修改 to deliver one; after delivery the same edit is
 * written into the cached lists. 应用饮食队列 serves both that cache update and the overlay of waiting
 * edits on what was read. Whether an add has been sent decides much of the merging, because the
 * service may already hold it.
 */
import * as z from 'zod';
import { 文档写入契约 } from '../../../toolkit/contracts/api/documents';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 每用户存储键 } from '../storage-keys';
import { 写下份量, type 饮食记录, 饮食记录模式 } from './diet-shape';
import { 写入请求体, 改写文档, type 问法 } from './document-store';
import { 发件箱 } from './outbox';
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
  z.object({
    类型: z.literal('update'),
    记录id: z.string(),
    字段: 饮食记录模式.partial(),
    /** 人看到的和改成的份量。服务上是别的，就是别处又改过。早先的版本没有记。 */
    认得的: z.array(z.string()).optional(),
  }),
  z.object({ 类型: z.literal('remove'), 记录id: z.string() }),
]);
export type 饮食队列项 = z.infer<typeof 饮食队列项模式>;

export const 所属记录 = (项: 饮食队列项): string => (项.类型 === 'add' ? 项.记录._id : 项.记录id);

export const 饮食箱 = new 发件箱<饮食队列项>({
  键: 每用户存储键.饮食队列,
  模式: 饮食队列项模式,
  哪一队: 所属记录,
  合入,
  送出前: (项) => (项.类型 === 'add' ? { ...项, 送出过: true } : 项),
  async 送出(项, { 用户id, 问, 补传 }) {
    await 送出饮食修改(项, 问, 用户id, 补传);
    记进饮食缓存(用户id, 项);
  },
});

export const 读取饮食队列 = (用户id: string): 饮食队列项[] => 饮食箱.排着的(用户id);

/** 同一条记录的几次修改并成最少的几步。 */
function 合入(队列: 饮食队列项[], 项: 饮食队列项): 饮食队列项[] {
  const 记录id = 所属记录(项);
  const 没送出的添加 = 队列.find((旧项) => 旧项.类型 === 'add' && 旧项.记录._id === 记录id && !旧项.送出过);
  switch (项.类型) {
    case 'add':
      // The same operation number queued twice stays one add.
      return 队列.some((旧项) => 旧项.类型 === 'add' && 旧项.操作编号 === 项.操作编号) ? 队列 : [...队列, 项];
    case 'update': {
      // A record waiting to be deleted takes no further edits.
      if (队列.some((旧项) => 旧项.类型 === 'remove' && 旧项.记录id === 记录id)) return 队列;
      let 并进去了 = false;
      const 新队列 = 队列.map((旧项): 饮食队列项 => {
        // An unsent add absorbs the edit, so one add with the final values goes out. A sent one is
        // left alone and the update queues behind it, since the service may already have the first
        // version.
        if (旧项 === 没送出的添加 && 旧项.类型 === 'add') {
          并进去了 = true;
          return { ...旧项, 记录: 饮食记录模式.parse({ ...旧项.记录, ...项.字段 }) };
        }
        if (旧项.类型 !== 'update' || 旧项.记录id !== 记录id) return 旧项;
        并进去了 = true;
        // Amounts pile up across edits: 100 g to 150 g, then to 200 g, keeps all three recognised.
        // An older entry without the list stays without it, which later skips the comparison.
        const 认得的 = 旧项.认得的?.concat(项.认得的 ?? []);
        return { ...旧项, 字段: { ...旧项.字段, ...项.字段 }, 认得的 };
      });
      return 并进去了 ? 新队列 : [...新队列, 项];
    }
    case 'remove': {
      const 其余 = 队列.filter((旧项) => 所属记录(旧项) !== 记录id);
      // An add that never left and its removal cancel out. If the add was sent it is dropped too,
      // but the removal stays, because the record may exist on the service.
      return 没送出的添加 ? 其余 : [...其余, 项];
    }
  }
}

/** 让还没送到的修改先在界面上生效。 */
export function 应用饮食队列(记录们: 饮食记录[], 队列: readonly 饮食队列项[], 日期: string | null): 饮食记录[] {
  let 结果 = 记录们;
  for (const 项 of 队列) {
    if (项.类型 === 'add') {
      // Matched by operation number, so an add the service already lists is not shown twice.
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
function 记进饮食缓存(用户id: string, 项: 饮食队列项): void {
  for (const 条件 of 列出缓存条件(用户id, 集合)) {
    // A condition that is not a string stands for the list of all dates, where no add is filtered
    // out.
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
async function 送出饮食修改(项: 饮食队列项, 问: 问法, 用户id: string, 是补传: boolean): Promise<void> {
  const documentId = 所属记录(项);
  const 改写 = (改: (现在的: object | null) => (饮食队列项 & { 类型: 'update' })['字段'] | null) =>
    改写文档({ 集合, 查询: { documentId }, 校验: z.looseObject({}), 问, 用户id, 改 });
  if (项.类型 === 'add') {
    // 上次送到了、只是没听到回答的，有的服务不收第二遍。补传的先看，有了就不动；人又按了一次的，要改成现在这样。
    if (是补传) await 改写((现在的) => (现在的 ? null : 项.记录));
    else
      await 问(文档写入契约, 写入请求体(集合, { operation: 'add', data: 项.记录 })).catch(async (错误: unknown) => {
        // Only a refusal leads to rewriting the existing record; a lost answer goes straight on.
        // If no such record exists, nothing is written and the first refusal is thrown.
        const 改成了 = 错误 instanceof 接口请求错误 && (await 改写((现在的) => 现在的 && 项.记录)).写了;
        if (!改成了) throw 错误;
      });
  } else if (项.类型 === 'remove') {
    await 问(文档写入契约, 写入请求体(集合, { operation: 'remove', documentId }));
  } else {
    await 改写((现在的) => {
      // Comparing with false lets entries without 认得的 through, as they give undefined. Throwing
      // inside the callback means nothing is written.
      if (现在的 && 是补传 && 项.认得的?.includes(写下份量(现在的)) === false) throw new 接口请求错误('别处又改过');
      return 现在的 && 项.字段;
    });
  }
}

export async function 上传离线饮食队列(用户id: string): Promise<饮食上传结果> {
  const { 送到的, 不收的, 没人答: 网络不可用 } = await 饮食箱.送出排着的(用户id);
  // A refused edit has a name only if it was an add. Removals, and updates that leave the date
  // alone, contribute no date.
  return {
    已同步数量: 送到的.length,
    被拒绝: 不收的.map(({ 项, 错误 }) => ({ 名称: 项.类型 === 'add' ? 项.记录.foodName : '', 原因: 错误.message })),
    网络不可用,
    涉及日期: 送到的.flatMap(
      (项) => (项.类型 === 'add' ? 项.记录.date : 项.类型 === 'update' ? 项.字段.date : null) ?? [],
    ),
  };
}
