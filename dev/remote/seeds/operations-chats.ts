/*
 * Makes up one AI turn from a random source and a given id, conversation and start time. The
 * ending is drawn early, and tokens, steps, reply and error fields follow from it so that they
 * agree. Each step starts where the one before ended, and the turn's duration is their sum. The
 * caller stores the result; nothing is written here.
 */
import type { AI步骤 } from '../../../web/toolkit/contracts/api/dashboard-ai';
import { 回复工具名 } from '../../../web/toolkit/contracts/api/dashboard-ai';
import type { AI轮次 } from '../model/ai-turns';

const 问答们 = [
  ['今天脸颊有点红，晚上还能用酸吗？', '今晚先停一次，只做清洁和保湿。明早不红了再接着用。'],
  ['帮我记一下，刚喝了一杯水', '记好了，今天已经喝了 1200 毫升。'],
  ['防晒要不要每天都涂？', '要的，阴天也涂。在室内不靠窗的话，早上涂一次就够。'],
  ['Can I use retinol and vitamin C together?', 'Keep them apart: vitamin C in the morning, retinol at night.'],
  ['这周老是熬夜，下巴长痘了', '先别挤。今晚试着早睡半小时，痘痘上点一点水杨酸就好。'],
] as const;

const 工具们 = [
  { name: 'read_plan', description: '读今天的计划' },
  { name: 回复工具名, description: '交出回复' },
];

/** 一轮示例对话；少数超时、被拦截或带着压缩。 */
export function 编一轮(随机: () => number, 头: Pick<AI轮次, 'requestId' | 'conversationId' | 'startedAt'>): AI轮次 {
  // Each draw moves the caller's random sequence on, so adding or reordering one changes the data
  // made after it.
  const [问, 答] = 问答们[Math.floor(随机() * 问答们.length)] ?? 问答们[0];
  const 运气 = 随机();
  // Out of a hundred draws about 4 time out, 3 are blocked, 1 fails and 92 finish; 0.05 falls in
  // the blocked band.
  const endKind = 运气 < 0.04 ? '中断' : 运气 < 0.07 ? '拦截' : 运气 < 0.08 ? '异常' : '完成';
  // A blocked turn still counts as answered: the model replied and used output tokens, and only
  // the final text was replaced.
  const 答了 = endKind === '完成' || endKind === '拦截';
  const compression =
    随机() < 0.08 ? (['成功', '成功', '成功', '超时', '失败'] as const)[Math.floor(随机() * 5)] : undefined;
  const inputTokens = 1800 + Math.round(随机() * 2600);
  const outputTokens = 答了 ? 60 + Math.round(随机() * 240) : 0;
  const cachedTokens = Math.round(inputTokens * (0.35 + 随机() * 0.4));

  const steps: AI步骤[] = [];
  let durationMs = 0;
  const 走一步 = (kind: AI步骤['kind'], title: string, 毫秒: number, 其余: Partial<AI步骤> = {}) => {
    steps.push({
      kind,
      title,
      startedAt: new Date(头.startedAt + durationMs).toISOString(),
      durationMs: 毫秒,
      ...其余,
    });
    durationMs += 毫秒;
  };
  走一步('读取记忆', '', 40 + Math.round(随机() * 120));
  if (compression) 走一步('自动压缩', '', 2400, compression === '成功' ? {} : { error: compression });
  走一步('工具调用', 'read_plan', 35);
  走一步('模型请求', '', endKind === '中断' ? 30_000 : 1200 + Math.round(随机() * 3200), {
    inputTokens,
    outputTokens,
    ...(!答了 && { error: endKind === '中断' ? 'timeout' : 'upstream_error' }),
  });
  if (endKind === '拦截') 走一步('输出拦截', '', 12);
  if (答了) 走一步('提交回复', '', 18);

  // Cached input costs a fifth of the normal rate: 2000 input tokens with 1000 cached and 100
  // output give (1200 × 2 + 800) / 1e6 = 0.0032.
  return {
    ...头,
    ...(!答了 && { endReason: endKind === '中断' ? 'turn_timeout' : 'upstream_error' }),
    ...(compression && { compression }),
    durationMs,
    endKind,
    steps,
    model: 'sample-model',
    cachedTokens,
    costCny: ((inputTokens - cachedTokens * 0.8) * 2 + outputTokens * 8) / 1e6,
    userMessage: 问,
    finalReply: endKind === '拦截' ? '这个问题最好请医生看看，我先陪你把基础护理做好。' : 答了 ? 答 : null,
    blocked: endKind === '拦截' ? { originalReply: '可以自己买处方药膏来涂。', safeReplyWritten: true } : null,
    systemPrompt: '你是 Mirvo，一位温和的护肤伙伴。不做诊断，不推荐处方药。',
    toolDefinitions: 工具们,
    toolCalls: [
      {
        name: 'read_plan',
        status: '成功',
        durationMs: 35,
        arguments: '{"day":"today"}',
        result: '{"done":2,"total":4}',
      },
    ],
    injections: [{ injectionKind: 'current-time', content: new Date(头.startedAt).toISOString() }],
  };
}
