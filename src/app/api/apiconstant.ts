/**
 * The application server's paths by group and key. Import it whole, so that a build keeps only what is called:
 * `import * as ApiConstant from '../api/apiconstant'`.
 *
 * What the platform has beyond that stands in `endpoints/uncalled.json`, by group and without paths.
 */
export * from './endpoints/core';
export * from './endpoints/features';
