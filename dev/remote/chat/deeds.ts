/*
 * Carries out what a chat sentence asks to change: logging food, deleting a meal, checking off a
 * plan task or taking a new nickname. Each deed first reads the present state through the helpers
 * in turn. Three of them then write inside 轮.写 and return an undo registered under a new operation
 * id. Deleting a meal cannot be undone, so it only registers a pending action and changes nothing
 * until that is confirmed.
 */
import type { Transaction } from 'kysely';
import { v4 as 新编号 } from 'uuid';
import { Right } from '../../../service/framework/result';
import { 聊天动作登记 } from '../../../service/interface-logic/project/chat-action-registry';
import { 换修订 } from '../../../service/interface-logic/project/normalized/revisions';
import { 记下办过 } from '../../../service/interface-logic/project/once';
import { 设置协议任务完成状态 } from '../../../service/interface-logic/project/protocol-checkin';
import { 合计 } from '../../../web/app/diet/totals';
import type { 餐次, 饮食记录 } from '../../../web/app/shell/data/diet-shape';
import type { 已执行动作 } from '../../../web/toolkit/contracts/api/chat-actions';
import { 改昵称契约 } from '../../../web/toolkit/contracts/api/profile';
import { 写成记录 } from '../food/records';
import { type 全部表, 远端事务 } from '../model/schema';
import { type 一轮, 列成几行, 办文档, 查今天的计划, 查今天的饮食, type 答复, 读日历, 读档案 } from './turn';

const 昵称最长 = 40;

/**
 * Order matters, because 认出餐次 takes the first match. Snack stands before dinner so that “晚上吃了零食”
 * counts as a snack, although it also contains 晚.
 */
const 餐次表: Record<餐次, [叫法: RegExp, 中文: string, 英文: string]> = {
  snack: [/加餐|零食|夜宵|宵夜|下午茶|snack/i, '加餐', 'snacks'],
  breakfast: [/早|breakfast|morning/i, '早餐', 'breakfast'],
  lunch: [/中午|午餐|午饭|lunch|\bnoon/i, '午餐', 'lunch'],
  dinner: [/晚|dinner|supper|tonight|evening/i, '晚餐', 'dinner'],
};
export const 认出餐次 = (原话: string): 餐次 | undefined =>
  (Object.keys(餐次表) as 餐次[]).find((餐) => 餐次表[餐][0].test(原话));
const 餐名 = ({ 说 }: 一轮, 餐: 餐次) => 说(餐次表[餐][1], 餐次表[餐][2]);

/**
 * Hours are read in the given zone, and h23 makes midnight 0 and not 24. Hours 4 to 10 are
 * breakfast, 11 to 15 lunch, 16 to 20 dinner, and the rest snack.
 */
function 此刻的餐次(timeZone: string): 餐次 {
  const 钟点 = Number(
    new Intl.DateTimeFormat('en', { hour: 'numeric', hourCycle: 'h23', timeZone }).format(Date.now()),
  );
  if (钟点 < 4 || 钟点 >= 21) return 'snack';
  return 钟点 < 11 ? 'breakfast' : 钟点 < 16 ? 'lunch' : 'dinner';
}

/** 和饮食页同一个加法。 */
export const 总热量 = (记录们: readonly 饮食记录[]): number => 合计(记录们, 'calories');

/**
 * The undo opens its own transaction, since the one that made the change has long ended when
 * someone asks for it.
 */
function 可撤销(用户id: string, 描述: string, 撤销: (事务: Transaction<全部表>) => Promise<unknown>): 已执行动作 {
  const operationId = 新编号();
  聊天动作登记.登记可撤销(用户id, operationId, { 描述, 撤销: async () => void (await 远端事务(撤销)) });
  return { operationId, description: 描述, undoable: true };
}

const 删一条饮食 = (用户id: string, documentId: string, 事务: Transaction<全部表>) =>
  办文档(用户id, { operation: 'remove', collection: 'diet_records', documentId }, 事务);

export async function 记饮食(轮: 一轮): Promise<答复> {
  const { 用户id, 原话, 语言, 说 } = 轮;
  const 已有的 = await 查今天的饮食(轮);
  const { businessDate, timeZone } = await 读日历(用户id);
  // A meal named in the sentence wins over the clock.
  const 餐 = 认出餐次(原话) ?? 此刻的餐次(timeZone);
  const 记录们 = 写成记录(原话, 语言, businessDate, 餐);
  const 名字们 = 记录们.map(({ foodName }) => foodName).join(说('、', ', '));
  // The day's total is the records read beforehand plus the new ones: 300 kcal already there and
  // 200 added make 500. Nothing is read again after the write.
  const [哪一餐, 这些, 全天] = [餐名(轮, 餐), 总热量(记录们), 总热量([...已有的, ...记录们])];
  return 轮.写(async (事务) => {
    for (const data of 记录们) await 办文档(用户id, { operation: 'add', collection: 'diet_records', data }, 事务);
    return {
      话: 说(
        `${名字们}记到${哪一餐}里了，大约 ${这些} kcal。今天一共 ${全天} kcal。`,
        `I added ${名字们} to ${哪一餐}, about ${这些} kcal. That makes ${全天} kcal today.`,
      ),
      做了: 可撤销(用户id, 说(`已记入${哪一餐}：${名字们}`, `Added to ${哪一餐}: ${名字们}`), async (事务) => {
        // Deletes by the ids of the records just added, so other entries of the same meal stay.
        for (const { _id } of 记录们) await 删一条饮食(用户id, _id, 事务);
      }),
    };
  });
}

/**
 * The records are picked when the proposal is made. Food logged for that meal before the
 * confirmation is neither listed nor deleted.
 */
export async function 提议删一餐(轮: 一轮): Promise<答复> {
  const { 用户id, 原话, 说 } = 轮;
  const 餐 = 认出餐次(原话) ?? 'snack';
  const 哪一餐 = 餐名(轮, 餐);
  const 记录们 = (await 查今天的饮食(轮)).filter(({ meal }) => meal === 餐);
  if (记录们.length === 0) return { 话: 说(`今天的${哪一餐}还没有记录。`, `Nothing is logged for ${哪一餐} today.`) };
  const pendingId = 新编号();
  const 描述 = 说(`删除今天的${哪一餐}`, `Delete today’s ${哪一餐}`);
  async function 执行() {
    const 项组 = [];
    for (const 记录 of 记录们) {
      const { _id, foodName } = 记录;
      const 故意不删 = 轮.确认缺一项 && 记录 === 记录们.at(-1);
      // Each record goes in its own transaction, so one that is not deleted leaves the others
      // deleted. A record that is already gone gives a count other than 1 and is reported as not
      // deleted.
      const 成功 = !故意不删 && (await 远端事务((事务) => 删一条饮食(用户id, _id, 事务))).deleted === 1;
      const 说明 = 成功 ? 说('已删除', 'Deleted') : 说(`${foodName}没有删掉`, `${foodName} was not deleted`);
      项组.push({ 描述: foodName, 成功, 说明 });
    }
    return { 说明: 描述, 项组 };
  }
  聊天动作登记.登记待确认(用户id, pendingId, { 描述, 执行 });
  return {
    话: 说('删了就找不回来了，你确认一下我再动手。', 'This can’t be undone, so please confirm it first.'),
    提议: {
      ...{ pendingId, kind: 'diet_delete', title: 描述, description: 描述, confirmLabel: 说('确认删除', 'Delete') },
      lines: 记录们.map((记录) =>
        说(`${记录.foodName}（${总热量([记录])} kcal）`, `${记录.foodName} (${总热量([记录])} kcal)`),
      ),
    },
  };
}

/**
 * The g flag lets replace strip every occurrence. It also makes test and exec remember their
 * position between calls, so use search to ask whether a sentence matches.
 */
export const 打卡的说法 =
  /打个?卡|做完了|完成了|[涂用擦]完?了|\b(?:tick(?: off)?|check off|done with|finished|applied)\b/gi;

/** 中文两个字一组，英文取词头。 */
const 拆词 = (文字: string) => [
  ...[...文字.matchAll(/(?=(\p{Script=Han}{2}))/gu)].map(([, 词 = '']) => 词),
  ...(文字.toLowerCase().match(/[a-z]{4,}/g) ?? []).map((词) => 词.slice(0, 6)),
];

export async function 打卡(轮: 一轮): Promise<答复> {
  const { 用户id, 原话, 说 } = 轮;
  const 计划 = await 查今天的计划(轮);
  if (!计划) return { 话: 说('今天没有计划可以打卡。', 'There is no plan to check off today.'), 带路: 'new_protocol' };
  // Action, time and filler words are removed so that they cannot score against a task's text.
  const 词们 = 拆词(原话.replace(打卡的说法, ' ').replace(/今天|今晚|早上|晚上|帮我|today|tonight|with|please/gi, ' '));
  // Only morning and evening narrow the slot; lunch, snack or no meal word leaves all slots open.
  const 时段 = { breakfast: '早', dinner: '晚', lunch: undefined, snack: undefined }[认出餐次(原话) ?? 'snack'];
  // Counts word pieces of the task that the sentence also has. For “给防晒打卡” the pieces are 给防 and
  // 防晒. A task “防晒，出门前涂” scores 100 + 1 = 101, while “洁面，把防晒洗干净” scores 1, since its match comes
  // after the comma.
  const 对上几个 = (文字 = '') => 拆词(文字).filter((词) => 词们.includes(词)).length;
  // 逗号前面是要做的事，后面只是说明：“洁面，把防晒洗干净”不是防晒。一样像的，先算还没做的。
  const [最像的] = 计划.任务们
    .filter(({ slot }) => !时段 || slot === 时段 || slot === '全天')
    .map((任务) => ({
      任务,
      没做: 计划.没做的.includes(任务),
      分: 100 * 对上几个(任务.content.split(/[，,]/)[0]) + 对上几个(任务.content),
    }))
    .filter(({ 分 }) => 分 > 0)
    .sort((甲, 乙) => 乙.分 - 甲.分 || Number(乙.没做) - Number(甲.没做));
  // Checked before the best match is used, so on a finished day the answer is the general one,
  // whichever task was named.
  if (计划.没做的.length === 0) return { 话: 说('今天的都已经打过卡了。', 'Everything is already checked off today.') };
  if (!最像的) {
    const 剩下的 = 列成几行(计划.没做的.map(({ content }) => content));
    return { 话: 说(`是哪一件？今天还没打卡的有：${剩下的}`, `Which one? Still open today:${剩下的}`) };
  }
  const { id, content } = 最像的.任务;
  if (!最像的.没做) return { 话: 说(`「${content}」今天已经打过卡了。`, `“${content}” is already checked off today.`) };
  const 设为 = (事务: Transaction<全部表>, completed: boolean) =>
    设置协议任务完成状态(事务 as never, { 用户id, 协议id: 计划.协议id, 项目id: id, completed });
  // Counted from the list read before the write, with the task about to be checked off taken away.
  const 还剩 = 计划.没做的.length - 1;
  return 轮.写(async (事务) => {
    const { 状态 } = await 设为(事务, true);
    // Throwing rolls the transaction back and fails the round, so no reply claims a check-in that
    // did not happen.
    if (状态 !== '成功') throw new Error(状态);
    return {
      话: 说(`「${content}」打好卡了，今天还剩 ${还剩} 件。`, `“${content}” is checked off. ${还剩} to go today.`),
      做了: 可撤销(用户id, 说(`已打卡：${content}`, `Checked off: ${content}`), (事务) => 设为(事务, false)),
    };
  });
}

/**
 * The name runs up to the first punctuation mark or the end, without a closing 吧: “以后叫我阿圆吧” gives
 * 阿圆.
 */
export const 改昵称的说法 =
  /(?:以后叫我|^请?叫我|昵称改[成为]|\bcall me|\bchange my (?:nick)?name to)\s*([^，。！？,.!?\n]+?)吧?\s*(?:[，。！？,.!?\n]|$)/i;

export async function 改昵称(轮: 一轮): Promise<答复> {
  const { 用户id, 原话, 说 } = 轮;
  const 新的 = 改昵称的说法.exec(原话)?.[1]?.trim() ?? '';
  // An empty name gets the same answer as one that is too long. The length is in UTF-16 units, so
  // many emoji count as two or more.
  if (新的 === '' || 新的.length > 昵称最长) {
    return { 话: 说(`昵称最多 ${昵称最长} 个字，换一个吧。`, `A nickname can have up to ${昵称最长} characters.`) };
  }
  const { nickname } = await 读档案(轮);
  const 旧的 = typeof nickname === 'string' ? nickname : null;
  // With 还是 given, the update applies only while that nickname is still in place. If the chat set
  // B and the user then chose C, undoing finds no row with B.
  const 改成 = async (事务: Transaction<全部表>, nickname: string | null, 还是?: string) => {
    const 改 = 事务.updateTable('user').set({ nickname }).where('id', '=', 用户id);
    const { numUpdatedRows } = await (还是 === undefined ? 改 : 改.where('nickname', '=', 还是)).executeTakeFirst();
    // Nothing changed, so the revision must not move and no finished request is recorded.
    if (numUpdatedRows === 0n) return;
    await 换修订(事务, 用户id, 'user_profiles', 用户id);
    // 早先改名的请求再来，答的也是现在的。
    const 正文 = { nickname: nickname ?? '' };
    await 记下办过(事务 as never, { 约: 改昵称契约, 用户id, 编号: undefined, 正文 }, new Right(正文));
  };
  return 轮.写(async (事务) => {
    await 改成(事务, 新的);
    return {
      话: 说(`好，以后就叫你${新的}。`, `Okay, ${新的} it is.`),
      // 这中间人自己又改过的话，就不动。
      做了: 可撤销(用户id, 说(`昵称已改为${新的}`, `Nickname changed to ${新的}`), (事务) => 改成(事务, 旧的, 新的)),
    };
  });
}
