export * from './context';
export * from './input';
export * from './plugin';
export * from './web-socket';
