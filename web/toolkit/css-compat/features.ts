/*
 * Joins the probes' findings to the text rewriters. A value goes through viewport units, container
 * units and colour mixes in turn, and a step runs only where the feature is needed and the text
 * contains it.
 */
import { 含混色, 解析颜色, 颜色混合改写, type 颜色解析器 } from './color';
import { 需要变换, 需要容器, 需要混色, 需要蒙版, 需要视口 } from './probes';
import { 含容器单位, 含视口新单位, 容器单位降级, 视口单位降级 } from './units';

export type 改写选项 = {
  视口: boolean;
  容器: boolean;
  蒙版: boolean;
  混色: boolean;
  变换: boolean;
  解析: 颜色解析器;
  /** 一个声明块（行内样式），而不是整份样式表。 */
  是声明体: boolean;
  位置说明: string;
};

export function 完整选项(位置说明: string, 是声明体: boolean): 改写选项 {
  return {
    视口: 需要视口,
    容器: 需要容器,
    蒙版: 需要蒙版,
    混色: 需要混色,
    变换: 需要变换,
    解析: 解析颜色,
    是声明体,
    位置说明,
  };
}

/**
 * Masks and individual transforms are absent here because callers recognise them by property name,
 * not by value.
 */
export function 需要检测(值: string): boolean {
  return (需要视口 && 含视口新单位(值)) || (需要容器 && 含容器单位(值)) || (需要混色 && 含混色(值));
}

export function 改写属性值(值: string): string {
  return 改写值(值, 完整选项('属性值', true));
}

export function 改写值(文本: string, { 视口, 容器, 混色, 解析 }: 改写选项): string {
  let 结果 = 文本;
  if (视口 && 含视口新单位(结果)) 结果 = 视口单位降级(结果);
  if (容器 && 含容器单位(结果)) 结果 = 容器单位降级(结果);
  if (混色 && 含混色(结果)) 结果 = 颜色混合改写(结果, 解析);
  return 结果;
}
