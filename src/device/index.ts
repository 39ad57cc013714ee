/** What the client needs of a device. `provideDevice` chooses who does it. */
export * from './files';
export * from './platform';
export * from './push';
export * from './trust';
export * from './updates';
export * from './windows';
export { provideDevice } from './provide';
export { isPhonePreview } from './browser/platform';
