/*
 * Places and ends voice calls over one of three lines: the native plugin on phones, a registered
 * browser implementation, or a simulation that polls the server. Handlers should be registered
 * with 监听语音通话事件 before dialling, since the simulation reports joining as soon as it starts. 开始语音通话
 * gets consent, a room and the line, then starts the agent, and returns the session that later
 * calls need. 处理器, 拨号序号 and 模拟 are shared by the whole module, and late results are compared with
 * the latter two so that an old call does not disturb a new one.
 */
import * as z from 'zod';
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import type { 回答 } from '../../../toolkit/contracts/api/contract';
import {
  停止通话契约,
  开始通话契约,
  房间模式,
  智能体模式,
  模拟通话事件契约,
  模拟通话回传契约,
  通话令牌契约,
} from '../../../toolkit/contracts/api/voice-call';
import { 解析接口响应 } from '../../../toolkit/contracts/envelope';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 获得API资源地址 } from '../../../toolkit/request/authorized-images';
import { 安静取得, 安静调用 } from '../../../toolkit/request/call';
import { 一般时限 } from '../../../toolkit/request/exchange';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 重试节奏 } from '../../../toolkit/request/retry-pace';
import { 双语 } from '../../../toolkit/texts/pair';
import { 确保AI同意 } from '../consent/ai-consent';
import { 麦克风用不了的话, 麦克风的话 } from '../native/device-errors';
import { VorbelRTC, 在手机上, 有插件, 获得平台 } from '../native/plugins';
import { 监听会话重置 } from '../session/signals';
import { 当前对话语气 } from '../session/tone';
import {
  截断工具结果内容,
  生成工具结果JSON,
  编码RTC二进制消息,
  解析RTC二进制消息,
  type 语音事件处理器,
} from './rtc-frame';

const 轮询间隔 = 500;
const 需要更新 = () =>
  new Error(
    双语(
      '当前安装包暂不支持语音通话，请更新后再试。',
      'This version can’t make voice calls yet. Please update and try again.',
    ),
  );

/** 客户端和插件的原话不给人看。 */
function 说清麦克风(错误: unknown): unknown {
  const 话 = 麦克风用不了的话(错误);
  return 话 === undefined ? 错误 : new Error(话);
}

/** 浏览器里的通话由伙伴那边的模块接手；没有接上时，只有模拟的通话。 */
export type 浏览器通话 = {
  监听(处理器: 语音事件处理器): void;
  启动(凭据: { appId: string; roomId: string; userId: string; token: string }): Promise<void>;
  /** 房间里只有这个人发来的工具调用算数。 */
  认定智能体(botUserId: string): void;
  静音(静音: boolean): Promise<void>;
  发送工具结果(botUserId: string, toolCallId: string, content: string): Promise<void>;
  恢复声音(): Promise<void>;
  结束(): Promise<void>;
};
let 浏览器端: 浏览器通话 | null = null;
export function 接上浏览器通话(实现: 浏览器通话): void {
  浏览器端 = 实现;
}

export type 语音会话 = z.infer<typeof 智能体模式> & {
  userId: string;
  simulated: boolean;
  /** 拨号时的令牌：退出登录以后，还得靠它让智能体停下。 */
  授权token: string | null;
};

let 处理器: 语音事件处理器 = {};
let 拨号序号 = 0;
/**
 * Null when no simulated call runs. 序号 is the highest event number seen, and comparing the object
 * itself tells one call from the next.
 */
let 模拟: { 序号: number; 停: AbortController; 计时?: ReturnType<typeof setTimeout> } | null = null;

function 要求成功<T extends z.ZodType>(结果: 回答<typeof 停止通话契约>, 模式: T, 失败文字: string): z.output<T> {
  const 内容 = 模式.safeParse(结果);
  if (结果.success === true && 内容.success) return 内容.data;
  throw new Error(typeof 结果.error === 'string' && 结果.error ? 结果.error : 失败文字);
}

/**
 * Maps 0–255 to 0–100, so 128 becomes 50.
 */
const 音量百分比 = (音量: number) => Math.round((音量 / 255) * 100);

export async function 监听语音通话事件(新处理器: 语音事件处理器): Promise<void> {
  const 出错了 = (原话: string) => 新处理器.错误?.(麦克风用不了的话(原话) ?? 原话);
  处理器 = { ...新处理器, 错误: 出错了 };
  if (!在手机上()) {
    浏览器端?.监听(处理器);
    return;
  }
  if (!有插件('VorbelRTC')) throw 需要更新();
  const { 阶段, 收到音频, 已加入, 智能体已加入, 字幕, 工具调用, 本地音量, 远端音量, 智能体已离开, 已离开 } = 新处理器;
  const 事件表: [名: string, 处理: ((数据: never) => void) | undefined][] = [
    ['onConversationStage', 阶段],
    ['onFirstRemoteAudioFrame', 收到音频],
    ['onJoined', 已加入],
    ['onRemoteUserJoin', 智能体已加入],
    ['onSubtitle', 字幕],
    ['onToolCall', 工具调用],
    ['onLocalAudioLevel', 本地音量 && (({ volume }: { volume: number }) => 本地音量(音量百分比(volume)))],
    [
      'onRemoteAudioLevel',
      远端音量 && ((事件: { volume: number }) => 远端音量({ ...事件, volume: 音量百分比(事件.volume) })),
    ],
    ['onRemoteUserLeave', 智能体已离开],
    ['onLeft', 已离开],
    ['onError', ({ message }: { message: string }) => 出错了(message)],
  ];
  // Clearing first keeps a second registration from delivering each event twice.
  await VorbelRTC.removeAllListeners();
  for (const [名, 处理] of 事件表) if (处理) await VorbelRTC.addListener(名, 处理);
}

export async function 开始语音通话(
  用户id: string,
  取消了: () => boolean = () => false,
  语气 = 当前对话语气(),
): Promise<语音会话> {
  const 查取消 = () => {
    if (取消了()) throw new Error('已取消拨号');
  };
  const 序号 = ++拨号序号;
  const 授权token = API管理器.获得token();
  await 确保AI同意('voice');
  查取消();
  const 令牌 = await 安静取得(通话令牌契约, { userId: 用户id });
  const 房间 = 要求成功(令牌, 房间模式, 'RTC令牌签发失败');
  const 真的 = 令牌.simulated !== true;
  if (真的 && (在手机上() ? !有插件('VorbelRTC') : !浏览器端)) throw 需要更新();
  查取消();
  if (真的 && 获得平台() === 'ios' && !(await VorbelRTC.requestMicrophonePermission()).granted)
    throw new Error(麦克风的话.不许());
  查取消();
  try {
    // The line is opened before the agent is requested, so a failure here means no agent was
    // started.
    if (真的) await (在手机上() ? VorbelRTC.startCall(房间) : 浏览器端?.启动(房间));
    查取消();
    const 请求 = { userId: 用户id, roomId: 房间.roomId, scene: 'normal', voiceActions: true, tone: 语气 };
    const 回答 = await 安静取得(开始通话契约, { ...请求, locale: 获得当前语言() }, { 授权token }).catch((错误) => {
      // 智能体也许已经在房间里等着了。
      const { roomId } = 房间;
      // Not awaited, so the original error still reaches the caller without delay.
      if (错误 instanceof 网络请求错误) 停止智能体({ userId: 用户id, roomId, taskId: '', 授权token }).catch(记下没停);
      throw 错误;
    });
    const 智能体 = 要求成功(回答, 智能体模式, '语音智能体启动失败');
    const 会话 = { ...智能体, userId: 用户id, simulated: 回答.simulated === true, 授权token };
    // The agent is already running but the caller will never receive this session, so it has to be
    // stopped here; the throw then leads to the hang-up below.
    if (取消了()) {
      停止智能体(会话).catch(记下没停);
      查取消();
    }
    浏览器端?.认定智能体(会话.botUserId);
    if (会话.simulated) 开始模拟(用户id);
    return 会话;
  } catch (错误) {
    // 迟到的失败不挂掉后来的一通。
    if (序号 === 拨号序号) {
      停止模拟();
      if (真的) await 挂断().catch(() => undefined);
    }
    throw 说清麦克风(错误);
  }
}

async function 挂断(): Promise<void> {
  if (!在手机上()) await 浏览器端?.结束();
  else if (有插件('VorbelRTC')) await VorbelRTC.endCall();
}

type 要停的 = Pick<语音会话, 'userId' | 'roomId' | 'taskId' | '授权token'>;

const 记下没停 = (错误: unknown) => void 获得网页日志().warn('智能体没能停下', 错误);

/** 没听到回答就抛出，过一会儿自己再去停：没有人在听了，它不该一直开着。 */
async function 停止智能体(
  会话: 要停的,
  节奏 = new 重试节奏(() => void 停止智能体(会话, 节奏).catch(记下没停)),
): Promise<void> {
  const { userId, roomId, taskId, 授权token } = 会话;
  try {
    const 回答 = await 安静取得(停止通话契约, { userId, roomId, taskId }, { 授权token });
    要求成功(回答, z.looseObject({}), '语音智能体停止失败');
  } catch (错误) {
    // The same 节奏 is handed on to the repeat, so its state carries over from try to try. An answer
    // that reports failure is thrown but does not ask for another try.
    if (错误 instanceof 网络请求错误) 节奏.没成();
    throw 错误;
  }
}

/** 线路和智能体各停各的：一边卡住或失败，另一边照样停。 */
export async function 结束语音通话(会话: 语音会话 | null): Promise<void> {
  停止模拟();
  // Remembered because a new dial may begin while this line is closing; its listeners must then
  // survive the clean-up.
  const 序号 = 拨号序号;
  async function 断线(): Promise<void> {
    try {
      await 挂断();
    } finally {
      if (序号 === 拨号序号 && 在手机上() && 有插件('VorbelRTC')) await VorbelRTC.removeAllListeners();
    }
  }
  // Both finish before anything is thrown; if both failed, the agent's error is the one reported,
  // being first in the list.
  for (const 结果 of await Promise.allSettled([会话 && 停止智能体(会话), 断线()])) {
    if (结果.status === 'rejected') throw 结果.reason;
  }
}

export async function 设置通话静音(muted: boolean): Promise<void> {
  if (模拟) return;
  try {
    await (在手机上() ? VorbelRTC.setMicMuted({ muted }) : 浏览器端?.静音(muted));
  } catch (错误) {
    throw 说清麦克风(错误);
  }
}

export async function 发送工具结果(
  { simulated, botUserId }: 语音会话,
  toolCallId: string,
  结果: string,
): Promise<void> {
  if (simulated) {
    const 回答 = await 安静调用(模拟通话回传契约, { magic: 'func', json: 生成工具结果JSON(toolCallId, 结果) });
    if (回答.status !== 'success') throw new Error(`模拟 RTC 回传失败：${String(回答.data)}`);
  } else if (在手机上()) await VorbelRTC.sendFunctionResult({ botUserId, toolCallId, content: 截断工具结果内容(结果) });
  else await 浏览器端?.发送工具结果(botUserId, toolCallId, 结果);
}

/** 浏览器不肯自己出声时，要在用户的一次点击里调用。 */
export const 恢复通话声音 = async (): Promise<void> => 浏览器端?.恢复声音();

/** 没有真的通话服务时，智能体的话由服务一条条给。 */
function 开始模拟(用户id: string): void {
  停止模拟();
  const 本次: NonNullable<typeof 模拟> = { 序号: 0, 停: new AbortController() };
  模拟 = 本次;
  const 轮询 = async () => {
    // 一条死连接不该让这通电话从此听不见。
    本次.停 = new AbortController();
    // An aborted controller cannot be reused, hence a fresh one for each round; 停止模拟 reaches it
    // through the same object.
    const 到点 = setTimeout(() => 本次.停.abort(), 一般时限);
    await 拉取模拟语音事件(处理器, 用户id).catch((错误: unknown) => {
      if (!是中止错误(错误)) void 获得网页日志().warn('模拟 RTC 拉取消息失败', 错误);
    });
    clearTimeout(到点);
    // Scheduled only after the last round is done, so the polls of one call do not overlap, and
    // not at all once the call was stopped or replaced.
    if (模拟 === 本次) 本次.计时 = setTimeout(() => void 轮询(), 轮询间隔);
  };
  // The timer puts the first poll after the two joined events below.
  本次.计时 = setTimeout(() => void 轮询());
  处理器.已加入?.();
  处理器.智能体已加入?.();
}

function 停止模拟(): void {
  clearTimeout(模拟?.计时);
  // Must precede the reset to null, which gives up the reference to the running request.
  模拟?.停.abort();
  模拟 = null;
}

// 不拿下一个人的令牌去问上一个人的通话。
监听会话重置(停止模拟);

export async function 拉取模拟语音事件(收件人: 语音事件处理器, 用户id: string): Promise<void> {
  const 本次 = 模拟;
  const token = API管理器.获得token();
  const 回答 = await fetch(获得API资源地址(`${模拟通话事件契约.路径}?after=${本次?.序号 ?? 0}`), {
    headers: token ? { authorization: `Bearer ${token}` } : {},
    ...(本次 && { signal: 本次.停.signal }),
  });
  if (!回答.ok) return;
  const 响应 = 解析接口响应(await 回答.json());
  // Drops an answer that arrives after the call was stopped or replaced, so its events do not
  // reach the new call.
  if (模拟 !== 本次) return;
  // 服务那边已经挂断了，和智能体走出房间一样。
  if (响应.data === '通话尚未开始') 收件人.智能体已离开?.();
  if (响应.status !== 'success') return;
  for (const { seq, magic, json } of 模拟通话事件契约.成功.parse(响应.data).events) {
    // The next poll asks for events after this number: once seq 4 and 5 are handled it sends
    // after=5, and an older seq cannot move it back.
    if (本次) 本次.序号 = Math.max(本次.序号, seq);
    // Going through the frame format lets simulated events use the same validation and handlers as
    // binary ones.
    解析RTC二进制消息(编码RTC二进制消息(magic, json), 收件人, 用户id);
  }
}
