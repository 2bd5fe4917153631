import { beforeEach, expect, test, vi } from 'vitest';
import { 本机存储 } from './device-storage';

/** 装得下这么多字的存储。 */
function 放上(容量: number, 存着: Record<string, string> = {}): Record<string, string> {
  const 装 = new Map(Object.entries(存着));
  // Leaves out the key being written, since its old value will be replaced. Only values count
  // towards the capacity, not keys.
  const 别的 = (键: string) => [...装].reduce((和, [名, 值]) => 和 + (名 === 键 ? 0 : 值.length), 0);
  const 方法: Record<string, unknown> = {
    getItem: (键: string) => 装.get(键) ?? null,
    removeItem: (键: string) => 装.delete(键),
    setItem(键: string, 值: string) {
      // Thrown before the map is touched, so a refused write leaves the old value in place.
      if (别的(键) + 值.length > 容量) throw new DOMException('满了', 'QuotaExceededError');
      装.set(键, 值);
    },
  };
  const 存储 = new Proxy(方法, {
    ownKeys: () => [...装.keys()],
    getOwnPropertyDescriptor: () => ({ enumerable: true, configurable: true }),
  });
  vi.stubGlobal('localStorage', 存储);
  return new Proxy({}, { get: (_, 键) => 装.get(String(键)) });
}

const 关上 = () =>
  Object.defineProperty(globalThis, 'localStorage', {
    configurable: true,
    get() {
      throw new DOMException('不许', 'SecurityError');
    },
  });

beforeEach(() => {
  vi.unstubAllGlobals();
  // The storage object is shared by the tests, so what it remembers in memory has to be cleared as
  // well.
  for (const 键 of 本机存储.键们()) 本机存储.写(键, null);
  本机存储.可以让位 = (键) => 键.startsWith('缓存');
});

test.each([
  ['关着', 关上],
  ['满了', () => 放上(0)],
])('存储%s：这一页里照样记得，说过要留住的却不装作留住了', (_怎样, 变成) => {
  变成();
  expect(本机存储.留得住()).toBe(false);
  本机存储.写('令牌', '甲');
  expect([本机存储.读('令牌'), 本机存储.键们()]).toEqual(['甲', ['令牌']]);
  expect(() => 本机存储.存住('队列', '一餐')).toThrow();
  expect(本机存储.读('队列')).toBeNull();
  本机存储.写('令牌', null);
  expect(本机存储.读('令牌')).toBeNull();
});

test('满了时，可以再取的让出刚好够的地方；它们自己不挤别的', () => {
  // Exactly full at 4 + 4 + 2. Writing three characters pushes out one cache, leaving 6 + 3 = 9.
  const 存着 = 放上(10, { 缓存一: '0000', 缓存二: '0000', 旧的: '00' });
  本机存储.写('令牌', '123');
  expect([存着.令牌, 存着.旧的, [存着.缓存一, 存着.缓存二].filter(Boolean).length]).toEqual(['123', '00', 1]);
  本机存储.写('缓存三', '00000');
  expect([存着.令牌, 存着.旧的, 存着.缓存三, 本机存储.读('缓存三')]).toEqual(['123', '00', undefined, '00000']);
});

test('存不下新的，旧的也不留着冒充；别的标签页后来存下的算数', () => {
  const 存着 = 放上(3, { 令牌: '甲' });
  本机存储.写('令牌', '乙乙乙乙');
  expect([存着.令牌, 本机存储.读('令牌')]).toEqual([undefined, '乙乙乙乙']);
  localStorage.setItem('令牌', '丙');
  expect(本机存储.读('令牌')).toBe('丙');
});
