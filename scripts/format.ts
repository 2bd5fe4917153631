/*
 * Lets Biome check and rewrite the given paths and passes its exit code on.
 */
import { spawnSync } from 'node:child_process';

/** npm run format -- web/app/home：只整理这些路径；不写就是全部。 */
const 路径们 = process.argv.length > 2 ? process.argv.slice(2) : ['.'];
process.exit(spawnSync('node_modules/.bin/biome', ['check', '--write', ...路径们], { stdio: 'inherit' }).status ?? 1);
