/*
 * Types the document store without any runtime code. A private map ties each collection name to
 * its document shape, and the exported types derive from it what a write may contain. A caller
 * gives the collection name as a type parameter; the allowed member names and value types follow
 * from that.
 */
import type { 业务集合组 } from '../api/documents';
import type { 装备文档 } from '../api/products';
import type { 语言 } from '../language';
import type { 协议文档 } from '../plan-document';
import type { 饮食记录 } from './diet-record';
import type { 餐照记录 } from './meal-photos';
import type { 用户档案 } from './profile';

export type 存着的聊天消息 = {
  role: 'user' | 'assistant';
  content: string;
  timestamp: number;
  status: string;
  requestId: string;
  attemptId: string;
  retryContent: string;
  completedActions: string[];
  guideCard?: string;
  imageId?: string;
  imageUrl?: string;
  retryImageId?: string;
};

/** 文档库里每个集合的文档有哪些成员。页面照它写，服务照它存：拼错的名字过不了类型检查。 */
type 各集合的文档 = {
  diet_records: 饮食记录;
  events: { _id: string; eventName: string; date: string; operationId: string; createdAt: number };
  meal_photos: 餐照记录;
  user_assets: 装备文档;
  user_chat_conversations: {
    _id: string;
    accountKey: string;
    businessDate: string;
    type: 'text';
    conversationKind: 'normal';
    workflowStatus: 'active' | 'completed' | 'abandoned';
    conversationId: string;
    locale: 语言;
    title: string;
    messages: 存着的聊天消息[];
    messageCount: number;
    createdAt: number;
    updatedAt: number;
  };
  user_feedback: {
    _id: string;
    content: string;
    images: string[];
    status: string;
    createdAt: number;
    updatedAt: number;
  };
  user_menstrual_cycles: {
    _id: string;
    startDate: string;
    endDate: string | null;
    recordedAt: number;
    source: string;
    updatedAt: number;
  };
  user_profiles: 用户档案;
  user_protocols: 协议文档;
  user_weekly_reports: {
    _id: string;
    weekStart: string;
    reportNumber: number;
    generationSource: string;
    protocolDecision: string;
    createdAt: number;
    updatedAt: number;
  };
};

/**
 * The union comes from the list's own elements and then indexes the map above, so a name added to
 * the list but not to the map fails to compile.
 */
export type 集合名 = (typeof 业务集合组)[number];

/** 写给一个集合的成员：给几个就改几个，null 是清空。 */
export type 要存的成员<名 extends 集合名> = {
  /**
   * The `as` clause drops index signatures: there the key is `string` itself, and keeping it would
   * let a misspelt member name through.
   */
  [键 in keyof 各集合的文档[名] as string extends 键 ? never : 键]?: 各集合的文档[名][键] | null | undefined;
};

export type 成员名<名 extends 集合名> = keyof 要存的成员<名> & string;

/** 回调答出的对象，多写的成员平时没人管；用它就过不了类型检查。 */
export type 没有多余<新的, 允许> = 新的 & { [多出的 in Exclude<keyof 新的, keyof 允许>]: never };
