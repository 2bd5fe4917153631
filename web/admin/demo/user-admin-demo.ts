/*
 * Shows the service's users in a table and lets the viewer create, rename and delete them. The
 * table drives most of it: it calls 加载 for the page it needs, and its row actions call 改名 or 删除,
 * whose 需要刷新 answer says whether the list has changed. Creating takes another path, through a form
 * in a modal, so 打开新建框 refreshes the table itself once the service has accepted the new user.
 */
import { 组件基类 } from '../../toolkit/base';
import { 主要按钮 } from '../../toolkit/buttons';
import { 列出用户契约, 删除用户契约, 改用户名契约, 新建用户契约 } from '../../toolkit/contracts/api/demo';
import { 显示确认对话框, 显示输入对话框 } from '../../toolkit/dialogs';
import { 复选框 } from '../../toolkit/form/checkbox';
import { 表单 } from '../../toolkit/form/form';
import { 密码输入框, 普通输入框 } from '../../toolkit/form/inputs';
import { 关闭模态框, 显示模态框 } from '../../toolkit/overlay/panel';
import { 成功提示 } from '../../toolkit/overlay/toast';
import { 调用 } from '../../toolkit/request/call';
import { type 表格加载请求, 表格组件 } from '../../toolkit/table';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建竖排 } from './layout';

type 用户 = { id: string; name: string };
type 新用户 = { name: string; pwd: string; isAdmin: boolean };

/** 服务里的全部用户：排序、筛选和分页都由服务完成，所以几万人也一样快。只有管理员能看。 */
export class 用户管理演示 extends 组件基类 {
  private readonly 表格 = new 表格组件<用户>({
    可访问名称: 双语('用户列表', 'Users'),
    行键: ({ id }) => id,
    列最小宽度: '132px',
    列配置: [
      { 字段名: 'name', 显示名: 双语('用户名', 'Name'), 可排序: true, 可筛选: true },
      { 字段名: 'id', 显示名: 双语('编号', 'Id'), 可排序: true, 可筛选: true },
    ],
    加载数据: (请求) => this.加载(请求),
    顶部操作列表: [{ 名称: 双语('新建用户', 'New user'), 回调: () => this.打开新建框() }],
    操作列表: [
      { 名称: 双语('改名', 'Rename'), 回调: (行) => this.改名(行) },
      { 名称: 双语('删除', 'Delete'), 回调: (行) => this.删除(行) },
    ],
  });

  static {
    组件基类.注册组件('tovk-user-admin-demo', 用户管理演示);
  }

  protected override 当加载时(): void {
    this.shadow.append(this.表格);
  }

  private async 加载({ 页码, 每页数量, 排序列表, 筛选条件, 信号 }: 表格加载请求) {
    const { data, total } = await 调用(
      列出用户契约,
      { page: 页码, size: 每页数量, orderBy: 排序列表 as { field: keyof 用户; direction: 'asc' }[], filter: 筛选条件 },
      { 信号 },
    );
    return { 数据: data, 总数: total };
  }

  private async 改名({ id, name }: 用户): Promise<{ 需要刷新: boolean }> {
    const 新名 = await 显示输入对话框(双语('新的用户名', 'New name'), name);
    // Null means no name was given, and an unchanged name needs no call; either way the rows on
    // screen are still right.
    if (新名 === null || 新名 === name) return { 需要刷新: false };
    await 调用(改用户名契约, { userId: id, newName: 新名 });
    return { 需要刷新: true };
  }

  private async 删除({ id, name }: 用户): Promise<{ 需要刷新: boolean }> {
    const 确定 = await 显示确认对话框(
      双语(`删除用户“${name}”？`, `Delete ${name}?`),
      双语('这个用户的数据会一起删除，无法恢复。', "Everything of this user goes too. This can't be undone."),
      { 危险: true },
    );
    // If the call throws, the return below isn't reached and no refresh is reported.
    if (确定) await 调用(删除用户契约, { id });
    return { 需要刷新: 确定 };
  }

  private 打开新建框(): void {
    // A new form for each opening, so a password typed earlier doesn't come back.
    const 新用户表单 = new 表单<新用户>({
      项列表: [
        { 键: 'name', 标签: 双语('用户名', 'Name'), 必填: true, 宽度: 2, 组件: new 普通输入框({ 自动完成: 'off' }) },
        {
          键: 'pwd',
          标签: 双语('密码', 'Password'),
          必填: true,
          宽度: 2,
          组件: new 密码输入框({ 自动完成: 'new-password' }),
        },
        { 键: 'isAdmin', 宽度: 2, 组件: new 复选框({ 标签: 双语('管理员', 'Administrator') }) },
      ],
    });
    const 创建 = async () => {
      const 成功 = await 新用户表单.提交((数据) => 调用(新建用户契约, 数据));
      // After a failed submit the modal stays open with what was typed.
      if (!成功) return;
      // The viewer may have closed this modal during the call and opened another. 关闭模态框 isn't told
      // which one to close, so the form's own presence in the page decides.
      if (新用户表单.isConnected) await 关闭模态框();
      成功提示(双语('用户已创建', 'User created'));
      await this.表格.刷新数据();
    };
    显示模态框(
      { 标题: 双语('新建用户', 'New user'), 宽度: '420px' },
      创建竖排([新用户表单, new 主要按钮({ 文本: 双语('创建', 'Create'), 点击处理函数: 创建 })]),
    );
  }
}
