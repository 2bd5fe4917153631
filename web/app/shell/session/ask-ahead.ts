/*
 * Holds one request sent ahead of need, until somebody takes its answer. 先问 stores the promise
 * with the token it was asked under, 取 hands it out while 作数的 still accepts it, and an answer is
 * spent once it has both arrived and been taken.
 */
import { API管理器 } from '../../../toolkit/request/api-manager';

/** 放得再久，就宁可重新问。 */
const 还算新 = 10_000;

type 一份<T> = {
  token: string | null;
  回答: Promise<T>;
  /** 还没答就是 null。 */
  答于: number | null;
  取过: boolean;
};

/**
 * 启动时问一样等一样，网慢的人就要等很多趟。迟早要问的一起先问着，轮到用时才取：在那之前，回答什么也不改变。
 * 换了令牌、答了以后放久了的不给；还没答就有几处来取，等的是同一次。
 */
export class 先问的<T> {
  private 这份: 一份<T> | null = null;

  /** 已经问着的不再问。 */
  先问(问: () => Promise<T>): void {
    if (this.作数的()) return;
    const 这份: 一份<T> = { token: API管理器.获得token(), 回答: 问(), 答于: null, 取过: false };
    const 有答了 = () => {
      这份.答于 = performance.now();
      if (这份.取过) this.放下(这份);
    };
    // 没有人来取的失败，不算没接住。
    这份.回答.then(有答了, 有答了);
    this.这份 = 这份;
  }

  /** 没有作数的就是 undefined：现在去问。 */
  取(): Promise<T> | undefined {
    const 这份 = this.作数的();
    if (!这份) return undefined;
    这份.取过 = true;
    if (这份.答于 !== null) this.放下(这份);
    return 这份.回答;
  }

  放下(哪份 = this.这份): void {
    // A late answer may belong to an earlier request, so the current one is cleared just when it
    // is the same object.
    if (this.这份 === 哪份) this.这份 = null;
  }

  private 作数的(): 一份<T> | null {
    const { 这份 } = this;
    if (!这份 || 这份.token !== API管理器.获得token()) return null;
    // 从回答算起：慢网里还在路上的，不用再问一遍。
    return 这份.答于 === null || performance.now() - 这份.答于 < 还算新 ? 这份 : null;
  }
}
