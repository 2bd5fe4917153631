/*
 * Holds two plugins that govern how much a page downloads. One fails the build when the first
 * scripts of index.html weigh too much, or when an entry outside the listed places statically
 * reaches the 3D library. The other sorts modules into nine named chunks once the module graph is
 * complete, and passes that sorting to the bundler as chunk groups. Both rest on the same walk
 * over the import graph.
 */
import { relative } from 'node:path';
import { gzipSync } from 'node:zlib';
import { normalizePath, type Plugin, type Rolldown } from 'vite';

/** 应用显示任何东西之前要下载的脚本，压缩后的 KB。 */
const 首次下载上限 = 150;

/** 只有这些地方的入口可以直接带着三维库；别处要用，就在用到时 import()。 */
const 画三维的 = ['web/app/nest/', 'web/app/collection/', 'web/app/shell/three/', 'web/admin/demo/mascot-stage.ts'];
const 三维库 = /node_modules\/(?:three|@google\/model-viewer)\//;

const 短名 = (模块: string) => normalizePath(relative('.', 模块));

/** 从起点静态引得到的一切，各自带着最短的一条来路。 */
function 引得到的(起点: string, 引了: (名: string) => readonly string[]): Map<string, string[]> {
  const 来路们 = new Map([[起点, [起点]]]);
  // A Map also visits entries added while it is being iterated, so it serves as the queue of a
  // breadth-first search. The first path to reach a module is therefore a shortest one, and the
  // has check ends import cycles.
  for (const [名, 来路] of 来路们) {
    for (const 下一个 of 引了(名)) if (!来路们.has(下一个)) 来路们.set(下一个, [...来路, 下一个]);
  }
  return 来路们;
}

function 查三维(构建: Rolldown.PluginContext): string[] {
  const 模块们 = new Map([...构建.getModuleIds()].map((名) => [名, 构建.getModuleInfo(名)]));
  return [...模块们].flatMap(([名, 模块]) => {
    // The target of an import() counts as an entry too: what it imports statically is downloaded
    // along with it.
    const 是入口 = 模块?.isEntry || 模块?.dynamicImporters.length;
    if (!是入口 || 名.includes('node_modules/') || 画三维的.some((处) => 短名(名).startsWith(处))) return [];
    // The path is kept so that the message can show which chain of imports has to be cut.
    const 找到的 = [...引得到的(名, (谁) => 模块们.get(谁)?.importedIds ?? [])].find(([谁]) => 三维库.test(谁));
    return 找到的 ? `A page without 3D brings three.js: ${找到的[1].map(短名).join(' → ')}` : [];
  });
}

function 量首次下载(产物: Rolldown.OutputBundle): number {
  const 块们 = new Map(Object.values(产物).flatMap((块) => (块.type === 'chunk' ? [[块.fileName, 块] as const] : [])));
  const 页面 = 产物['index.html'];
  // 入口和它静态引到的每一包，都作为 script 或 modulepreload 写在页面里。
  const 名们 = [...块们.keys()].filter((名) => 页面?.type === 'asset' && String(页面.source).includes(名));
  // Without this a page whose scripts were not recognised would measure 0 KB and pass the limit.
  if (名们.length === 0) throw new Error('The build has no script for index.html');
  // Each chunk is compressed on its own, as it is sent. A KB is 1000 bytes here, so the limit
  // stands at 150,000 compressed bytes.
  return 名们.reduce((和, 名) => 和 + gzipSync(块们.get(名)?.code ?? '').length, 0) / 1000;
}

/** 下载变重不会让任何测试失败，所以让构建失败。 */
export function 下载上限(): Plugin {
  let 带着探针 = false;
  return {
    name: 'download-limits',
    configResolved({ plugins }) {
      带着探针 = plugins.some(({ name }) => name === 'probe');
    },
    writeBundle(_, 产物) {
      // 测试的探针把各处的模块都引进了主页面。
      if (带着探针) return;
      const 大小 = 量首次下载(产物);
      const 说法 = `The first download of index.html is ${大小.toFixed(1)} KB; the limit is ${首次下载上限} KB`;
      // Both kinds of problem are gathered first so that one build reports them together.
      // this.error throws, so the size is logged below when nothing is wrong.
      const 问题们 = [...查三维(this), ...(大小 > 首次下载上限 ? [说法] : [])];
      if (问题们.length > 0) this.error(问题们.join('\n'));
      this.info(说法);
    },
  };
}

/** 登录着的人每天打开的第一页，和只从那里打开的东西。 */
const 首页入口 = 'web/app/home/index.ts';
const 首页自己的 = /^web\/app\/home\/(?:(?:notices|page|tutorials)\/|summary)/;
/** 首页要问的，一打开就问：它先下载好，不等首页的样子。 */
const 首页的问题 = 'web/app/home/summary.ts';
/** 每天早上从首页打开的那一页，和它一画好就要的。 */
const 计划入口们 = ['web/app/protocol/index.ts', 'web/app/protocol/generation/tracker.ts'];
const 登录入口 = 'web/app/shell/app/sign-in.ts';

/**
 * 打包器按“哪些页面和区域也用它”来切，切出几十个小包：一个个请求，也难压缩。
 * 手机应用启动时就要的合成三包：别的页面大多也用，只有一两页也用，只有它用。
 * 首页要的合成两包：别的区域也用的，和只有首页用的。
 * 计划要的合成三包：只有它用的；别处也用的，分公用的零件和计划自己的。
 */
export function 合成大包(): Plugin {
  const 包名们 = ['base', 'desk', 'shell', 'ask', 'daily', 'home', 'kit', 'days', 'plan'] as const;
  // Filled in buildEnd and read later by the group tests. A module has at most one name here; one
  // without a name matches no group and is left to the bundler.
  const 归入 = new Map<string, (typeof 包名们)[number]>();
  return {
    name: 'large-chunks',
    buildEnd() {
      const 静态 = (名: string) => this.getModuleInfo(名)?.importedIds ?? [];
      const 动态 = (名: string) => this.getModuleInfo(名)?.dynamicallyImportedIds ?? [];
      // The starting modules are part of the result, and a start that is not found simply gives an
      // empty set.
      const 要的 = (起点们: string[], 引了 = 静态) => new Set(起点们.flatMap((名) => [...引得到的(名, 引了).keys()]));
      const 全部 = [...this.getModuleIds()];
      const 找 = (短: string) => 全部.filter((名) => 短名(名) === 短);
      const 应用 = 找('pages/index.html');
      const 别的页面 = 全部.filter((名) => this.getModuleInfo(名)?.isEntry && !应用.includes(名));
      // For the other pages import() is followed as well, so a module they load late still counts
      // as used by them.
      const 各页要的 = 别的页面.map((页) => 要的([页], (名) => [...静态(名), ...动态(名)]));
      const 几页也用 = (名: string) => 各页要的.filter((要) => 要.has(名)).length;
      const 启动要的 = 要的(应用);
      for (const 名 of 启动要的) {
        // With three other pages using it a module goes to base, with one or two to desk, with
        // none to shell. The page files themselves stay out of the groups.
        if (!短名(名).startsWith('pages/'))
          归入.set(名, 几页也用(名) > 2 ? 'base' : 几页也用(名) > 0 ? 'desk' : 'shell');
      }
      // 还没登录的人和别的页面，不为首页多下载。
      const 登录要的 = 要的(找(登录入口));
      const 先问要的 = 要的(找(首页的问题));
      // What is reachable from the import() targets outside home; a home module found here is
      // shared with another area.
      const 别处要的 = 要的(全部.flatMap(动态).filter((名) => 短名(名) !== 首页入口 && !首页自己的.test(短名(名))));
      // Leaves out modules that already have a group, that another page uses, or that signing in
      // needs. It reads the map as filled so far, so home has to be sorted before plan, and a
      // module both need stays with home.
      const 还没归的 = (...入口们: string[]) =>
        [...要的(入口们.flatMap(找))].filter((名) => !归入.has(名) && 几页也用(名) === 0 && !登录要的.has(名));
      // The order of the cases decides: a module that the summary needs goes to ask even if other
      // areas use it too.
      for (const 名 of 还没归的(首页入口)) 归入.set(名, 先问要的.has(名) ? 'ask' : 别处要的.has(名) ? 'daily' : 'home');
      const 计划外要的 = 要的(全部.flatMap(动态).filter((名) => !计划入口们.includes(短名(名))));
      // What no other import() target reaches is plan. Of the shared rest, toolkit and app shell
      // code goes to kit, and everything else to days.
      for (const 名 of 还没归的(...计划入口们))
        归入.set(名, !计划外要的.has(名) ? 'plan' : /^web\/(?:toolkit|app\/shell)\//.test(短名(名)) ? 'kit' : 'days');
    },
    // Recursion is switched off because a group would otherwise pull in the dependencies of its
    // modules, overriding the assignment made above.
    outputOptions: (选项) => ({
      ...选项,
      codeSplitting: {
        includeDependenciesRecursively: false,
        groups: 包名们.map((name) => ({ name, test: (模块: string) => 归入.get(模块) === name })),
      },
    }),
  };
}
