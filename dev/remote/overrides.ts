import type { 服务函数 } from './functions/function';

/** 场景暂时换掉的东西；清除规则时一起复原。 */
export const 临时替换 = {
  服务函数: new Map<string, 服务函数>(),
  /** 开着的场景的名字。 */
  场景: new Set<string>(),
  验证码: undefined as string | undefined,
};
