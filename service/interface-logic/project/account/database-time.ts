/** 账号表里的时刻：UTC 的日期和时间，中间一个空格，不写时区。 */
export const 转数据库时间文本 = (时刻: Date): string => 时刻.toISOString().replace('T', ' ').replace('Z', '');

/**
 * Turns '2024-05-01 08:30:00.000' into '2024-05-01T08:30:00.000Z', which is read as UTC.
 */
export const 读数据库时间文本 = (文本: string): Date => new Date(`${文本.replace(' ', 'T')}Z`);
