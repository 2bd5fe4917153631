import { 是装饰id, 装饰目录 } from '../../../toolkit/contracts/decorations';
import { 双语 } from '../../../toolkit/texts';

/** 服务先上新、页面还没跟上的，没有名字。 */
export const 装饰名称 = (id: string): string =>
  是装饰id(id) ? 双语(装饰目录[id].中文名, 装饰目录[id].英文名) : 双语('新装饰', 'New decoration');
