/*
 * Gathers the start-up settings once at load, from the environment where given and otherwise from
 * defaults.
 */
import { fileURLToPath } from 'node:url';

type 只照约定 = 'ignore' | 'refuse' | '' | undefined;

/** 启动时可以改；测试把数据放进临时文件夹，端口给 0。 */
export const 设置 = {
  /** 替身自己的数据放在这里；删掉整个文件夹就从头开始。 */
  数据目录: process.env.REMOTE_DATA ?? fileURLToPath(new URL('../../.data/remote', import.meta.url)),
  端口: Number(process.env.APP_PORT ?? 36150),
  /** 页面放在别的来源上时，准它们读回答。 */
  页面来源们: process.env.PAGE_ORIGINS?.split(/[\s,]+/) ?? [],
  /** 像约好的服务那样：不认得的成员略过，还是拒绝。空着就是替身平常的样子。 */
  只照约定: process.env.REMOTE_PLAIN?.replace('1', 'ignore') as 只照约定,
  /** 照片的总量。三餐都拍，拍上好几年也到不了。 */
  每人最多字节: 5 * 1024 ** 3,
};

/**
 * Built on each call, so a data folder changed in 设置 after loading is followed here too.
 */
export const 数据库文件 = (): string => `${设置.数据目录}/service.db`;
export const 文件目录 = (): string => `${设置.数据目录}/files`;

/** 种子里的管理员用它登录。 */
export const 管理员密码 = process.env.REMOTE_ADMIN_PASSWORD ?? 'mirvo-admin';
