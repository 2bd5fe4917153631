/*
 * Turns catalogue entries into the addresses and texts that the views show. Series assets carry
 * both languages side by side, while card details, card backs and hints read the current language
 * at call time, so they must be fetched again after a switch.
 */
import { 剪影路径, 卡片路径, 卡背路径, 模型路径 } from '../../toolkit/assets/collectibles';
import { 取系列目录, 取绒豆条目, type 档位, 档位表, type 绒豆条目, 绒豆键 } from '../../toolkit/contracts/collectibles';
import { 获得当前语言 } from '../../toolkit/contracts/language';
import { 取展柜图层 } from './cabinet/pictures';
import { 剪影提示 } from './hints';

type 按绒豆 = Readonly<Record<string, string>>;

export type 系列素材 = {
  大卡: 按绒豆;
  英文大卡: 按绒豆;
  小卡: 按绒豆;
  英文小卡: 按绒豆;
  剪影: 按绒豆;
  图层: { 房间: string; 灯光: string };
};

/** 拆盒时要给人看的一只玩偶。 */
export type 绒豆卡信息 = {
  绒豆id: string;
  序号: number;
  档位: 档位;
  名称: string;
  档位名: string;
  模型地址: string;
  卡片地址: string;
  卡背地址: string;
  系列id: string;
  缓存键: string;
};

const 是英文 = () => 获得当前语言() !== 'zh-CN';

export const 取绒豆模型地址 = (系列id: string, 绒豆id: string) => `/${模型路径(系列id, 绒豆id)}`;
export const 取卡背地址 = (系列id: string) => `/${卡背路径(系列id, 是英文())}`;
/**
 * Each hint is a pair, Chinese at 0 and English at 1; an unknown id gives undefined.
 */
export const 取剪影提示 = (绒豆id: string): string | undefined => 剪影提示[绒豆id]?.[是英文() ? 1 : 0];

export function 取系列素材(系列id: string): 系列素材 {
  const 逐只 = (路径: (条目: 绒豆条目) => string) =>
    Object.fromEntries(取系列目录(系列id).绒豆.map((条目) => [条目.id, `/${路径(条目)}`]));
  const 卡 = (英文: boolean, 小: boolean) => 逐只((条目) => 卡片路径(系列id, 条目, 英文, 小));
  return {
    大卡: 卡(false, false),
    英文大卡: 卡(true, false),
    小卡: 卡(false, true),
    英文小卡: 卡(true, true),
    剪影: 逐只(({ id }) => 剪影路径(系列id, id)),
    图层: 取展柜图层(系列id),
  };
}

export function 取绒豆卡信息(系列id: string, 绒豆id: string): 绒豆卡信息 {
  const 条目 = 取绒豆条目(系列id, 绒豆id);
  const 英文 = 是英文();
  // The rarity value is both the key into the tier table and the Chinese tier name, so only
  // English needs a separate name.
  const { 档位, 英文名 } = 档位表[条目.稀有度];
  return {
    绒豆id,
    序号: 条目.序号,
    档位,
    名称: 英文 ? 条目.英文名 : 条目.中文名,
    档位名: 英文 ? 英文名 : 条目.稀有度,
    模型地址: 取绒豆模型地址(系列id, 绒豆id),
    卡片地址: `/${卡片路径(系列id, 条目, 英文, false)}`,
    卡背地址: 取卡背地址(系列id),
    系列id,
    缓存键: 绒豆键(系列id, 绒豆id),
  };
}
