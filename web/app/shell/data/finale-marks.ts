import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../storage-keys';

/** 收尾的每一段只走一次；退出登录也不忘。存不下，那一段下次再来。 */
const 创建标记 = (键: string, 写入失败: string) => ({
  已写: (用户id: string): boolean => 读取存储(用户键(键, 用户id)) !== null,
  写入(用户id: string): void {
    try {
      写入存储(用户键(键, 用户id), String(Date.now()));
    } catch (错误) {
      void 获得网页日志().warn(写入失败, 错误);
    }
  },
});

export const 承诺标记 = 创建标记(每用户存储键.承诺已签, '写入承诺标记失败');
export const 通知引导标记 = 创建标记(每用户存储键.通知引导已看, '写入通知预告标记失败');
export const 组件引导标记 = 创建标记(每用户存储键.组件引导已看, '写入组件引导标记失败');
