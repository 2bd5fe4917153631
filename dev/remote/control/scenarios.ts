/*
 * Switches named scenarios on by adding rules, replacing service functions or fixing the
 * verification code, and records them in the shared overrides. Switching off covers all scenarios
 * at once but leaves their rules in place, which the caller clears separately.
 */
import { 临时替换 } from '../overrides';
import { 主题们 } from '../subjects';
import type { 场景 } from '../subjects/subject';
import { 添加规则, 规则模式 } from './rules';

const 必须更新 = { version: '99.0.0', downloadUrl: 'https://example.com/update', forceUpdate: true };

const 场景表: Record<string, 场景> = {
  'merge-discards': { 说明: '离线打卡全部作废', 规则们: [{ path: 'protocol/merge-checkins', fault: 'discard' }] },
  'forced-update': {
    说明: '每个平台都必须更新',
    规则们: [
      {
        path: 'app-update/get',
        fault: 'answer',
        data: { android: { ...必须更新, storeName: '应用商店' }, ios: 必须更新, harmony: 必须更新, electron: 必须更新 },
      },
    ],
  },
  'fixed-code': { 说明: '短信验证码总是 123456', 验证码: '123456' },
  ...Object.fromEntries(主题们.flatMap(({ 场景们 = {} }) => Object.entries(场景们))),
};

export const 场景名们 = Object.keys(场景表) as [string, ...string[]];

const 开着的 = 临时替换.场景;

export const 列出场景 = () =>
  Object.entries(场景表).map(([scenario, { 说明 }]) => ({ scenario, description: 说明, on: 开着的.has(scenario) }));

export function 打开场景(名: string): void {
  const { 规则们 = [], 函数, 验证码 } = 场景表[名] as 场景;
  // Adding puts a rule at the front, so the list is walked backwards: for [A, B], B goes in first
  // and A is still matched first.
  for (const 规则 of [...规则们].reverse()) 添加规则(规则模式.parse(规则));
  if (函数) {
    // 一个函数只能有一种样子：先前换掉它的场景让位。
    for (const 别的 of 开着的) if (场景表[别的]?.函数?.[0] === 函数[0]) 开着的.delete(别的);
    临时替换.服务函数.set(...函数);
  }
  // A code that is already set stays; a later scenario does not replace it.
  临时替换.验证码 ??= 验证码;
  开着的.add(名);
}

export function 关上场景(): void {
  // Emptied in place, because the overrides object holds this same set.
  开着的.clear();
  临时替换.服务函数.clear();
  临时替换.验证码 = undefined;
}
