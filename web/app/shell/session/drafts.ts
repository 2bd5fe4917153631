import type * as z from 'zod';
import { 获得当前用户id } from './current-user';

const 前缀 = 'vorbel_draft_';

/** 存储关着的人，重新载入以后从头写。 */
function 用存储<T>(做: (存储: Storage) => T): T | null {
  try {
    return 做(sessionStorage);
  } catch {
    return null;
  }
}

/**
 * 写了还没送出的：去拍张照片的工夫，手机会把页面收走，回来还在。
 * 只留在这个标签页里，只给写它的人看，退出登录就没有了。
 */
export class 草稿箱<T> {
  private readonly 键: string;
  private readonly 模式: z.ZodType<T>;

  constructor(名: string, 模式: z.ZodType<T>) {
    this.键 = `${前缀}${名}:${获得当前用户id()}`;
    this.模式 = 模式;
  }

  写(值: T | null): void {
    用存储((存储) => (值 === null ? 存储.removeItem(this.键) : 存储.setItem(this.键, JSON.stringify(值))));
  }

  读(): T | null {
    return 用存储((存储) => this.模式.parse(JSON.parse(存储.getItem(this.键) ?? '')));
  }
}

export function 清掉草稿(): void {
  用存储((存储) => {
    for (const 键 of Object.keys(存储)) if (键.startsWith(前缀)) 存储.removeItem(键);
  });
}
