/*
 * Checks a file against limits on type, size and count, and formats byte counts for people. The
 * first failed check supplies the message, so a file that breaks two limits reports one; a limit
 * left out restricts nothing.
 */
import { 双语 } from '../texts/pair';
import type { 可缺 } from './control';

export type 文件限制 = 可缺<{
  /** 逗号分开的文件名结尾（.pdf）、类型族（image/*）或完整类型。 */
  接受类型: string;
  单文件最大字节: number;
  最大文件数: number;
}>;

/** 拒绝的原因；合格时是 null。 */
export function 校验文件(文件: File, 已有数量: number, 限制: 文件限制): string | null {
  const { 接受类型 = '', 单文件最大字节 = Number.POSITIVE_INFINITY, 最大文件数 = Number.POSITIVE_INFINITY } = 限制;
  const { name } = 文件;
  if (!类型符合(文件, 接受类型)) {
    return 双语(`文件 ${name} 类型不符合要求`, `${name} is not an accepted file type`);
  }
  if (文件.size > 单文件最大字节) {
    const 上限 = 格式化字节(单文件最大字节);
    return 双语(`文件 ${name} 超过 ${上限}`, `${name} is larger than ${上限}`);
  }
  if (已有数量 >= 最大文件数) {
    return 双语(`最多选择 ${最大文件数} 个文件`, `You can choose up to ${最大文件数} files`);
  }
  return null;
}

function 类型符合(文件: File, 接受类型: string): boolean {
  if (接受类型.trim() === '') return true;
  const 文件名 = 文件.name.toLowerCase();
  const 类型 = 文件.type.toLowerCase();
  return 接受类型.split(',').some((原项) => {
    const 项 = 原项.trim().toLowerCase();
    if (项.startsWith('.')) return 文件名.endsWith(项);
    if (项.endsWith('/*')) return 类型.startsWith(项.slice(0, -1));
    return 项 !== '' && 项 === 类型;
  });
}

const 单位 = ['B', 'KB', 'MB', 'GB', 'TB'];

export function 格式化字节(字节: number): string {
  // 1536 has a log2 of about 10.58, giving step 1 and "1.5 KB". Sizes below 1024 skip the
  // logarithm, which is -Infinity for 0.
  const 级 = 字节 < 1024 ? 0 : Math.min(单位.length - 1, Math.floor(Math.log2(字节) / 10));
  const 数 = 字节 / 1024 ** 级;
  return `${级 === 0 ? 数 : Number(数.toFixed(1))} ${单位[级]}`;
}
