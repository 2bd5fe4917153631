/*
 * Reads the user id and expiry out of a token's second dot-separated part; a malformed token
 * yields null instead of throwing.
 */
import * as z from 'zod';

/**
 * A missing or non-numeric exp becomes 0, so 令牌还长 answers false for it.
 */
const 载荷模式 = z.object({ userId: z.string().min(1), exp: z.number().catch(0) });

/** 在这里不验签，只用来认出是谁的数据。 */
function 读载荷(token: string | null): z.infer<typeof 载荷模式> | null {
  try {
    const 载荷 = token?.split('.')[1] ?? '';
    const 字节 = Uint8Array.from(atob(载荷.replaceAll('-', '+').replaceAll('_', '/')), (字) => 字.charCodeAt(0));
    return 载荷模式.parse(JSON.parse(new TextDecoder().decode(字节)));
  } catch {
    return null;
  }
}

export const 令牌的用户id = (token: string | null): string | null => 读载荷(token)?.userId ?? null;

/** 一天里不会自己过期，设备的钟偏几小时也一样。没写何时过期的，说不准。 */
export const 令牌还长 = (token: string | null): boolean => Number(读载荷(token)?.exp) * 1000 - Date.now() > 86_400_000;
