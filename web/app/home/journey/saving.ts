/*
 * Saves check-ins one after another and settles version conflicts with other devices. 打开 notes the
 * version a draft is based on; 保存 takes the photo, waits for the previous save, uploads, then lets
 * 存 send and retry. 收尾 clears leftover photos once the pending save has ended.
 */
import {
  type 旅程内容,
  type 旅程列表,
  旅程契约,
  type 旅程节点,
  type 旅程记录,
} from '../../../toolkit/contracts/api/journey';
import { 安静取得, 认定用户, type 调用者 } from '../../../toolkit/request/call';
import { 获得当前用户id } from '../../shell/session/current-user';
import type { 旅程照片字段 } from './photo-field';
import { 取记录 } from './rules';
import { type 一版, 看得出不同 } from './version-choice';

const 列表请求 = { request: { operation: 'list' } } as const;
export const 读列表 = (): Promise<旅程列表> => 安静取得(旅程契约, 列表请求);

/** 人可以先走开，存着的那一次照样存完；下一次等它，版本才对得上。 */
export class 旅程存放 {
  列表: 旅程列表 = { entries: [], serverTime: 0, timeZone: 'UTC' };
  private readonly 照片: 旅程照片字段;
  private readonly 挑: (别处的: 旅程记录, 我的: 一版) => Promise<'别处的' | '我的' | null>;
  private 在存: Promise<unknown> = Promise.resolve();
  /** 每一站写着的那一份，是在服务的哪一版上写的。 */
  private readonly 底版 = new Map<旅程节点, number>();
  /** 送出过的每一份：服务手里的若是其中一份，只是没听到回答，不是别处改的。 */
  private readonly 送过的: 一版[] = [];

  constructor(照片: 旅程照片字段, 挑: 旅程存放['挑']) {
    this.照片 = 照片;
    this.挑 = 挑;
  }

  打开(节点: 旅程节点): 旅程记录 | undefined {
    const 记录 = 取记录(this.列表, 节点);
    // Version 0 stands for no record yet.
    this.底版.set(节点, 记录?.version ?? 0);
    return 记录;
  }

  /** 人挑了别处的那一份，就答那一份。 */
  async 保存(节点: 旅程节点, 内容: 旅程内容): Promise<旅程记录 | null> {
    // Taken at the press, before any waiting, since the field may show another photo by the time
    // this save's turn comes.
    const [我, 用户id, 照片] = [认定用户(), 获得当前用户id(), this.照片.拿着()];
    const 这一次 = this.在存
      .catch(() => undefined)
      .then(async () => {
        // 照片不能传到下一个人名下。
        if (获得当前用户id() !== 用户id) throw new DOMException('已经换了人', 'AbortError');
        return this.存(我, 节点, 内容, await this.照片.上传(照片));
      });
    this.在存 = 这一次;
    return 这一次;
  }

  收尾(): void {
    void this.在存.catch(() => undefined).then(() => this.照片.收走没用的(读列表, this.在存));
  }

  private async 存(我: 调用者, milestone: 旅程节点, content: 旅程内容, photoId: string | null) {
    this.送过的.push({ content, photoId });
    for (;;) {
      const expectedVersion = this.底版.get(milestone) ?? 0;
      const request = { operation: 'save', milestone, expectedVersion, content, photoId } as const;
      try {
        this.列表 = await 我.安静取得(旅程契约, { request });
        this.打开(milestone);
        this.照片.收走没用的(async () => this.列表);
        return null;
      } catch (没成) {
        const 最新 = await 我.安静取得(旅程契约, 列表请求);
        const 别处的 = 取记录(最新, milestone);
        // 没有送到，或者不收另有原因。
        if ((别处的?.version ?? 0) === expectedVersion) throw 没成;
        const 要问 = 别处的 && !this.送过的.some((送过) => !看得出不同(送过, 别处的));
        const 留下 = 要问 ? await this.挑(别处的, { content, photoId }) : '我的';
        // 底版 is still the old version here, so the next save meets the conflict again and asks
        // again.
        if (留下 === null) throw new DOMException('还没挑', 'AbortError');
        this.列表 = 最新;
        // Moves the base to the latest version, so keeping 我的 goes round the loop and is sent
        // against it.
        this.打开(milestone);
        if (留下 === '别处的') return 别处的 ?? null;
      }
    }
  }
}
