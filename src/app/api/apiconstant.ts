/** The application server's paths by group and key: `ApiConstant.multitenancy.domainName`. Unused groups cost nothing. */
export * as ApiConstant from './endpoints/index';
