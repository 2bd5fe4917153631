/*
 * Remembers the tone a conversation began with, per user on this device, and falls back to the
 * current setting for unrecorded ones.
 */
import * as z from 'zod';
import { 语气接口值 } from '../../../toolkit/contracts/api/chat';
import { type 对话语气, 当前对话语气 } from '../../shell/session/tone';
import { 写入存储, 每用户存储键, 用户键, 读取存储列表 } from '../../shell/storage-keys';

const 最多记几段 = 100;

/** 一段对话从头到尾一种语气。文档里没有这个字段，所以记在这台设备上。 */
export class 会话语气表 {
  private readonly 键: string;
  private readonly 各段: Map<string, 对话语气>;

  constructor(用户id: string) {
    this.键 = 用户键(每用户存储键.会话语气, 用户id);
    this.各段 = new Map(读取存储列表(this.键, z.tuple([z.string(), 语气接口值])));
  }

  /** 没记过的对话，还有没开始的，跟着现在的设置。 */
  获得会话语气(conversationId: string): 对话语气 {
    return this.各段.get(conversationId) ?? 当前对话语气();
  }

  语气已切换(conversationId: string): boolean {
    return this.获得会话语气(conversationId) !== 当前对话语气();
  }

  记下(conversationId: string, 语气: 对话语气): void {
    // The first tone recorded wins; later calls and empty ids change nothing.
    if (conversationId === '' || this.各段.has(conversationId)) return;
    this.各段.set(conversationId, 语气);
    // Insertion order puts the newest last, so the slice drops the oldest entries from storage.
    写入存储(this.键, JSON.stringify([...this.各段].slice(-最多记几段)));
  }
}
