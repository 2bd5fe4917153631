/*
 * Assembles a plain-text report about an error, one labelled line per fact. Time, version, network
 * state, error name and message are present for any thrown value; path, server reason and stack
 * are added when the error has them.
 */
import { version } from '../../../../toolkit/contracts/identity';
import { 接口请求错误, 网络请求错误 } from '../../../../toolkit/request/failure-texts';
import { 双语 } from '../../../../toolkit/texts/pair';

/** 服务给的原因写成文字；没有内容时为空。 */
export function 服务端原文({ 错误码 }: 接口请求错误 | 网络请求错误): string {
  if (错误码 === null) return '';
  return typeof 错误码 === 'string' ? 错误码 : JSON.stringify(错误码);
}

/** 用户可以复制给我们的报错详情。 */
export function 生成错误详情文本(错误: unknown): string {
  const 行 = (中文: string, 英文: string, 值: string) => `${双语(中文, 英文)}: ${值}`;
  const 是错误 = 错误 instanceof Error;
  const 行们 = [
    行('发生时间', 'Time', new Date().toISOString()),
    行('App 版本', 'App version', version),
    行('网络状态', 'Network', navigator.onLine ? 'online' : 'offline'),
    行('错误类名', 'Error class', 是错误 ? 错误.name : typeof 错误),
    行('错误信息', 'Message', 是错误 ? 错误.message : String(错误)),
  ];
  if (错误 instanceof 接口请求错误 || 错误 instanceof 网络请求错误) {
    if (错误.接口路径) 行们.push(行('接口路径', 'Endpoint', 错误.接口路径));
    const 原文 = 服务端原文(错误);
    if (原文) 行们.push(行('服务端原始信息', 'Server response', 原文));
  }
  if (是错误 && 错误.stack) {
    // The empty value would leave a space after the colon, which trimEnd drops. The stack is cut
    // to its first eight lines to keep the report short.
    行们.push(行('堆栈', 'Stack', '').trimEnd(), ...错误.stack.split('\n').slice(0, 8));
  }
  return 行们.join('\n');
}
