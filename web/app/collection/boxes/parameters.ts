/*
 * Describes what the opening scene is given (user, box, layers, a figure to replay) and how it
 * ends, finished or closed.
 */
import type { 绒豆记录 } from '../../../toolkit/contracts/api/collection';
import type { 层参数 } from './layer-progress';

export type 拆盒参数 = {
  用户id: string;
  /** 送的盒子是 0。 */
  盒号: number;
  /** 已经抽到、还没揭晓的那只：只演揭晓，不再抽。 */
  补播绒豆: 绒豆记录 | null;
  层: 层参数 | null;
  /** `剩余` 连这一个在内。 */
  送的盒子: { 剩余: number } | null;
  /** 这一个之后还能拆几个。 */
  继续拆?: { 剩余: number };
};

export type 拆盒结局 = { 类型: '完成'; 继续: boolean; 穿上?: boolean } | { 类型: '关闭'; 已拆: boolean };
