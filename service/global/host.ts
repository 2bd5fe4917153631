/*
 * Keeps the single host of the process: 设置宿主 stores it, and 获得宿主 throws until that has happened.
 */
import type { SQLite适配器 } from '../model/database/dialect';

/** 服务在哪里运行，由宿主说：页面的工作线程，或者一个 Node 进程。 */
export type 宿主 = {
  /** 登录令牌的签名密钥；同一个宿主每次启动都要给同一个。 */
  签名密钥: string;
  创建数据库适配器: () => SQLite适配器;
  /** 页面和服务不同源时，页面从哪里来；手机壳的不用写。 */
  页面来源们?: readonly string[];
};

const 最短密钥字节 = 32;

let 当前宿主: 宿主 | undefined;

/** 在回答第一个请求之前调用一次。 */
export function 设置宿主(宿主: 宿主): void {
  // Counts UTF-8 bytes, not characters: eleven three-byte characters make 33 and pass.
  if (new TextEncoder().encode(宿主.签名密钥).length < 最短密钥字节) {
    throw new Error(`缺少登录令牌的签名密钥，或者它短于 ${最短密钥字节} 字节`);
  }
  当前宿主 = 宿主;
}

export function 获得宿主(): 宿主 {
  if (!当前宿主) throw new Error('服务还没有宿主：先调用“设置宿主”');
  return 当前宿主;
}
