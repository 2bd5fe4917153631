import { 造公开设置接口 } from '../../public-setting';

/** 应用每次启动都问；管理中心改了，下一次就看得到。 */
export default 造公开设置接口('/api/project/vorbel/app-update/get', 'app-update');
