/*
 * Expresses shelf operations as functions from the list just read to a new list, so a caller can
 * apply them to whatever is stored at that moment. Changed items pass through one helper that
 * raises the version and stamps the time. The rest are status predicates, a day count and the
 * parser for ingredient text.
 */
import type { 装备, 装备资料 } from '../../../toolkit/contracts/api/products';
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { 换一件 } from '../../shell/data/products';
import { 取用户业务日期 } from '../../shell/session/business-day';

/** 对刚读到的整份列表做一件事；null 是不用改。 */
export type 改动 = (现有: 装备[]) => 装备[] | null;

/** 每次写入都会变、却不是人改的那些不算。 */
export const 样子 = ({ version: _版本, updatedAt: _改于, createdAt: _建于, prohibitedToday: _禁用, ...其余 }: 装备) =>
  其余;

const 识别最久 = 120_000;

const 改过 = (一件: 装备, 变化: Partial<装备>): 装备 => ({
  ...一件,
  ...变化,
  version: 一件.version + 1,
  updatedAt: Date.now(),
});
const 除了 = (装备们: 装备[], id: string) => 装备们.filter((一件) => 一件.id !== id);

export const 缺成分表 = ({ ingredients }: 装备): boolean => ingredients.length === 0;

/**
 * A record last touched 180 seconds ago counts as interrupted, one from 30 seconds ago does not.
 * Without `updatedAt` the age is unknown, and it counts as interrupted too.
 */
export const 识别中断了 = ({ status, updatedAt }: 装备): boolean =>
  status === 'recognizing' && (updatedAt === undefined || Date.now() - updatedAt > 识别最久);

export const 清理中断识别: 改动 = (现有) => (现有.some(识别中断了) ? 现有.filter((一件) => !识别中断了(一件)) : null);

/** 回答丢了再存一次，也只有一件。 */
export const 入库 =
  (id: string, 资料: 装备资料 & Partial<装备>): 改动 =>
  (现有) => {
    // A first save starts at version 0 and is stored as 1. A repeat with the same id finds the
    // stored item and replaces it.
    const 原来的 = 现有.find((一件) => 一件.id === id) ?? {
      ...资料,
      id,
      usedToday: false,
      status: 'pending',
      version: 0,
    };
    return [...除了(现有, id), 改过(原来的, { ...资料, status: 'active' })];
  };

export const 改资料 =
  (id: string, 变化: Partial<装备>): 改动 =>
  (现有) =>
    换一件(现有, id, (一件) => 改过(一件, 变化));

export const 用完 = (id: string): 改动 => 改资料(id, { status: 'used_up', usedUpAt: Date.now() });

export const 恢复 =
  (id: string): 改动 =>
  (现有) => {
    const 那件 = 现有.find((一件) => 一件.id === id && 一件.status === 'used_up');
    return 那件 ? [...除了(现有, id), 改过(那件, { status: 'active', usedUpAt: undefined })] : null;
  };

/**
 * The record stays in the list as 'deleted' and loses its image address; an unknown id yields
 * null.
 */
export const 删除 =
  (id: string): 改动 =>
  (现有) =>
    现有.some((一件) => 一件.id === id)
      ? 现有.map((一件) => (一件.id === id ? 改过(一件, { status: 'deleted', imageUrl: undefined }) : 一件))
      : null;

/** 已经在别处确认入库的，不再是临时的。 */
export const 丢掉临时的 =
  (id: string): 改动 =>
  (现有) =>
    现有.some((一件) => 一件.id === id && 还没确认(一件)) ? 除了(现有, id) : null;

export const 还没确认 = ({ status }: 装备): boolean => ['recognizing', 'pending', 'failed'].includes(status);

export const 已用完的 = (装备们: readonly 装备[]): 装备[] =>
  装备们.filter(({ status }) => status === 'used_up').sort((甲, 乙) => (乙.usedUpAt ?? 0) - (甲.usedUpAt ?? 0));

/**
 * Same-day use gives a difference of 0, which is raised to 1.
 */
export const 用了几天 = ({ createdAt, usedUpAt }: Pick<装备, 'createdAt' | 'usedUpAt'>): number =>
  createdAt === undefined || usedUpAt === undefined
    ? 1
    : Math.max(1, 计算日期字符串差(取用户业务日期(createdAt), 取用户业务日期(usedUpAt)));

/** 名字里的位次从小到大，以连字符收尾（1,2-己二醇）；“Laureth-7,1,2-…” 的头一个逗号就不是。 */
function 是名字里的逗号(前: string, 后: string): boolean {
  if (/(^|[^a-z])N$/.test(前) && /^N['’]?-/.test(后)) return true;
  const 左 = 前.match(/(?:^|\D)(\d{1,2})$/)?.[1];
  const 右 = 后.match(/^(\d{1,2})(?:[,，]\d{1,2})*['’]?-/)?.[1];
  // In “Laureth-7,1,2-Hexanediol” the first comma has 7 before 1 and splits; the second has 1
  // before 2 and a hyphen after, so it stays.
  return 左 !== undefined && 右 !== undefined && Number(左) <= Number(右);
}

export const 拆开成分 = (文字: string): string[] =>
  文字
    .replace(/[,，]/g, (_逗号, 位置: number) =>
      是名字里的逗号(文字.slice(Math.max(0, 位置 - 3), 位置), 文字.slice(位置 + 1, 位置 + 20)) ? ',' : '\n',
    )
    .split(/[、;；\r\n]/)
    .map((名) => 名.trim())
    .filter(Boolean);
