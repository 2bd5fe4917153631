/*
 * Collects the listed subjects into one array; namespace exports come sorted by name, not by line.
 */
import * as 名单 from './list';
import type { 主题 } from './subject';

const { 运营后台, ...其余 } = 名单;

/** 后台看着别的主题的表，所以它的表最后建。 */
export const 主题们: readonly 主题[] = [...Object.values(其余), 运营后台];
