/*
 * Intercepts writes to style declarations and turns values the browser lacks into ones it knows.
 * Writes arrive through patched members of `CSSStyleDeclaration` or through the proxy that an
 * element's `style` returns, and both end in the same functions. These share one state per
 * declaration: its element, the original colour mixes and the parts of a combined transform.
 * Ordinary values go straight to the native setter, and a theme change replays the remembered
 * mixes.
 */
import { 转样式名 } from '../base/element';
import { 含混色 } from './color';
import { 登记容器元素 } from './containers';
import { 完整选项, 改写属性值, 需要检测 } from './features';
import { 蒙版前缀名们, 蒙版声明转前缀, 蒙版属性们 } from './mask';
import { 原始样式描述, 原始移除属性, 原始设置属性 } from './originals';
import { 需要变换, 需要容器, 需要混色, 需要蒙版 } from './probes';
import { 改写样式文本 } from './style-text';
import { 合成变换值 } from './transform';
import { 弱集合 } from './weak-set';

type 部分名 = 'translate' | 'rotate' | 'scale';
type 变换部分 = Record<部分名, string> & { 原变换: string };
type 声明状态 = {
  /** 第一次经过代理读到这个声明时记下。 */
  元素?: Element;
  代理?: CSSStyleDeclaration;
  /** 属性名 → 写入时的原值；主题一变就从原值重算。 */
  混色: Map<string, { 原值: string; 优先级: string }>;
  变换?: 变换部分;
};

const 状态表 = new WeakMap<CSSStyleDeclaration, 声明状态>();
/**
 * A `WeakMap` can't be iterated, so declarations with mixes are also collected here for
 * recomputation.
 */
const 有混色的声明 = new 弱集合<CSSStyleDeclaration>();

function 取状态(声明: CSSStyleDeclaration): 声明状态 {
  const 已有 = 状态表.get(声明);
  if (已有) return 已有;
  const 状态: 声明状态 = { 混色: new Map() };
  状态表.set(声明, 状态);
  return 状态;
}

const 是部分名 = (属性: string): 属性 is 部分名 =>
  需要变换 && (属性 === 'translate' || 属性 === 'rotate' || 属性 === 'scale');
const 是蒙版 = (属性: string) => 需要蒙版 && 蒙版属性们.has(属性);
const 是容器类型 = (属性: string) => 需要容器 && 属性 === 'container-type';

/** 网页视图自己就能处理的写入不绕路。 */
function 要改写(声明: CSSStyleDeclaration, 属性: string, 值: string): boolean {
  if (是部分名(属性) || 是蒙版(属性) || 是容器类型(属性) || 需要检测(值)) return true;
  const 状态 = 状态表.get(声明);
  // A plain value still takes the long way in two cases. If the property held a mix, that mix must
  // be forgotten, or the next theme change would write it back. If transform parts exist, a direct
  // `transform` write would wipe them out.
  return 状态 !== undefined && (状态.混色.has(属性) || (属性 === 'transform' && 状态.变换 !== undefined));
}

function 写入属性(声明: CSSStyleDeclaration, 属性: string, 值: string, 优先级 = ''): void {
  const 状态 = 取状态(声明);
  if (是容器类型(属性)) {
    // Both `size` and `inline-size` pass this test and `normal` doesn't. The element is known only
    // once its `style` has been read through the patched getter; declarations in style rules have
    // none.
    if (值.includes('size') && 状态.元素) 登记容器元素(状态.元素);
    return;
  }
  // This takes the value before rewriting, because afterwards the variables in it are gone.
  记住混色(声明, 属性, 值, 优先级);
  const 新值 = 改写属性值(值);
  if (是部分名(属性)) {
    // The existing transform is captured once, on the first part. Captured later, it would already
    // contain the parts and apply them twice.
    状态.变换 ??= 创建变换部分(声明, 状态.元素);
    状态.变换[属性] = 新值;
    重组变换(声明, 状态.变换, 优先级);
  } else if (是蒙版(属性)) {
    // Clearing first keeps a name that the new value doesn't set from holding its previous value.
    for (const 名称 of 蒙版前缀名们(属性)) 原始移除属性(声明, 名称);
    for (const [名称, 前缀值] of 蒙版声明转前缀(属性, 新值)) 原始设置属性(声明, 名称, 前缀值, 优先级);
  } else if (属性 === 'transform' && 状态.变换) {
    状态.变换.原变换 = 新值;
    重组变换(声明, 状态.变换, 优先级);
  } else {
    原始设置属性(声明, 属性, 新值, 优先级);
  }
}

function 移除属性(声明: CSSStyleDeclaration, 属性: string): string {
  const 状态 = 状态表.get(声明);
  状态?.混色.delete(属性);
  if (是部分名(属性)) {
    if (!状态?.变换) return '';
    // The browser may not store this property at all, so the old value that `removeProperty` has
    // to return comes from the state.
    const 原值 = 状态.变换[属性];
    状态.变换[属性] = '';
    重组变换(声明, 状态.变换);
    return 原值;
  }
  if (是蒙版(属性)) {
    for (const 名称 of 蒙版前缀名们(属性)) 原始移除属性(声明, 名称);
    return '';
  }
  if (属性 === 'transform' && 状态?.变换) {
    const { 原变换 } = 状态.变换;
    状态.变换.原变换 = '';
    重组变换(声明, 状态.变换);
    return 原变换;
  }
  return 原始移除属性(声明, 属性);
}

function 记住混色(声明: CSSStyleDeclaration, 属性: string, 值: string, 优先级: string): void {
  const { 混色 } = 取状态(声明);
  if (!需要混色 || !含混色(值)) {
    混色.delete(属性);
    return;
  }
  混色.set(属性, { 原值: 值, 优先级 });
  有混色的声明.加入(声明);
}

function 创建变换部分(声明: CSSStyleDeclaration, 元素: Element | undefined): 变换部分 {
  // An inline transform overrides the one from the stylesheet, so without an inline value the
  // computed one is carried along. It arrives as a matrix: `translateX(7px)` becomes `matrix(1, 0,
  // 0, 1, 7, 0)`.
  const 原变换 = 声明.getPropertyValue('transform') || (元素 ? getComputedStyle(元素).transform : '');
  return { translate: '', rotate: '', scale: '', 原变换: 原变换 === 'none' ? '' : 原变换 };
}

function 重组变换(声明: CSSStyleDeclaration, 部分: 变换部分, 优先级 = ''): void {
  const 值 = 合成变换值(部分.translate, 部分.rotate, 部分.scale, 部分.原变换);
  if (值) 原始设置属性(声明, 'transform', 值, 优先级);
  else 原始移除属性(声明, 'transform');
}

const 原型 = CSSStyleDeclaration.prototype;
const 原始全文描述 = Object.getOwnPropertyDescriptor(原型, 'cssText');

function 写入全文(声明: CSSStyleDeclaration, 文本: string): void {
  const 状态 = 状态表.get(声明);
  // New text replaces the whole declaration. Mixes or parts kept from before would bring removed
  // properties back at the next theme change or transform write.
  状态?.混色.clear();
  if (状态) delete 状态.变换;
  原始全文描述?.set?.call(声明, 改写样式文本(文本, 完整选项('cssText', true)));
}

/** 以属性的方式读那些网页视图没有的属性。 */
function 读取补上的属性(声明: CSSStyleDeclaration, 属性: string): string | undefined {
  if (是部分名(属性)) return 状态表.get(声明)?.变换?.[属性] ?? '';
  if (是蒙版(属性)) return 声明.getPropertyValue(蒙版前缀名们(属性)[0] ?? '');
  // Empty text means a property handled here that has no value; undefined tells the proxy to read
  // the real declaration.
  return 是容器类型(属性) ? '' : undefined;
}

/** 补在声明类上，样式规则里的声明也有。 */
export function 安装属性处理(): void {
  原型.setProperty = function (属性: string, 值: unknown, 优先级 = '') {
    // Custom property names are case-sensitive, so only the others are lowercased.
    const 名称 = 属性.startsWith('--') ? 属性 : 属性.toLowerCase();
    // Null, undefined and empty text all remove the property.
    if ((值 ?? '') === '') 移除属性(this, 名称);
    else 写入属性(this, 名称, String(值), 优先级);
  };
  原型.removeProperty = function (属性: string) {
    return 移除属性(this, 属性.startsWith('--') ? 属性 : 属性.toLowerCase());
  };
  // This wraps the setters the browser already has. The loop after it defines the individual
  // transforms, masks and container type, replacing the wrapper where the browser had its own.
  for (const [键, 描述] of Object.entries(Object.getOwnPropertyDescriptors(原型))) {
    if (描述.set && !['cssText', 'parentRule', 'length'].includes(键)) 包装属性(键, 描述);
  }
  for (const 属性 of ['translate', 'rotate', 'scale', 'container-type', ...蒙版属性们]) {
    // The three tests include the probes' answers, so a property the browser handles itself is
    // left alone.
    if (!是部分名(属性) && !是蒙版(属性) && !是容器类型(属性)) continue;
    Object.defineProperty(
      原型,
      属性.replace(/-([a-z])/g, (_, 字母: string) => 字母.toUpperCase()),
      {
        configurable: true,
        enumerable: true,
        get(this: CSSStyleDeclaration) {
          return 读取补上的属性(this, 属性);
        },
        set(this: CSSStyleDeclaration, 值: unknown) {
          this.setProperty(属性, String(值 ?? ''));
        },
      },
    );
  }
  Object.defineProperty(原型, 'cssText', {
    ...原始全文描述,
    set(this: CSSStyleDeclaration, 文本: unknown) {
      写入全文(this, String(文本 ?? ''));
    },
  });
}

function 包装属性(键: string, 描述: PropertyDescriptor): void {
  const 属性 = 转样式名(键);
  Object.defineProperty(原型, 键, {
    ...描述,
    set(this: CSSStyleDeclaration, 值: unknown) {
      // The saved setter is called directly, since assigning to the property would enter this
      // setter again.
      if (typeof 值 === 'string' && 要改写(this, 属性, 值)) this.setProperty(属性, 值);
      else 描述.set?.call(this, 值);
    },
  });
}

/** 有的网页视图把样式属性放在对象自己身上，类上的补丁管不到，所以每个元素交出一个代理。 */
export function 安装样式代理(): void {
  for (const [元素原型, 描述] of 原始样式描述) {
    Object.defineProperty(元素原型, 'style', {
      ...描述,
      get(this: Element) {
        const 声明: unknown = 描述.get?.call(this);
        if (!(声明 instanceof CSSStyleDeclaration)) throw new Error('读取元素 style 失败');
        const 状态 = 取状态(声明);
        状态.元素 ??= this;
        // One proxy is kept per declaration, so repeated reads of `style` return the same object.
        状态.代理 ??= 创建代理(声明);
        return 状态.代理;
      },
      set(this: HTMLElement, 文本: unknown) {
        // Reading `this.style` first creates the state and the proxy, whose setter then rewrites
        // the text.
        this.style.cssText = String(文本);
      },
    });
  }
}

function 创建代理(声明: CSSStyleDeclaration): CSSStyleDeclaration {
  const 函数们 = new Map<unknown, unknown>();
  return new Proxy(声明, {
    get(目标, 键) {
      const 补上的 = typeof 键 === 'string' ? 读取补上的属性(目标, 转样式名(键)) : undefined;
      if (补上的 !== undefined) return 补上的;
      // With no receiver passed, platform getters run on the real declaration and not on the
      // proxy, which they would reject.
      const 值: unknown = Reflect.get(目标, 键);
      if (typeof 值 !== 'function') return 值;
      // 平台函数只认真正的声明。
      if (!函数们.has(值)) 函数们.set(值, 值.bind(目标));
      return 函数们.get(值);
    },
    set(目标, 键, 值: unknown) {
      if (键 === 'cssText') 写入全文(目标, String(值 ?? ''));
      else if (typeof 键 === 'string' && typeof 值 === 'string' && 要改写(目标, 转样式名(键), 值)) {
        目标.setProperty(转样式名(键), 值);
      } else return Reflect.set(目标, 键, 值);
      return true;
    },
  });
}

/** 主题变了：从写入时的原值重新算一遍。 */
export function 重算内联颜色混合(): void {
  for (const 声明 of 有混色的声明.活着的()) {
    // The entries are copied because each write stores into the same map again.
    for (const [属性, { 原值, 优先级 }] of [...取状态(声明).混色]) 写入属性(声明, 属性, 原值, 优先级);
  }
}
