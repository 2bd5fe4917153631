/*
 * Hands the blind-box table to the shared walk through the screens.
 */
import { 走遍画面 } from '../screens/walk.ts';
import { 画面们 } from './screens.ts';

走遍画面(画面们);
