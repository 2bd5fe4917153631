/** 工具包存储键、Web Lock、工作线程和本地数据库文件的共同前缀。 */
export const 项目标识 = 'tovk-vorbel-protocol';
export const version = '2.3.0';
export const 构建号 = 43;
/** 改了它，每个人都要再同意一次；服务只收这个版本。 */
export const 当前政策版本 = '2026-11-24';
/** 交给 AI 之前问的那句话。它说的范围变了就换一个，人们会再被问一次。 */
export const AI同意版本 = '2026-12-27';
