import { 造公开设置接口 } from '../../public-setting';

export default 造公开设置接口('/api/project/vorbel/app-manual/get', 'app-manual');
