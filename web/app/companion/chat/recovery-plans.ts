/*
 * Finds which recovery plans a chat message mentions and, when a card is opened, sends the
 * matching follow-up question. Cards come from searching the text for the names in the table; only
 * the key of an opened card is written to the message.
 */
import type { 语言 } from '../../../toolkit/contracts/language';
import type { 文案对 } from '../../../toolkit/texts/pair';
import { 按语言 } from '../actions/rules';
import type { 聊天消息 } from './store';
import { 翻译固定文案 } from './texts';

const 方案表 = {
  'alcohol-rescue': {
    名称: ['饮食与炎症恢复方案', 'Diet and inflammation recovery plan'],
    追问: [
      '请继续讲讲刚才提到的饮食与炎症恢复方案。',
      'Please tell me more about the diet and inflammation recovery plan you just mentioned.',
    ],
  },
  'skin-sos': {
    名称: ['皮肤舒缓与恢复方案', 'Skin soothing and recovery plan'],
    追问: [
      '请继续讲讲刚才提到的皮肤舒缓与恢复方案。',
      'Please tell me more about the skin soothing and recovery plan you just mentioned.',
    ],
  },
} satisfies Record<string, Record<'名称' | '追问', 文案对>>;

export type 恢复方案动作 = { 类型: keyof typeof 方案表; 键: string };

/** 回复里提到哪个方案的名字，就有哪张卡；不另外存，所以重新打开也还在。 */
export function 列出恢复方案({ content }: 聊天消息): 恢复方案动作[] {
  const 小写 = content.toLowerCase();
  // Names in both languages are tried, ignoring case, so a card does not depend on the current app
  // language. A text naming both plans gives both cards.
  return (Object.keys(方案表) as 恢复方案动作['类型'][])
    .filter((类型) => 方案表[类型].名称.some((名称) => 小写.includes(名称.toLowerCase())))
    .map((类型) => ({ 类型, 键: 类型 }));
}

export const 恢复方案名称 = ({ 类型 }: 恢复方案动作, 语言: 语言): string => 按语言(语言, 方案表[类型].名称);

export async function 展开恢复方案(
  消息: 聊天消息,
  { 类型, 键 }: 恢复方案动作,
  发送追问: (文字: string) => Promise<void>,
  有未发输入: boolean,
  会话语言: 语言,
): Promise<void> {
  // Refuses before anything is changed, so the message gets no key.
  if (有未发输入) throw new Error(翻译固定文案('请先发送或清空当前输入，再展开恢复方案。'));
  消息.completedActions = [...(消息.completedActions ?? []), 键];
  await 发送追问(按语言(会话语言, 方案表[类型].追问));
}
