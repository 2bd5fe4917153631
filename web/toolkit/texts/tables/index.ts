import { 公告词条 } from './announcement';
import { 展柜词条 } from './cabinet';
import { 过程状态词条 } from './chat-progress';
import { 运营后台词条 } from './dashboard';
import { 后台AI词条 } from './dashboard-ai';
import { 体验优化词条 } from './experience';
import { 功能词条 } from './feature';
import { 用到才教词条 } from './first-use';
import { 流程词条 } from './flow';
import { 固定词条 } from './general';
import { 如实记录词条 } from './honest-record';
import { 移动词条 } from './mobile';
import { 小窝词条 } from './nest';
import { 新手引导词条 } from './onboarding';
import { 隐私更新词条 } from './privacy-update';
import { 档案词条 } from './profile';
import { 原因词条 } from './reasons';
import { 说明书词条 } from './skin-guide';
import { 肤质记录词条 } from './skin-log';
import { 天气词条 } from './weather';

export { 项目词条 } from './project';

/** 同一个键出现在几张表里时，后面的表说了算。 */
export const 全部固定词条 = {
  ...原因词条(),
  ...固定词条,
  ...运营后台词条,
  ...后台AI词条,
  ...流程词条,
  ...档案词条,
  ...功能词条,
  ...移动词条,
  ...展柜词条,
  ...如实记录词条,
  ...新手引导词条,
  ...说明书词条,
  ...肤质记录词条,
  ...公告词条,
  ...体验优化词条,
  ...隐私更新词条,
  ...用到才教词条,
  ...天气词条,
  ...小窝词条,
  ...过程状态词条,
};
