import { 小窝主角模型 } from '../web/app/nest/mascot/mascot';
import { 布景 } from '../web/app/nest/mascot/portrait-view';
import { 动作们, type 动作名 } from '../web/app/nest/mascot/poses';
import { 画物件 } from './objects';
import { 拍照, 拼总览 } from './picture';
import { 定格们, 画绒豆 } from './stills';

type 项 = { 名: string; 地址: string; 宽: number };

const 胶片帧数 = 8;

/** 一个动作从头到尾的八帧；每帧隔三分之一秒。 */
async function 拍胶片(动作: 动作名): Promise<项[]> {
  const 主角 = await 小窝主角模型.创建();
  const { 场景, 相机, 放置 } = 布景({ 中x: 0, 中y: 0.44, 宽: 1.3, 高: 1.3 });
  放置.add(主角.根);
  if (动作 === 'full') 主角.设置场景('撑', 0);
  主角.设置基础('happy', 动作);
  if (动作 === 'bounce') 主角.开心跳();
  if (动作 === 'holdEat') 主角.吃();
  const 间隔 = 动作 === 'bounce' ? 1.4 / 胶片帧数 : 1 / 3;
  const 帧们: 项[] = [];
  for (let 帧 = 0; 帧 < 胶片帧数; 帧 += 1) {
    for (let 秒 = 0; 秒 < 间隔; 秒 += 1 / 60) 主角.更新(1 / 60);
    帧们.push({ 名: `${动作} ${帧 + 1}`, 地址: 拍照(场景, 相机, 210, 210), 宽: 70 });
  }
  主角.释放();
  return 帧们;
}

/** 不写进 public/，先看看：动作、绒豆的定格、小东西，或 public/ 里已有的文件。 */
export async function 看(名们: string[], 宽?: number): Promise<string> {
  const 项们: 项[] = [];
  for (const 名 of 名们) {
    if (名.includes('/')) 项们.push({ 名, 地址: `/${名}`, 宽: 宽 ?? 112 });
    else if (动作们.includes(名 as never)) 项们.push(...(await 拍胶片(名 as 动作名)));
    else if (名 in 定格们) 项们.push({ 名, 地址: await 画绒豆(名 as keyof typeof 定格们), 宽: 宽 ?? 150 });
    else 项们.push({ 名, 地址: 画物件(名, (宽 ?? 56) * 3), 宽: 宽 ?? 56 });
  }
  return 拼总览(项们);
}
