import { build, preview } from 'vite';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  export interface ProvidedContext {
    页面地址: string;
  }
}

/** 构建一次，供所有旅程使用；端口由系统挑。 */
export default async function 准备构建好的页面(项目: TestProject): Promise<() => Promise<void>> {
  await build({ logLevel: 'error' });
  const 服务器 = await preview({ preview: { port: 0, host: '127.0.0.1' } });
  项目.provide('页面地址', 服务器.resolvedUrls?.local[0] ?? '');
  return () => 服务器.close();
}
