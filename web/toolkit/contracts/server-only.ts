/** 代理的目标要能调用、能构造；它自己从不执行。 */
function 空函数(): void {}

function 拒绝(尝试: string): never {
  throw new Error(
    `[纯前端模式错误] 你在一个支持纯前端的接口中，调用了不支持的模块依赖 (尝试执行: ${尝试})。请移除这个依赖，或在构建的模块别名里给它一个专门的替身。`,
  );
}

/**
 * 顶替只有服务器才能运行的模块：能取任何成员，一用就报错，说出用的是什么。
 * 共用的代码因此可以打进页面和工作线程，走到那一步才失败。
 */
export function 创建模块替身(路径: string): unknown {
  const 写成文本 = () => `[Mock ${路径}]`;
  return new Proxy(空函数, {
    get: (_, 成员) => {
      // 有 then 就会被 await 当成还没完成的结果。
      if (typeof 成员 === 'symbol' || 成员 === 'then') return undefined;
      if (成员 === '__esModule') return true;
      if (成员 === 'name') return 路径.split('.').at(-1);
      // Symbol lookups give undefined, so string conversion ends up here and needs a real
      // function.
      if (成员 === 'toString' || 成员 === 'valueOf') return 写成文本;
      // Each access makes a new proxy with a longer path, so errors name the whole chain, but
      // reading the same member twice gives unequal objects.
      return 创建模块替身(`${路径}.${成员}`);
    },
    apply: () => 拒绝(`${路径}()`),
    construct: () => 拒绝(`new ${路径}()`),
  });
}

export default 创建模块替身('default');
