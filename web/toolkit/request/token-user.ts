import * as z from 'zod';

const 载荷模式 = z.object({ userId: z.string().min(1) });

/** 令牌是谁的。在这里不验签，只用来认出是谁的数据。 */
export function 令牌的用户id(token: string | null): string | null {
  try {
    const 载荷 = token?.split('.')[1] ?? '';
    const 字节 = Uint8Array.from(atob(载荷.replaceAll('-', '+').replaceAll('_', '/')), (字) => 字.charCodeAt(0));
    return 载荷模式.parse(JSON.parse(new TextDecoder().decode(字节))).userId;
  } catch {
    return null;
  }
}
