export * from './core';
export * from './features';
