/*
 * Runs one browser voice call at a time on top of the RTC client. Starting downloads the client,
 * creates an engine, takes the microphone and joins the room, with each wait cancellable through
 * the controller in 这一通. Engine events go to the single registered handler only while their line
 * is still the current 线路, and the code after an await checks the same thing. Tool calls are held
 * back until the agent's id is known. Ending clears the shared state first and then shuts the
 * engine down.
 */
import type { IRTCEngine } from '@volcengine/rtc';
import { 等待可取消任务 } from '../../../toolkit/contracts/abort';
import { type 工具调用, 编码工具结果消息, 解析RTC二进制消息, type 语音事件处理器 } from '../../shell/voice/rtc-frame';
import type { 浏览器通话 } from '../../shell/voice/voice-call';

type 客户端 = typeof import('@volcengine/rtc').default;
type 线路 = {
  客户端: 客户端;
  引擎: IRTCEngine;
  本人id: string;
  静音: boolean;
  智能体id?: string;
  受阻的id?: string | undefined;
  /** 还不知道谁是智能体时收到的。 */
  扣下的: [发送者: string, 工具调用][];
};

const 进房时限 = 20_000;

let 处理器: 语音事件处理器 = {};
let 线路: 线路 | undefined;
/** 从开始启动到结束：客户端还在下载时也挂得断。 */
let 这一通: AbortController | undefined;

/**
 * Maps 0–255 onto 0–100, so 128 becomes 50; a missing level counts as 0.
 */
const 百分比 = (线性音量 = 0) => Math.round((线性音量 / 255) * 100);

function 要求线路(): 线路 {
  if (!线路) throw new Error('通话尚未开始');
  return 线路;
}

export function 监听浏览器语音事件(新处理器: 语音事件处理器): void {
  处理器 = 新处理器;
}

function 收下工具调用(本条: 线路, 发送者: string, 调用: 工具调用): void {
  // Before the agent is known, the sender is stored with the call so it can be checked later;
  // calls from anyone else are then dropped.
  if (本条.智能体id === undefined) 本条.扣下的.push([发送者, 调用]);
  else if (发送者 === 本条.智能体id) 处理器.工具调用?.(调用);
}

function 订阅(本条: 线路): void {
  const { 引擎, 本人id } = 本条;
  const { events: 事件 } = 本条.客户端;
  // 旧引擎离开房间时说的话，不该传到下一通里。
  const 收件人 = (): 语音事件处理器 => (线路 === 本条 ? 处理器 : {});
  引擎.on(事件.onUserJoined, () => 收件人().智能体已加入?.());
  引擎.on(事件.onUserLeave, () => 收件人().智能体已离开?.());
  引擎.on(事件.onRoomBinaryMessageReceived, ({ userId, message }) => {
    if (线路 !== 本条) return;
    // The handler is read per message, with only its tool-call entry replaced, so calls pass the
    // sender check before they reach it.
    解析RTC二进制消息(message, { ...处理器, 工具调用: (调用) => 收下工具调用(本条, userId, 调用) }, 本人id);
  });
  引擎.on(事件.onLocalAudioPropertiesReport, ([头一个]) =>
    收件人().本地音量?.(百分比(头一个?.audioPropertiesInfo.linearVolume)),
  );
  引擎.on(事件.onRemoteAudioPropertiesReport, (各路) => {
    // Takes the first stream that does not belong to the local user.
    const 对方 = 各路.find(({ streamKey }) => streamKey.userId !== 本人id);
    if (!对方) return;
    const volume = 百分比(对方.audioPropertiesInfo.linearVolume);
    收件人().远端音量?.({ volume, outputName: 'browser', outputVolume: 100 });
  });
  引擎.on(事件.onAutoplayFailed, ({ kind, userId }) => {
    if (kind !== 'audio') return;
    // Remembered for 恢复浏览器通话声音, which needs to know whose audio to play.
    本条.受阻的id = userId;
    收件人().声音播放受阻?.();
  });
  引擎.on(事件.onTrackEnded, ({ kind }) => kind === 'audio' && void 换个麦克风(本条));
  引擎.on(事件.onError, ({ errorCode }) => 收件人().错误?.(`RTC 错误：${errorCode}`));
}

/** 人可能挂断以后才回答浏览器的询问：那时到手的麦克风马上还回去。 */
async function 开始采集(本条: 线路): Promise<void> {
  await 本条.引擎.startAudioCapture();
  // Things may have changed during the permission question: the call may have ended or been muted,
  // and either way capture must not go on.
  if (线路 !== 本条 || 本条.静音) await 本条.引擎.stopAudioCapture();
}

/** 耳机拔掉了，手机自己的也许还在；一个也没有，就不再装作在听。 */
async function 换个麦克风(本条: 线路): Promise<void> {
  try {
    await 本条.引擎.stopAudioCapture();
    await 开始采集(本条);
  } catch (错误) {
    if (线路 === 本条) 处理器.错误?.(String(错误));
  }
}

/**
 * Resolves once the room is joined. A start that fails leaves 这一通 set, so 结束浏览器RTC has to run
 * before the next attempt.
 */
export async function 启动浏览器RTC({
  appId,
  roomId,
  userId,
  token,
}: Parameters<浏览器通话['启动']>[0]): Promise<void> {
  if (!window.isSecureContext) throw new Error('浏览器语音通话需要 HTTPS 或 localhost，并允许麦克风权限');
  // Checks the controller rather than 线路, which is still empty while the client is downloading.
  if (这一通) throw new Error('已有语音通话正在进行');
  const 本次 = new AbortController();
  这一通 = 本次;
  async function 等<T>(任务: Promise<T>): Promise<T> {
    const 结果 = await 等待可取消任务(任务, 本次.signal);
    // Checked again after the wait, so a hang-up that lands just as the task finishes still stops
    // the start.
    本次.signal.throwIfAborted();
    return 结果;
  }
  // 客户端一载入就向它的厂商发日志，所以到这里才载入。
  const { default: 客户端, RoomProfileType } = await 等(import('@volcengine/rtc'));
  if (!(await 等(客户端.isSupported()))) throw new Error('当前浏览器不支持语音通话，请使用最新版 Chrome 或 Edge');
  const 引擎 = 客户端.createEngine(appId);
  const 本条: 线路 = { 客户端, 引擎, 本人id: userId, 静音: false, 扣下的: [] };
  // Set before subscribing and capturing, because both compare against it; otherwise events would
  // be dropped and the microphone released.
  线路 = 本条;
  订阅(本条);
  引擎.enableAudioPropertiesReport({ interval: 200 });
  await 等(引擎.setAudioCaptureConfig({ echoCancellation: true, noiseSuppression: true, autoGainControl: true }));
  await 等(开始采集(本条));
  // 够不着房间服务时，客户端自己永远不放弃。
  const 计时 = setTimeout(() => 本次.abort(new Error('通话连接超时，请重新拨打')), 进房时限);
  const 房间设定 = {
    ...{ isAutoPublish: true, isAutoSubscribeAudio: true, isAutoSubscribeVideo: false },
    roomProfileType: RoomProfileType.communication,
  };
  await 等(引擎.joinRoom(token, roomId, { userId }, 房间设定)).finally(() => clearTimeout(计时));
  处理器.已加入?.();
}

export function 认定浏览器智能体(botUserId: string): void {
  if (!线路) return;
  线路.智能体id = botUserId;
  // The id is already set, so the held calls go through the normal check in their order of
  // arrival; splice empties the list, so none is handled twice.
  for (const [发送者, 调用] of 线路.扣下的.splice(0)) 收下工具调用(线路, 发送者, 调用);
}

export async function 发送浏览器工具结果(botUserId: string, toolCallId: string, content: string): Promise<void> {
  await 要求线路().引擎.sendUserBinaryMessage(botUserId, 编码工具结果消息(toolCallId, content));
}

/** 静音是真的停掉采集：浏览器的麦克风标记也跟着灭。 */
export async function 设置浏览器通话静音(静音: boolean): Promise<void> {
  const 本条 = 要求线路();
  // Set before any await, so a capture still starting sees the mute and stops itself.
  本条.静音 = 静音;
  await (静音 ? 本条.引擎.stopAudioCapture() : 开始采集(本条));
}

export async function 恢复浏览器通话声音(): Promise<void> {
  const 本条 = 线路;
  if (!本条?.受阻的id) return;
  await 本条.引擎.play(本条.受阻的id);
  // Cleared only after playback succeeds; if play rejects, the id remains and the call can be
  // repeated.
  本条.受阻的id = undefined;
}

export async function 结束浏览器RTC(): Promise<void> {
  const 本条 = 线路;
  这一通?.abort(new Error('已取消拨号'));
  // Cleared before the slow shutdown steps, so late events from this engine find no handler and a
  // new call need not wait for them.
  [这一通, 线路, 处理器] = [undefined, undefined, {}];
  if (!本条) return;
  // A failure here is swallowed so that leaving the room and destroying the engine still follow.
  await 本条.引擎.stopAudioCapture().catch(() => undefined);
  await 本条.引擎.leaveRoom().catch(() => undefined);
  本条.客户端.destroyEngine(本条.引擎);
}

export const 浏览器RTC: 浏览器通话 = {
  监听: 监听浏览器语音事件,
  启动: 启动浏览器RTC,
  认定智能体: 认定浏览器智能体,
  静音: 设置浏览器通话静音,
  发送工具结果: 发送浏览器工具结果,
  恢复声音: 恢复浏览器通话声音,
  结束: 结束浏览器RTC,
};
