import '../web/toolkit/css-compat';
import { 打开运营页面 } from '../web/dashboard/coming-soon';

void 打开运营页面();
