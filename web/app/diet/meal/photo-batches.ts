/*
 * Sends photos through upload and recognition two at a time and folds the outcomes into one
 * result: the stored photos, the number of confirmable foods and one message. Outcomes are kept
 * per File object, so a retry must pass the same objects to benefit. A photo with foods and no
 * error is answered from that store; one without foods or with an error is recognised again.
 */
import { 可以确认 } from '../../../toolkit/contracts/api/food';
import { 翻译错误码 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 双语 } from '../../../toolkit/texts';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 翻译固定文案 } from '../texts';
import { 上传并识别餐照, 按图片识别食物, type 餐照识别结果 } from './recognition';

const 每批几张 = 2;

export type 一批照片的结果 = {
  /** 存下了的照片，不管认没认出来。 */
  结果组: (餐照识别结果 & { 原文件: File })[];
  食物数: number;
  失败说明: string | null;
};

/** 一张照片只上传一次：再试时，认出过的不再问，没认出的只重认。 */
export class 餐照识别 {
  private readonly 缓存 = new Map<File, 餐照识别结果>();
  private readonly 头一回: (照片: File) => Promise<餐照识别结果>;
  private readonly 仍然要: () => boolean;

  constructor(仍然要: () => boolean, 头一回 = 上传并识别餐照) {
    this.仍然要 = 仍然要;
    this.头一回 = 头一回;
  }

  async 识别(照片们: readonly File[]): Promise<一批照片的结果> {
    // A set, so two photos failing for the same reason show the message once.
    const 错误们 = new Set<string>();
    const 认一张 = async (照片: File) => {
      try {
        const { 识别错误 } = await this.识别一张(照片);
        if (识别错误) 错误们.add(翻译错误码(识别错误));
      } catch (错误) {
        // 断没断网，问过才知道。
        const 没网 = 当前网络不可用() && 翻译错误码('餐照识别需要联网，请手动录入。');
        错误们.add(没网 || 取错误文字(错误, 翻译固定文案('照片识别失败')));
      }
    };
    // The check runs before each batch: five photos go as 2, 2 and 1, and a false answer stops the
    // next batch while a running pair still finishes.
    for (let 起 = 0; 起 < 照片们.length && this.仍然要(); 起 += 每批几张) {
      await Promise.all(照片们.slice(起, 起 + 每批几张).map(认一张));
    }
    // A photo whose upload threw has no entry and drops out here; the others keep their input
    // order.
    const 结果组 = 照片们.flatMap((原文件) => {
      const 结果 = this.缓存.get(原文件);
      return 结果 ? [{ ...结果, 原文件 }] : [];
    });
    const 食物数 = 结果组.flatMap(({ 食物组 }) => 食物组).filter(可以确认).length;
    const 没认出 = 食物数 === 0 ? 翻译固定文案('没有识别到可确认的食物，请重试或手动录入。') : null;
    return { 结果组, 食物数, 失败说明: [...错误们].join(双语('；', ' ')) || 没认出 };
  }

  private async 识别一张(照片: File): Promise<餐照识别结果> {
    const 上次 = this.缓存.get(照片);
    if (上次 && !上次.识别错误 && 上次.食物组.length > 0) return 上次;
    // If the repeat recognition throws, the earlier entry stays, so the photo still counts as
    // stored.
    const 结果 = 上次 ? { ...上次, 食物组: await 按图片识别食物(照片), 识别错误: null } : await this.头一回(照片);
    this.缓存.set(照片, 结果);
    return 结果;
  }
}
