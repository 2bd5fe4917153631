import { 相机词条 } from './camera';
import { 聊天词条 } from './chat';
import { 饮食词条 } from './diet';
import { 装备词条 } from './gear';
import { 习惯词条 } from './habits';
import { 记忆词条 } from './memory';
import { 搭配规则词条 } from './pairing';
import { 设置词条 } from './settings';
import { 测肤词条 } from './skin-test';

/** 各功能的文案，每个功能一张表。 */
export const 功能词条 = {
  ...习惯词条,
  ...测肤词条,
  ...相机词条,
  ...装备词条,
  ...搭配规则词条,
  ...饮食词条,
  ...聊天词条,
  ...记忆词条,
  ...设置词条,
};
