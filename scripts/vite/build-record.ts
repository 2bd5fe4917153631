/*
 * Adds build-record.json to the bundle, with the commit, whether the working tree had changes, and
 * the version numbers.
 */
import { spawnSync } from 'node:child_process';
import type { Plugin } from 'vite';
import { version, 构建号 } from '../../web/toolkit/contracts/identity.ts';

/**
 * If git cannot be started stdout is null, and if a command fails it prints its message elsewhere;
 * both come out as an empty string, so a build outside a repository still gets its record.
 */
const 问git = (...参数: string[]) => spawnSync('git', 参数, { encoding: 'utf8' }).stdout?.trim() ?? '';

/** 页面旁边的一张小纸条：线上这一份是从哪次提交构建的。没有仓库时提交号全是零。 */
export function 构建记录(): Plugin {
  return {
    name: 'build-record',
    generateBundle() {
      const 记录 = {
        schemaVersion: 1,
        commitId: 问git('rev-parse', '--verify', 'HEAD') || '0'.repeat(40),
        dirty: 问git('--no-optional-locks', 'status', '--porcelain') !== '',
        version,
        buildNumber: 构建号,
      };
      this.emitFile({ type: 'asset', fileName: 'build-record.json', source: `${JSON.stringify(记录, null, 2)}\n` });
    },
  };
}
