/*
 * Joins the list, the detail view and the editing drawer under one root. 只显示 switches between list
 * and detail, and the drawer's callback refreshes whichever of them is visible after a change.
 */
import { 块, 接住焦点 } from '../kit/controls';
import type { 后台嵌入视图 } from '../kit/view';
import { 公告详情视图 } from './detail';
import { 公告编辑抽屉 } from './editor';
import { 公告列表视图 } from './list';
import { 取回公告 } from './unsaved';

export class 公告管理视图 implements 后台嵌入视图 {
  /**
   * The callback looks up 列表 and 明细 when it runs, because both fields are initialised after the
   * drawer.
   */
  private readonly 抽屉 = new 公告编辑抽屉((改过) => 改过 && (this.列表.根元素.hidden ? this.明细 : this.列表).刷新());
  private readonly 列表: 公告列表视图 = new 公告列表视图({
    新建: () => this.抽屉.打开(),
    查看: ({ id }) => this.打开明细(id),
    编辑: (条) => this.抽屉.打开(条),
  });
  private readonly 明细: 公告详情视图 = new 公告详情视图({ 返回: () => this.打开(), 编辑: (条) => this.抽屉.打开(条) });
  readonly 根元素 = 块('', this.列表.根元素, this.明细.根元素, this.抽屉.根元素);

  打开(): Promise<void> {
    const 加载 = this.只显示(this.列表, () => this.列表.刷新());
    // Must follow 只显示, whose cleanup also calls 销毁 on the drawer and would undo a drawer opened
    // earlier.
    const 写到一半的 = 取回公告();
    if (写到一半的) this.抽屉.接着写(写到一半的);
    return 加载;
  }

  销毁(): void {
    this.列表.取消请求();
    this.明细.取消请求();
    this.抽屉.销毁();
  }

  private 打开明细(id: string): Promise<void> {
    return this.只显示(this.明细, () => this.明细.打开(id));
  }

  private 只显示(这个: 公告列表视图 | 公告详情视图, 打开: () => Promise<void>): Promise<void> {
    this.销毁();
    for (const 视图 of [this.列表, this.明细]) 视图.根元素.hidden = 视图 !== 这个;
    const 加载 = 打开();
    接住焦点(这个.根元素.querySelector('button'));
    return 加载;
  }
}
