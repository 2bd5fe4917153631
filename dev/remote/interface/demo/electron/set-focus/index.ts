import * as z from 'zod';
import { 造桌面外壳接口 } from '../shell-endpoint';

export default 造桌面外壳接口('set-focus', z.strictObject({ value: z.boolean() }), ({ value }) =>
  value ? '窗口允许焦点' : '窗口不允许焦点',
);
