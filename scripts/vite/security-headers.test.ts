/*
 * Compares the headers that the code generates with the lines printed in the README, and checks
 * how an outside service address widens the policy.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { 写协议的安全头, 写安全头 } from './security-headers';

test('README 教人送的头，就是试过的这几个；服务在别处时准许连过去', () => {
  const 说明 = readFileSync(new URL('../../README.md', import.meta.url), 'utf8');
  for (const [名, 值] of Object.entries(写安全头('', '.'))) expect(说明).toContain(`\n${名}: ${值}\n`);
  // Takes the last directive, which is frame-ancestors because it stands last in the source table;
  // reordering that table changes what is compared here.
  const 协议的 = 写协议的安全头()['Content-Security-Policy']?.split('; ').at(-1);
  expect(说明).toContain(`\n${协议的}\n`);
  const 策略 = 写安全头('https://api.example.com/', '.')['Content-Security-Policy'];
  expect(策略).toMatch(/connect-src [^;]* https:\/\/api\.example\.com wss:\/\/api\.example\.com;/);
  expect(策略).toContain("frame-src 'self' https://api.example.com;");
});
