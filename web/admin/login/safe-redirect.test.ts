/*
 * Checks a table of redirect values against the path each must lead to, covering a missing value,
 * relative paths, foreign origins, other schemes and paths that start with several slashes.
 */
import { expect, test } from 'vitest';
import { 计算安全重定向 } from './safe-redirect';

const 来源 = 'https://app.example';

test.each([
  [null, '/index.html'],
  ['', '/'],
  ['/admin-log.html?tab=2#end', '/admin-log.html?tab=2#end'],
  ['admin.html', '/admin.html'],
  [`${来源}/admin.html`, '/admin.html'],
  ['https://evil.example/admin.html', '/index.html'],
  ['//evil.example/', '/index.html'],
  ['\\\\evil.example', '/index.html'],
  ['javascript:alert(1)', '/index.html'],
  [`blob:${来源}/admin.html`, '/index.html'],
  ['https://', '/index.html'],
  // 来源是我们的，路径却会把人带走。
  ['/.//evil.example', '/evil.example'],
  [`${来源}//evil.example`, '/evil.example'],
  ['/.\\/\\evil.example', '/evil.example'],
])('%s → %s', (重定向, 去处) => {
  const 结果 = 计算安全重定向(重定向, 来源);
  expect(结果).toBe(去处);
  // Resolved once more as the browser would, to show that the path stays on the origin.
  expect(new URL(结果, 来源).origin).toBe(来源);
});
