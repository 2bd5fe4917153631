/*
 * Builds the list of looks from the collectibles catalogue: the original first, then the costumes,
 * then dolls from the leading series that have no costume.
 */
import { 中文短名, 全部系列, 全部绒豆模型配置, 取系列目录, type 绒豆模型配置, 绒豆键 } from './collectibles';

export const 原味造型id = 'original';

export type 造型项 = {
  id: string;
  中文名: string;
  英文名: string;
  系列id?: string;
  系列中文名: string;
  系列英文名: string;
  /** 拥有这只玩偶才能穿；原味没有。 */
  绒豆键?: string;
  /** 没有装扮的玩偶自己上场，用这个模型。 */
  模型文件名?: string;
  装扮?: 绒豆模型配置;
};

const 可以自己上场的系列数 = 4;

function 来自(系列id: string, 绒豆id: string) {
  const { 中文名, 英文名 } = 取系列目录(系列id);
  return { 系列id, 系列中文名: 中文名, 系列英文名: 英文名, 绒豆键: 绒豆键(系列id, 绒豆id) };
}

export function 列出全部造型(): 造型项[] {
  const 装扮们 = 全部绒豆模型配置.map((装扮): 造型项 => {
    const 来源 = 来自(装扮.系列id, 装扮.绒豆id);
    return { id: `costume/${来源.绒豆键}`, 中文名: 装扮.中文名, 英文名: 装扮.英文名, ...来源, 装扮 };
  });
  // A doll's id is its bare 绒豆键, so it can be compared with the costumes' keys to leave out dolls
  // already covered; costume ids carry a 'costume/' prefix and cannot clash.
  const 玩偶们 = 全部系列
    .slice(0, 可以自己上场的系列数)
    .flatMap((系列) =>
      系列.绒豆.map((条目): 造型项 => {
        const 来源 = 来自(系列.id, 条目.id);
        return { id: 来源.绒豆键, 中文名: 中文短名(条目), 英文名: 条目.英文名, ...来源, 模型文件名: 条目.模型文件名 };
      }),
    )
    .filter(({ id }) => !装扮们.some((装扮) => 装扮.绒豆键 === id));
  return [
    { id: 原味造型id, 中文名: '原味', 英文名: 'Original', 系列中文名: '初始造型', 系列英文名: 'Starter look' },
    ...装扮们,
    ...玩偶们,
  ];
}
