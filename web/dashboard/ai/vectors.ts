/*
 * Runs the memory vector page: a searchable user list, a detail view in the same place, and
 * backfills for one target or for all users. A single busy flag covers both kinds of backfill; it
 * is taken after the user confirms and released when the work ends, after which whichever view is
 * showing is read again. The full run is driven by a separate runner that calls back with progress
 * and an end reason, and this page turns those into status text. Leaving the page lets a full run
 * go on, while destroying the page stops it.
 */
import type { 子内容 } from '../../toolkit/base';
import type { 回答 } from '../../toolkit/contracts/api/contract';
import { 向量用户契约, 补算一批契约, 补算目标契约 } from '../../toolkit/contracts/api/dashboard-ai';
import type { 标准接口响应 } from '../../toolkit/contracts/envelope';
import { 显示确认对话框 } from '../../toolkit/dialogs';
import { 获得接口错误提示 } from '../../toolkit/request/failure-texts';
import { 双语, type 文案对 } from '../../toolkit/texts/pair';
import { 两行, 创建待定提示, 创建数据面板, 创建状态标签, 创建表格, 创建说明行, 创建面板, 靠右 } from '../kit/blocks';
import { 创建分页条, 创建按钮, 创建搜索框, 块, 换内容, 状态行 } from '../kit/controls';
import { 英文几个, 计数文案 } from '../kit/formats';
import { type 后台嵌入视图, 最新加载 } from '../kit/view';
import { 取文字, 按表取名, 翻译固定文案 } from '../texts';
import { 后台安静调用, 后台调用 } from '../token';
import { type 一批的回答, 向量全补运行, type 结束原因, type 运行统计 } from './backfill-run';
import { type 补算目标, 记忆向量用户详情 } from './vector-detail';

const 每批人数 = 20;

const 向量错误表: Record<string, 文案对> = {
  未登录: ['未登录', 'Not signed in.'],
  非管理员: ['非管理员', 'Admin access required.'],
  已有补算任务在运行: [
    '已有补算任务在运行，请稍后再试（最后一次请求 2 分钟后锁会自动失效）。',
    'Another backfill is already running. Try again in a moment (the lock expires 2 minutes after the last request).',
  ],
  用户不存在: ['用户不存在', 'User not found.'],
  记忆id与线索id不能同时指定: [
    '记忆 id 和线索 id 不能同时指定。',
    'A memory id and a clue id cannot be given together.',
  ],
};
/**
 * Only failures whose data is a plain string are looked up in the local table; all other responses
 * use the general API error text.
 */
const 向量错误文案 = (响应: 标准接口响应) =>
  响应.status === 'fail' && typeof 响应.data === 'string' ? 按表取名(向量错误表)(响应.data) : 获得接口错误提示(响应);

/**
 * Hands an unsuccessful response to the runner as a value with a reason, so the runner can end the
 * run and report why.
 */
async function 请求补算一批(起始用户id: string | null, 运行id: string): Promise<一批的回答> {
  const 响应 = await 后台安静调用(补算一批契约, { 起始用户id, 用户数: 每批人数, 运行id });
  if (响应.status === 'success') return { 成功: true, 数据: 响应.data };
  // A backfill already running elsewhere gets its own type, so that its message is later shown as
  // it stands, without the "request failed" wording.
  const 类型 = 响应.data === '已有补算任务在运行' ? '已有任务在运行' : '请求失败';
  return { 成功: false, 原因: { 类型, 说明: 向量错误文案(响应) } };
}

const 结束文案表 = {
  完成: ['这一轮走完了，没有发现遗留的缺失。', 'This round is done with nothing left over.'],
  仍有缺失: [
    '这一轮走完了，但还有用户缺向量（向量服务失败或超时），可以再跑一轮。',
    'This round is done, but some users still miss vectors (embedding failures or timeouts). You can run another round.',
  ],
  已停止: [
    '已停止。已补的向量会保留，再点「继续全补」会从停下的地方接着补。',
    'Stopped. Vectors already written are kept; press "Resume backfill" to continue where it stopped.',
  ],
  未配置向量模型: ['向量模型未配置，已停止。', 'The embedding model is not configured. Stopped.'],
  方舟可能不可用: [
    '方舟可能不可用，稍后再试。已暂停，不会继续循环；恢复后点「继续全补」，从下一批接着补。',
    'The embedding service may be unavailable; try again later. Paused without looping; press "Resume backfill" once it recovers to continue from the next batch.',
  ],
  没有进展: [
    '服务端没有任何进展，已停止，请稍后再试（会从这里继续）。',
    'The server made no progress. Stopped; please try again later (it will continue from here).',
  ],
} satisfies Record<string, 文案对>;

function 结束文案(原因: 结束原因): [文字: string, 是错误: boolean] {
  if ('说明' in 原因) {
    if (原因.类型 === '已有任务在运行') return [原因.说明, true];
    // The sentence below adds its own full stop, so one at the end is dropped first: "Not signed
    // in." becomes "Request failed: Not signed in. Press…" rather than ending in two stops.
    const 说明 = 原因.说明.replace(/[。.]$/, '');
    return [
      双语(
        `请求失败：${说明}。再点「继续全补」会从失败的这一批重试。`,
        `Request failed: ${说明}. Press "Resume backfill" to retry from the failed batch.`,
      ),
      true,
    ];
  }
  // A finished round with users still missing vectors is moved to its own text: type 完成 with 仍有缺失
  // true selects 仍有缺失, which the next line then marks as an error. Only a clean finish and a
  // manual stop are not errors.
  const 键 = 原因.类型 === '完成' && 原因.仍有缺失 ? '仍有缺失' : 原因.类型;
  return [取文字(结束文案表[键]), 键 !== '完成' && 键 !== '已停止'];
}

export class 记忆向量页 implements 后台嵌入视图 {
  private 页码 = 1;
  /**
   * Learned from the list response, so the full backfill button stays disabled until the first
   * list has arrived.
   */
  private 已配置 = false;
  private 忙碌 = false;
  private 已销毁 = false;
  private 已离开 = false;
  private readonly 加载 = new 最新加载();
  private readonly 全补任务 = new 向量全补运行(请求补算一批);
  private readonly 详情视图 = new 记忆向量用户详情({
    返回: () => this.显示列表(),
    补算: (...参数) => this.确认并补算(...参数),
    是否忙碌: () => this.忙碌,
  });
  private readonly 模型状态 = 块('');
  private readonly 全补按钮 = 创建按钮('', () => this.开始全补(), { 样式: '主要' });
  /**
   * Stopping takes effect between batches, so the button is disabled at once to show the click was
   * taken. It is enabled again when the next run starts.
   */
  private readonly 停止按钮: HTMLButtonElement = 创建按钮(双语('停止', 'Stop'), () => {
    this.全补任务.停止();
    this.停止按钮.disabled = true;
    this.状态.说(
      双语('正在停止：等当前这一批补完就不再继续…', 'Stopping: no new batch will start once the current one finishes…'),
    );
  });
  private readonly 进度 = new 状态行();
  /** 在头部：看着某个人的详情时，补算的结果也看得见。 */
  private readonly 状态 = new 状态行();
  private readonly 搜索输入 = 创建搜索框(
    双语('昵称、用户 ID 或脱敏手机号', 'Nickname, user ID or masked phone'),
    双语('搜索用户', 'Search users'),
    () => this.加载列表(1),
  );
  private readonly 列表区 = 块('ds-stack');
  private readonly 列表面板 = 创建面板(
    块(
      'ds-row',
      this.搜索输入,
      创建按钮(双语('查询', 'Search'), () => this.加载列表(1), { 样式: '主要' }),
    ),
    this.列表区,
  );
  /**
   * Field initialisers run from top to bottom, so the elements placed here must be declared above
   * it.
   */
  readonly 根元素 = 块(
    'ds-stack',
    创建数据面板({ 标题: [双语('记忆向量', 'Memory vectors'), this.模型状态], 操作: [this.全补按钮, this.停止按钮] }, [
      创建说明行(
        双语(
          '这里只显示每个用户的记忆和线索有没有向量，看不到任何记忆或线索的内容。补向量会调用付费的向量接口。',
          "This page only shows whether each user's memories and clues have vectors; no memory or clue content is visible. Backfilling calls the paid embedding API.",
        ),
      ),
      this.进度.根元素,
      this.状态.根元素,
    ]),
    this.列表面板,
    this.详情视图.根元素,
  );

  打开(): Promise<void> {
    // Both flags are cleared before anything loads, since the same instance can be opened again
    // after being left or destroyed. The buttons are refreshed next because a full run may have
    // continued in the meantime.
    this.已销毁 = this.已离开 = false;
    this.更新按钮状态();
    return this.显示列表();
  }

  离开页面(): void {
    // Set so that a backfill finishing later does not reload a page nobody is viewing. The running
    // backfill itself is untouched here; only the loads are cancelled.
    this.已离开 = true;
    this.详情视图.销毁();
    this.加载.取消();
  }

  销毁(): void {
    this.已销毁 = true;
    this.全补任务.停止();
    this.离开页面();
  }

  private 显示列表(): Promise<void> {
    // Cancels the detail view's pending load before hiding it, then reloads the list on the page
    // it was on.
    this.详情视图.销毁();
    this.切到详情(false);
    return this.加载列表();
  }

  private 切到详情(是: boolean): void {
    this.列表面板.hidden = 是;
    this.详情视图.根元素.hidden = !是;
  }

  private 更新按钮状态(): void {
    const 运行中 = this.全补任务.运行中();
    this.全补按钮.disabled = this.忙碌 || !this.已配置;
    // Offers to resume only while nothing is running and the runner has a position to continue
    // from.
    this.全补按钮.textContent =
      !运行中 && this.全补任务.可续跑() ? 双语('继续全补', 'Resume backfill') : 双语('一键全补', 'Backfill all');
    this.停止按钮.hidden = !运行中;
  }

  private 加载列表(page = this.页码): Promise<void> {
    // Read from the input on every load, so a reload after a backfill uses what is typed at that
    // time. A blank search is left out of the request entirely.
    const search = this.搜索输入.value.trim();
    this.页码 = page;
    return this.加载.填入(
      this.列表区,
      (信号) => 后台调用(向量用户契约, { page, ...(search && { search }) }, 信号),
      (列表) => {
        // Stored before the rows are built, because their backfill buttons read it.
        this.已配置 = 列表.向量是否已配置;
        const 标签 = this.已配置
          ? 创建状态标签(双语('向量模型已配置', 'Embedding model configured'), 'ok')
          : 创建状态标签(
              双语('向量模型未配置（只能看，不能补）', 'Embedding model not configured (view only)'),
              'warn',
            );
        换内容(this.模型状态, 标签);
        this.更新按钮状态();
        return this.渲染列表(列表);
      },
    );
  }

  private 渲染列表({ 用户: 用户们, 总数, 总页数 }: 回答<typeof 向量用户契约>): 子内容 {
    if (用户们.length === 0) return 创建待定提示(双语('没有找到用户', 'No users found'));
    const 一行 = (他: (typeof 用户们)[number]) => {
      const { 用户id, 昵称, 缺失数, 有记忆空间 } = 他;
      const 查看 = () => {
        // The detail view is revealed before it loads, so its loading placeholder can be seen. The
        // hidden list panel also tells a finished backfill which view to refresh.
        this.切到详情(true);
        return this.详情视图.打开(他);
      };
      const 描述 = 双语(
        `「${昵称 || 用户id}」的全部缺失向量（${计数文案(缺失数)} 个）`,
        `all missing vectors of "${昵称 || 用户id}" (${计数文案(缺失数)})`,
      );
      return [
        两行(昵称 || '—', `${他.手机号 || '—'} · ${用户id}`),
        ...(有记忆空间
          ? [计数文案(他.记忆数), 计数文案(他.线索数), 创建状态标签(计数文案(缺失数), 缺失数 === 0 ? 'ok' : 'warn')]
          : ['—', '—', '—']),
        块(
          'ds-row',
          创建按钮(翻译固定文案('查看'), 查看, { 样式: '链接', 禁用: !有记忆空间 }),
          创建按钮(双语('补这个用户', 'Backfill user'), () => this.确认并补算({ 用户id }, 描述, 缺失数), {
            样式: '链接',
            禁用: 缺失数 === 0 || !this.已配置 || this.忙碌,
          }),
        ),
      ];
    };
    const 第几页 = `${this.页码} / ${Math.max(总页数, 1)}`;
    return [
      创建表格(
        [
          双语('用户', 'User'),
          ...[双语('记忆', 'Memories'), 双语('线索', 'Clues'), 双语('缺向量', 'Missing')].map(靠右),
          双语('操作', 'Actions'),
        ],
        用户们.map(一行),
      ),
      创建分页条(
        双语(`共 ${计数文案(总数)} 位用户 · 第 ${第几页} 页`, `${英文几个(总数, 'user')} · Page ${第几页}`),
        this.页码,
        总页数,
        (页码) => this.加载列表(页码),
      ),
    ];
  }

  private async 问过再忙(消息: string, 提示: string): Promise<boolean> {
    const 能做 = () => !this.忙碌 && !this.已销毁;
    // Checked before asking and again afterwards, because another backfill may have started or the
    // page may have been destroyed while the dialog was open. A true result means the busy flag is
    // now held, and the caller has to release it through 补完再读.
    if (!能做() || !(await 显示确认对话框(消息, 提示)) || !能做()) return false;
    this.忙碌 = true;
    this.更新按钮状态();
    return true;
  }

  /** 补着的时候，人可能换到了列表或别人的详情：眼前的是哪一处，就再读哪一处。 */
  private async 补完再读(): Promise<void> {
    this.忙碌 = false;
    this.更新按钮状态();
    if (!this.已离开) await (this.列表面板.hidden ? this.详情视图.刷新() : this.加载列表());
  }

  private async 确认并补算(目标: 补算目标, 描述: string, 个数: number): Promise<void> {
    const 提示 = 双语(
      `会调用付费的向量接口，预计约 ${计数文案(个数)} 次请求。补算只写向量，不改记忆内容。`,
      `This calls the paid embedding API, about ${英文几个(个数, 'request')}. It only writes vectors and never changes memory content.`,
    );
    if (!(await this.问过再忙(双语(`确认补算${描述}？`, `Backfill ${描述}?`), 提示))) return;
    this.状态.说(双语('正在补算，最长约 45 秒…', 'Backfilling, up to about 45 seconds…'));
    // Releases the busy flag even if the call throws. The reload is not awaited, so the result
    // text below does not have to wait for it.
    const 响应 = await 后台安静调用(补算目标契约, 目标).finally(() => void this.补完再读());
    // A successful response can still report that no model is configured; that case gets its own
    // message and is shown as an error too.
    if (响应.status !== 'success' || !响应.data.向量是否已配置) {
      const 未配置 = 双语(
        '向量模型未配置，什么都没有补。',
        'The embedding model is not configured; nothing was backfilled.',
      );
      return this.状态.说(响应.status === 'success' ? 未配置 : 向量错误文案(响应), true);
    }
    const { 已补算数, 失败数, 剩余数 } = 响应.data;
    // Failures or leftovers make the result an error with advice to try again: 8 filled, 0 failed
    // and 2 left counts as unfinished.
    const 没补完 = 失败数 > 0 || 剩余数 > 0;
    const 结果 = 双语(
      `已补 ${计数文案(已补算数)} 个，失败 ${计数文案(失败数)} 个，还剩 ${计数文案(剩余数)} 个。`,
      `Backfilled ${计数文案(已补算数)}, failed ${计数文案(失败数)}, ${计数文案(剩余数)} left.`,
    );
    const 建议 = 双语(
      '方舟可能不可用或本次超时，稍后可再点一次。',
      ' The embedding service may be unavailable or this run timed out; try again later.',
    );
    this.状态.说(没补完 ? 结果 + 建议 : 结果, 没补完);
  }

  private async 开始全补(): Promise<void> {
    const 提示 = 双语(
      '会按用户逐批调用付费的向量接口（每批 20 个用户，批间隔 1 秒），可能产生费用，耗时可能较长。可随时点「停止」，已补的不会丢。',
      'This calls the paid embedding API batch by batch (20 users per batch, 1 second apart), may incur cost and take a while. You can press "Stop" at any time; vectors already written are kept.',
    );
    if (
      !(await this.问过再忙(双语('确认对所有用户一键补算缺失向量？', 'Backfill missing vectors for all users?'), 提示))
    )
      return;
    this.停止按钮.disabled = false;
    this.进度.说('');
    // The wording depends on whether there is a position to resume from, so it is chosen before
    // the run starts and changes the runner's state.
    this.状态.说(
      this.全补任务.可续跑()
        ? 双语('正在从上次中断的地方继续全补…', 'Resuming the backfill from where it stopped…')
        : 双语('正在一键全补…', 'Backfilling all users…'),
    );
    // The promise is kept and awaited only after the buttons are refreshed; awaiting it here would
    // leave the stop button hidden until the run was over.
    const 运行 = this.全补任务.运行({
      进度: (统计) => this.显示进度(统计),
      结束: (原因, 统计) => this.结束全补(原因, 统计),
    });
    this.更新按钮状态();
    await 运行;
  }

  private 显示进度({ 已处理用户数: 人, 已补算数: 补了, 失败数 }: 运行统计): void {
    // A batch already under way can still report after the page is destroyed; such updates are
    // dropped.
    if (this.已销毁) return;
    this.进度.说(
      双语(
        `已处理 ${计数文案(人)} 个用户 · 已补算 ${计数文案(补了)} 个 · 失败 ${计数文案(失败数)} 个`,
        `${英文几个(人, 'user')} processed · ${计数文案(补了)} backfilled · ${计数文案(失败数)} failed`,
      ),
    );
  }

  private async 结束全补(原因: 结束原因, 统计: 运行统计): Promise<void> {
    // Final figures first, then the reason, and last the release of the busy flag with a reload,
    // so the reloaded view is drawn with its buttons available again.
    this.显示进度(统计);
    this.状态.说(...结束文案(原因));
    await this.补完再读();
  }
}
