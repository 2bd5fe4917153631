/*
 * Plugins that need nothing from the request body: one logs the headers, one splits the path, one
 * hands out fixed data. Each passes the base class a refusal schema, a contribution schema and the
 * function that does the work. The ones here always give a Right; 自定义插件 leaves all three to its
 * user.
 */
import * as z from 'zod';
import { 记录数据, 隐藏敏感值 } from '../redact';
import { Right } from '../result';
import { type 拒绝, 插件 } from './plugin';

/**
 * No value satisfies z.never(), which matches the never in the plugins' failure type.
 */
const 从不拒绝 = z.never();

export class 调试请求头插件 extends 插件<object, never> {
  constructor() {
    super(从不拒绝, z.object({}), async (请求, _响应, { log }) => {
      await log.extend('调试请求头插件').trace(隐藏敏感值(请求.headers));
      return new Right({});
    });
  }
}

const 路径信息 = z.object({ rawPath: z.string(), dir: z.string(), file: z.string(), ext: z.string() });

/** 只从一串斜线的头上试起：一长串斜线在中间时，逐个试会越来越慢。 */
const 去掉尾斜线 = (路径: string): string => 路径.replace(/(?<!\/)\/+$/, '');

/** 按 POSIX 的规矩拆路径：末尾的斜线不算，开头的点不算扩展名。 */
function 拆路径(rawPath: string): z.infer<typeof 路径信息> {
  // /a/b/c.tar.gz gives dir /a/b, file c.tar.gz and ext .gz; /a/b/ is first cut to /a/b and gives
  // dir /a and file b.
  const 去尾 = 去掉尾斜线(rawPath);
  const 分界 = 去尾.lastIndexOf('/');
  const file = 去尾.slice(分界 + 1);
  const 点 = file.lastIndexOf('.');
  // With no slash left, a path made only of slashes has dir / and anything else has dir . as for
  // a. For /a the part before the slash is empty, so the fallback gives / again.
  const dir = 分界 < 0 ? (去尾 === '' && rawPath !== '' ? '/' : '.') : 去掉尾斜线(去尾.slice(0, 分界)) || '/';
  // The dot in .hidden is at position 0, so there is no extension. In .. the last dot is at
  // position 1 and needs its own exception.
  return { rawPath, dir, file, ext: 点 > 0 && file !== '..' ? file.slice(点) : '' };
}

export class 路径解析插件 extends 插件<{ path: z.infer<typeof 路径信息> }, never> {
  constructor() {
    super(从不拒绝, z.object({ path: 路径信息 }), async (请求, _响应, { log }) => {
      const 日志 = log.extend('路径解析插件');
      // request.path is still percent-encoded, so it is decoded before splitting; %20 becomes a
      // space.
      const rawPath = decodeURIComponent(请求.path);
      await 日志.trace('原始路径: %s', rawPath);
      const path = 拆路径(rawPath);
      await 日志.trace('解析后的路径: %o', JSON.stringify(path));
      return new Right({ path });
    });
  }
}

/** 把固定的数据放进步骤的参数。 */
export class 自定义数据插件<数据 extends object> extends 插件<数据, never> {
  constructor(模式: z.ZodType<数据>, 数据: 数据) {
    super(从不拒绝, 模式, async (_请求, _响应, { log }) => {
      await 记录数据(log.extend('自定义数据插件'), '自定义数据插件运行, 结果: %o', 数据);
      return new Right(数据);
    });
  }
}

/** 不值得单独写一个类的插件。 */
export class 自定义插件<贡献, 失败 extends 拒绝> extends 插件<贡献, 失败> {}
