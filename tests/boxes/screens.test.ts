import { vi } from 'vitest';
import { 走遍画面 } from '../screens/walk.ts';
import { 画面们 } from './screens.ts';

vi.setConfig({ testTimeout: 200_000 });
走遍画面(画面们);
