import { API管理器 } from '../../../toolkit/request/api-manager';

/** 放得再久，就宁可重新问。 */
const 还算新 = 10_000;

type 一份<T> = { token: string | null; 何时: number; 回答: Promise<T>; 答了: boolean; 取过: boolean };

/**
 * 启动时问一样等一样，网慢的人就要等很多趟。迟早要问的一起先问着，轮到用时才取：在那之前，回答什么也不改变。
 * 换了令牌、放久了的不给；还没答就有几处来取，等的是同一次。
 */
export class 先问的<T> {
  private 这份: 一份<T> | null = null;

  /** 已经问着的不再问。 */
  先问(问: () => Promise<T>): void {
    if (this.作数的()) return;
    const 这份 = { token: API管理器.获得token(), 何时: performance.now(), 回答: 问(), 答了: false, 取过: false };
    const 有答了 = () => {
      这份.答了 = true;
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
    if (这份.答了) this.放下(这份);
    return 这份.回答;
  }

  放下(哪份 = this.这份): void {
    if (this.这份 === 哪份) this.这份 = null;
  }

  private 作数的(): 一份<T> | null {
    const { 这份 } = this;
    return 这份 && 这份.token === API管理器.获得token() && performance.now() - 这份.何时 < 还算新 ? 这份 : null;
  }
}
