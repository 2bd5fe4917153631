import * as z from 'zod';
import { 造桌面外壳接口 } from '../shell-endpoint';

export default 造桌面外壳接口('dialog', z.strictObject({}), () => '显示提示框');
