import { v4 as randomUUID } from 'uuid';
import { 远端事务 } from './schema';

export type 新记忆 = { content: string; category: string; categoryV2?: string | undefined; source: string };

/** 同一句话再来一次（断网后重发），仍是同一条记忆。 */
export function 记下记忆(用户id: string, { content, category, categoryV2, source }: 新记忆): Promise<void> {
  const 现在 = new Date().toISOString();
  return 远端事务(async (事务) => {
    const 已有 = await 事务
      .selectFrom('remote_memory')
      .select('id')
      .where('user_id', '=', 用户id)
      .where('content', '=', content)
      .executeTakeFirst();
    if (已有) return;
    await 事务
      .insertInto('remote_memory')
      .values({
        id: randomUUID(),
        user_id: 用户id,
        content,
        category,
        category_v2: categoryV2 ?? null,
        source,
        weight: 1,
        created_at: 现在,
        updated_at: 现在,
      })
      .execute();
  });
}
