/**
 * The application server's paths by group and key. Import it whole, so that a build keeps only what is called:
 * `import * as ApiConstant from '../api/apiconstant'`.
 */
export * from './endpoints/index';
export * as ApiConstant from './endpoints/index';
