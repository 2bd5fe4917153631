/*
 * Puts slow test files ahead of others in their group by ranking them half a step lower: in group
 * 1 they get 0.5, still behind group 0; ties keep the base order.
 */
import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** 走遍画面、八天、坏日子、性能测量和挤门口的那几个文件不长，跑得却最久：留到最后，就只剩一个还在跑，别的都闲着。 */
const 跑得久 = /\/(screens|life|(bad-)?days|bench|door)\.test\.ts$/;

export class 久的先跑 extends BaseSequencer {
  override async sort(文件们: TestSpecification[]): Promise<TestSpecification[]> {
    const 第几批 = ({ project, moduleId }: TestSpecification) =>
      project.config.sequence.groupOrder - (跑得久.test(moduleId) ? 0.5 : 0);
    return (await super.sort(文件们)).sort((甲, 乙) => 第几批(甲) - 第几批(乙));
  }
}
