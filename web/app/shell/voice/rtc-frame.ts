/*
 * Packs and unpacks the small binary frames of a voice call. On the way in, the header is checked,
 * the body is parsed as JSON, and the label picks an entry in 读法, which validates the body and
 * calls the matching handler. On the way out, a tool result is shortened, wrapped as JSON and
 * framed by the same encoder. Incoming frames that do not fit are dropped without an error, so
 * callers get no sign of them.
 */
import * as z from 'zod';

/** 与语音智能体来往的一帧：4 字节标签、4 字节长度（大端）、UTF-8 的 JSON。 */
const 头长 = 8;
const 工具结果上限 = 600;

export type 字幕 = { text: string; isFinal: boolean; isBot: boolean };
export type 工具调用 = { toolCallId: string; name: string; arguments: string };
export type 语音事件处理器 = {
  阶段?: (事件: { code: number }) => void;
  收到音频?: () => void;
  已加入?: () => void;
  智能体已加入?: () => void;
  字幕?: (事件: 字幕) => void;
  工具调用?: (事件: 工具调用) => void;
  /** 0 到 100。 */
  本地音量?: (音量: number) => void;
  远端音量?: (事件: { volume: number; outputName?: string; outputVolume?: number }) => void;
  声音播放受阻?: () => void;
  智能体已离开?: () => void;
  已离开?: () => void;
  错误?: (原因: string) => void;
};

const 阶段模式 = z.object({ Stage: z.object({ Code: z.int() }) });
const 字幕模式 = z.object({
  data: z.array(z.object({ text: z.string(), definite: z.boolean().optional(), userId: z.string().optional() })),
});
const 工具模式 = z.object({
  tool_calls: z.array(z.object({ id: z.string(), function: z.object({ name: z.string(), arguments: z.string() }) })),
});

const 读法: Record<string, (正文: unknown, 处理器: 语音事件处理器, 本人id: string) => void> = {
  conv(正文, { 阶段 }) {
    const { data } = 阶段模式.safeParse(正文);
    if (data) 阶段?.({ code: data.Stage.Code });
  },
  subv(正文, { 字幕 }, 本人id) {
    // A body of the wrong shape fails as a whole: one bad entry drops every subtitle in the frame.
    for (const { text, definite, userId } of 字幕模式.safeParse(正文).data?.data ?? []) {
      字幕?.({ text, isFinal: definite === true, isBot: userId !== 本人id });
    }
  },
  tool(正文, { 工具调用 }) {
    for (const { id, function: 函数 } of 工具模式.safeParse(正文).data?.tool_calls ?? []) {
      工具调用?.({ toolCallId: id, ...函数 });
    }
  },
};

export function 编码RTC二进制消息(标签: string, json: string): ArrayBuffer {
  const 正文 = new TextEncoder().encode(json);
  const 帧 = new Uint8Array(头长 + 正文.length);
  // A longer label is cut to 4 bytes and a shorter one leaves zeros, so the length field always
  // starts at byte 4.
  帧.set(new TextEncoder().encode(标签).subarray(0, 4));
  new DataView(帧.buffer).setUint32(4, 正文.length);
  帧.set(正文, 头长);
  return 帧.buffer;
}

/** 读不懂的帧不出声地丢掉。 */
export function 解析RTC二进制消息(帧: ArrayBuffer, 处理器: 语音事件处理器, 本人id: string): void {
  if (帧.byteLength < 头长) return;
  const 长度 = new DataView(帧).getUint32(4);
  // A frame may hold more bytes than it declares, and the extra is ignored; one that holds fewer
  // is incomplete.
  if (长度 > 帧.byteLength - 头长) return;
  const 读出 = (开始: number, 多长: number) => new TextDecoder().decode(new Uint8Array(帧, 开始, 多长));
  let 正文: unknown;
  try {
    正文 = JSON.parse(读出(头长, 长度));
  } catch {
    return;
  }
  读法[读出(0, 4)]?.(正文, 处理器, 本人id);
}

/** 按字节数截断，但不切开一个字。 */
export function 截断工具结果内容(文本: string): string {
  const 编码 = new TextEncoder();
  if (编码.encode(文本).length <= 工具结果上限) return 文本;
  let 字节 = 0;
  let 留下 = '';
  // Iterating a string goes by code point, so a surrogate pair is counted and kept whole.
  for (const 字 of 文本) {
    字节 += 编码.encode(字).length;
    if (字节 > 工具结果上限) break;
    留下 += 字;
  }
  return 留下;
}

export function 生成工具结果JSON(toolCallId: string, 结果: string): string {
  return JSON.stringify({ ToolCallID: toolCallId, Content: 截断工具结果内容(结果) });
}

export const 编码工具结果消息 = (toolCallId: string, 结果: string): ArrayBuffer =>
  编码RTC二进制消息('func', 生成工具结果JSON(toolCallId, 结果));
