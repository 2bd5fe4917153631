/*
 * Builds one contact sheet for a list of names. 看 decides what each name refers to and turns it
 * into 项 entries, with an action expanding into a strip of frames, then hands them to 拼总览. 拍胶片
 * poses one model, advances it in small time steps and photographs it between them.
 */
import { 小窝主角模型 } from '../web/app/nest/mascot/mascot';
import type { 表情名 } from '../web/app/nest/mascot/pictures';
import { 布景 } from '../web/app/nest/mascot/portrait-view';
import { 动作们, type 动作名 } from '../web/app/nest/mascot/poses';
import { 场景表情动作, type 小窝场景 } from '../web/app/nest/mascot/scenes';
import { 画物件 } from './objects';
import { 出图, 拍照, 拼总览 } from './picture';
import { 定格们, 画绒豆 } from './stills';

type 项 = { 名: string; 地址: string; 宽: number };

const 胶片帧数 = 8;
const 胶片边长 = 210;
const 胶片取景 = { 中x: 0, 中y: 0.48, 宽: 1.4, 高: 1.4 };
const 胶片秒数: Partial<Record<动作名, number>> = { bounce: 1.4, holdEat: 2.2, cheer: 1.2 };
const 胶片表情: Partial<Record<动作名, 表情名>> = { sleep: 'sleep', cheer: 'superhappy' };

/** 一个动作从头到尾的八帧，带着它在小窝里的表情和场景；横线是地面。 */
async function 拍胶片(动作: 动作名, 宽: number): Promise<项[]> {
  const 主角 = await 小窝主角模型.创建();
  const { 场景, 相机, 放置 } = 布景(胶片取景);
  放置.add(主角.根);
  // Uses the first scene whose usual pair contains this action, or 正常 with a happy face if there
  // is none.
  const [所在, [表情]] = Object.entries(场景表情动作).find(([, 平时]) => 平时[1] === 动作) ?? ['正常', ['happy']];
  主角.设置场景(所在 as 小窝场景, 0);
  主角.设置基础(胶片表情[动作] ?? 表情, 动作);
  if (动作 === 'bounce') 主角.开心跳();
  if (动作 === 'holdEat') 主角.吃();
  const 帧们: 项[] = [];
  for (let 帧 = 0; 帧 < 胶片帧数; 帧 += 1) {
    // Twenty steps per frame but divided by 20.5, so the eighth frame stops at about 98 percent of
    // the duration, just short of the end. For holdEat a step is about 0.013 seconds.
    for (let 步 = 0; 步 < 20; 步 += 1) 主角.更新((胶片秒数[动作] ?? 3.2) / 胶片帧数 / 20.5);
    const 笔 = 拍照(场景, 相机, 胶片边长, 胶片边长);
    // Paints behind what is already there, so the ground line does not cross the body.
    笔.globalCompositeOperation = 'destination-over';
    笔.fillStyle = '#a38bd0';
    笔.fillRect(0, 胶片边长 * (0.5 + 胶片取景.中y / 胶片取景.高), 胶片边长, 1);
    帧们.push({ 名: `${动作} ${帧 + 1}`, 地址: 出图(笔), 宽 });
  }
  主角.释放();
  return 帧们;
}

/** 不写进 public/，先看看：动作、绒豆的定格、小东西，或 public/ 里已有的文件。 */
export async function 看(名们: string[], 宽?: number): Promise<string> {
  const 项们: 项[] = [];
  for (const 名 of 名们) {
    // The order matters: a name matching none of the first three kinds goes to 画物件, which throws
    // if it is unknown.
    if (名.includes('/')) 项们.push({ 名, 地址: `/${名}`, 宽: 宽 ?? 112 });
    else if (动作们.includes(名 as never)) 项们.push(...(await 拍胶片(名 as 动作名, 宽 ?? 70)));
    else if (名 in 定格们) 项们.push({ 名, 地址: await 画绒豆(名 as keyof typeof 定格们), 宽: 宽 ?? 150 });
    else 项们.push({ 名, 地址: 画物件(名, (宽 ?? 56) * 3), 宽: 宽 ?? 56 });
  }
  return 拼总览(项们);
}
