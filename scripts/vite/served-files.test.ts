/*
 * Loads the project's real Vite configuration and asks Vite's own check which paths the
 * development server would hand out.
 */
import { fileURLToPath } from 'node:url';
import { isFileServingAllowed, resolveConfig } from 'vite';
import { expect, test } from 'vitest';

const 根 = fileURLToPath(new URL('../..', import.meta.url));

test('开发服务器给得出源码，给不出密钥、数据和 Vite 自己也不给的', async () => {
  const 配置 = await resolveConfig({ root: 根, configFile: `${根}vite.config.ts` }, 'serve');
  const 给 = (路径: string) => isFileServingAllowed(配置, `/@fs${根}${路径}?raw`);
  expect(给('web/toolkit/base/index.ts')).toBe(true);
  const 不该给 = ['.data/service-signing-key', '.data/remote/service.db', '.env.local', '.git/config', 'a/server.key'];
  // Filtering, instead of one check per path, makes a failure list the paths that would be served.
  expect(不该给.filter(给)).toEqual([]);
  const 平常的 = await resolveConfig({ configFile: false }, 'serve');
  // The defaults are read from a configuration without a file, so rules added by a newer Vite are
  // demanded as well.
  expect(配置.server.fs.deny).toEqual(expect.arrayContaining(平常的.server.fs.deny));
});
