/*
 * Turns recorded AI turns and session messages into page content. One turn can be shown three
 * ways: as the conversation the user had, as a timed list of steps, or as the context that was
 * given to the model. Stored sessions are rendered message by message through the same row and
 * fold builders. Assistant text is looked up in one shared function, because a reply may sit in a
 * tool call's arguments instead of the message content. The builders keep no state, so calling
 * them again simply creates new elements.
 */
import * as z from 'zod';
import { 创建元素, type 子内容 } from '../../toolkit/base';
import {
  type AI会话摘要,
  type AI单轮记录,
  type AI步骤,
  type AI消息,
  回复工具名,
} from '../../toolkit/contracts/api/dashboard-ai';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建待定提示, 创建状态标签, 创建说明行 } from '../kit/blocks';
import { 块, 字, 粗体 } from '../kit/controls';
import { 完整时间, 毫秒文案, 计数文案 } from '../kit/formats';
import { 翻译固定文案 } from '../texts';
import { 创建原样文本, 创建头像, 创建折叠块, 创建排版文本, 读JSON } from './parts';

const 注入种类名 = new Map<string | null, Parameters<typeof 翻译固定文案>[0]>([
  [null, '其他注入'],
  ['memory-state', '记忆状态'],
  ['recall-context', '记忆召回'],
  ['current-time', '当前时间'],
  ['用户资料', '用户资料'],
  ['系统通知', '系统通知'],
  ['旧会话摘录', '旧会话摘录'],
]);
/**
 * A kind missing from the map is shown under its raw name, so a new kind stays visible before it
 * has a label. Null has its own entry in the map.
 */
function 注入种类文案(种类: string | null): string {
  const 键 = 注入种类名.get(种类);
  return 键 ? 翻译固定文案(键) : (种类 ?? '');
}
const 工具名 = (名: string) => (名 === 回复工具名 ? 翻译固定文案('提交回复') : 名);
const 角色文案 = (角色: AI消息['role']) =>
  ({ user: 双语('用户', 'User'), assistant: 'Mirvo', system: 翻译固定文案('系统'), tool: 翻译固定文案('工具') })[角色];

const 回复参数模式 = z.object({ reply: z.string() });

/** AI 的回复常常只在回复工具的参数里。 */
export function 取消息显示文本({ role, content, toolCalls }: AI消息): string | null {
  // Other roles return their content untouched, even when blank; only an assistant message with
  // blank or null content goes on to the tool calls.
  if (role !== 'assistant' || content?.trim()) return content;
  // Calls to other tools give false, and arguments that do not match the schema give undefined, so
  // one malformed call does not hide a good reply in another.
  const 回复们 = toolCalls.map(
    (调用) => 调用.name === 回复工具名 && 回复参数模式.safeParse(读JSON(调用.arguments)).data?.reply,
  );
  // The first reply with visible characters wins; if there is none, the result is null, which
  // callers treat differently from an empty string.
  return 回复们.find((回复) => typeof 回复 === 'string' && 回复.trim()) || null;
}

type 消息头 = Pick<AI消息, 'role' | 'createdAt'> & Partial<Pick<AI消息, 'contentTruncated' | 'contentLength'>>;

/** 文字是 null 就只有抬头，没有气泡。 */
function 创建消息行(消息: 消息头, 用户名: string, 标签们: 子内容, 文字: string | null): HTMLElement {
  const 名字 = 消息.role === 'user' ? 用户名 : 角色文案(消息.role);
  const 原长 = 计数文案(消息.contentLength ?? 0);
  return 创建元素('div', {
    className: 'ai-message',
    'data-role': 消息.role,
    children: [
      块('ds-row', 创建头像(名字), 粗体(名字), 字('ds-hint', 完整时间(消息.createdAt)), 标签们),
      文字 !== null && 块('ai-bubble', 文字),
      消息.contentTruncated && 创建说明行(双语(`已截断，原文 ${原长} 字`, `Truncated, original ${原长} characters`)),
    ],
  });
}

const 来历标签 = ({ isCompressionSummary, isInjection, injectionKind }: AI消息) => [
  isCompressionSummary && 创建状态标签(翻译固定文案('压缩摘要'), 'info'),
  isInjection && 创建状态标签(注入种类文案(injectionKind)),
];
const 工具抬头 = (名: string) => [字('ds-muted', 翻译固定文案('工具调用')), 粗体(工具名(名))];

export function 创建单轮原文(轮: AI单轮记录, 用户名: string): 子内容 {
  const { userMessage, blocked, finalReply, endKind, endReason } = 轮;
  // An end kind of 中断 borrows the fixed text of 超时 for the second language, while the first keeps
  // the recorded kind.
  const 结束名 = 双语(endKind, 翻译固定文案(endKind === '中断' ? '超时' : endKind));
  // Sections follow the order of the turn: user message, tool calls, blocked output, final reply,
  // then how it ended. Absent ones become null or false. A user message with null content is
  // passed as an empty string, so it still gets a bubble.
  const 各段 = [
    userMessage && 创建消息行(userMessage, 用户名, [], userMessage.content ?? ''),
    ...轮.toolCalls.map((调用) =>
      创建折叠块(
        [
          工具抬头(调用.name),
          调用.status === '成功' ? 创建状态标签(翻译固定文案('成功'), 'ok') : 创建状态标签(调用.status || '—', 'err'),
          字('ds-hint', 毫秒文案(调用.durationMs)),
        ],
        [
          创建说明行(翻译固定文案('参数')),
          创建排版文本(调用.arguments),
          创建说明行(翻译固定文案('结果')),
          创建排版文本(调用.result),
        ],
      ),
    ),
    blocked &&
      块(
        'ai-blocked',
        粗体(翻译固定文案('已拦截的原始输出')),
        块('ai-bubble', blocked.originalReply),
        !blocked.safeReplyWritten && 创建说明行(翻译固定文案('安全回复没有写入库')),
      ),
    finalReply !== null && 创建消息行({ role: 'assistant', createdAt: 轮.startedAt }, 用户名, [], finalReply),
    finalReply !== null && blocked && 创建说明行(翻译固定文案('以上是用户实际看到的安全回复')),
    endKind !== '完成' &&
      创建说明行(
        双语(
          `结束方式：${结束名}${endReason ? `（${endReason}）` : ''}`,
          `Ended as: ${结束名}${endReason ? ` (${endReason})` : ''}`,
        ),
      ),
  ];
  // The placeholder appears only if no section survived, for example a turn ended as 完成 with no
  // messages, tool calls or blocked output.
  return 各段.some(Boolean) ? 各段 : 创建待定提示(翻译固定文案('这一轮没有可显示的对话内容'));
}

export function 创建时间线({ steps, startedAt }: AI单轮记录): HTMLElement {
  if (steps.length === 0) return 创建待定提示(翻译固定文案('没有过程记录'));
  const 一步 = (步: AI步骤) => {
    // Offset from the start of the turn: a step starting 2.5 seconds in gives +2500 ms before
    // formatting, and one stamped earlier than the turn is clamped to 0. Token counts are left out
    // only when undefined; a count of 0 is still shown.
    const 细节 = [
      `+${毫秒文案(Math.max(0, Date.parse(步.startedAt) - Date.parse(startedAt)))}`,
      步.inputTokens !== undefined && `${翻译固定文案('输入 token')} ${计数文案(步.inputTokens)}`,
      步.outputTokens !== undefined && `${翻译固定文案('输出 token')} ${计数文案(步.outputTokens)}`,
    ];
    return 创建元素('li', {
      children: [
        块(
          'ds-between',
          字('', 粗体(翻译固定文案(步.kind)), ' ', 工具名(步.title)),
          字('ds-hint', 毫秒文案(步.durationMs)),
        ),
        字('ds-sub', 细节.filter(Boolean).join(' · ')),
        步.error !== undefined && 创建状态标签(`${翻译固定文案('失败')} ${步.error}`, 'err'),
      ],
    });
  };
  return 创建元素('ol', { className: 'ai-steps', children: steps.map(一步) });
}

/**
 * With no text to show, the names of the called tools stand in, joined by 、.
 */
const 创建上下文消息 = (消息: AI消息) =>
  块(
    '',
    块('ds-row ds-hint', 粗体(角色文案(消息.role)), 来历标签(消息)),
    取消息显示文本(消息) ?? 消息.toolCalls.map(({ name }) => 工具名(name)).join('、'),
  );

export function 创建上下文({ context, injections }: AI单轮记录): 子内容 {
  const { systemPrompt: 提示词, systemPromptTruncated, toolDefinitions, messages } = context;
  const 一块 = (标题: string, 大小: 子内容, 内容: 子内容[], 打开 = false) =>
    创建折叠块([粗体(标题), 字('ds-hint', 大小)], 内容.length > 0 ? 内容 : 创建说明行(翻译固定文案('没有记录')), 打开);
  // Counts the prompt text as received, so for a truncated prompt the number covers the part that
  // was kept. An empty prompt shows a dash.
  const 字数 = 提示词
    ? [计数文案(提示词.length), 双语(' 字', ' chars'), systemPromptTruncated && 双语('（已截断）', ' (truncated)')]
    : '—';
  const 工具们 = toolDefinitions.map(({ name, description }) =>
    Object.assign(创建状态标签(工具名(name)), { title: description }),
  );
  return [
    一块(翻译固定文案('系统提示词'), 字数, 提示词 ? [创建原样文本(提示词)] : []),
    一块(翻译固定文案('工具定义'), 工具们.length, 工具们.length > 0 ? [块('ds-row', 工具们)] : []),
    一块(翻译固定文案('历史消息'), messages.length, messages.map(创建上下文消息)),
    一块(
      翻译固定文案('本轮注入'),
      injections.length,
      injections.map(({ injectionKind, content }) => [创建说明行(注入种类文案(injectionKind)), 创建排版文本(content)]),
      true,
    ),
  ];
}

export function 创建会话消息(消息: AI消息, 用户名: string): 子内容 {
  const { role, toolCalls, inactiveBranchCount: 旁支 } = 消息;
  const 各调用 = toolCalls.map((调用) => 创建折叠块(工具抬头(调用.name), 创建排版文本(调用.arguments)));
  if (role === 'tool')
    return [创建折叠块(字('ds-muted', 翻译固定文案('工具结果')), 创建排版文本(消息.content ?? '')), 各调用];
  const 旁支标签 =
    旁支 > 0 &&
    创建状态标签(双语(`旁支 ${旁支}（含被拦截的回复）`, `${旁支} side branch(es), incl. blocked replies`), 'block');
  // An assistant message that only calls tools gets null, hence a header without a bubble; any
  // other message lacking text gets an empty bubble.
  const 文字 = 取消息显示文本(消息) ?? (role === 'assistant' && toolCalls.length > 0 ? null : '');
  return [创建消息行(消息, 用户名, [来历标签(消息), 旁支标签], 文字), 各调用];
}

export function 会话关系文案({ predecessorSessionId: 前身, derivedSessionIds: 派生 }: AI会话摘要): string {
  const 短 = (编号: string) => 编号.slice(0, 8);
  return [
    前身 && 双语('压缩自 ', 'Compressed from ') + 短(前身),
    派生.length > 0 && 双语('派生 ', 'Derived ') + 派生.map(短).join(双语('、', ', ')),
  ]
    .filter(Boolean)
    .join(' · ');
}
