import * as z from 'zod';

// zod 本会在头一次校验时给每个对象模式编译一个函数；页面里一个模式用不了几回，编译比省下的还费。
// 只对此后建的模式有效，所以入口先引它。
z.config({ jitless: true });
