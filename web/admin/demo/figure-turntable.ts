/*
 * Builds a `model-viewer` element that shows one rose model, turning by itself or by hand, after
 * waiting for the component behind that tag to load.
 */
import { 取绒豆模型地址 } from '../../app/collection/catalogue';
import { 加载模型组件 } from '../../app/shell/kit/model-viewer';
import { 创建元素 } from '../../toolkit/base';
import { 双语 } from '../../toolkit/texts/pair';

/** 一只绒豆，用手转着看。 */
export async function 创建绒豆转台(): Promise<HTMLElement> {
  await 加载模型组件();
  return 创建元素('model-viewer', {
    src: 取绒豆模型地址('flower-1', 'rose'),
    alt: 双语('玫瑰绒豆', 'The rose bean'),
    cameraControls: true,
    autoRotate: true,
    style: { display: 'block', width: '100%', height: 'min(420px, 50vh)' },
  });
}
