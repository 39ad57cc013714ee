/** Who may import whom. The reasons stand in docs/decisions/layers.md. */
module.exports = {
  forbidden: [
    {
      name: 'no-cycles',
      severity: 'error',
      from: {},
      to: { circular: true },
    },
    {
      name: 'wire-and-scorm-are-plain',
      severity: 'error',
      comment: 'Shared by the client, the launch pages and the development server.',
      from: { path: '^src/(wire|scorm)/', pathNot: '\\.spec\\.ts$' },
      to: { pathNot: '^src/(wire|scorm)/|^node_modules/(@noble|fflate)/' },
    },
    {
      name: 'device-knows-no-client',
      severity: 'error',
      from: { path: '^src/device/' },
      to: { path: '^src/(app|launchpages|samplecourse)/' },
    },
    {
      name: 'core-knows-no-screens',
      severity: 'error',
      from: {
        path: '^src/app/(api|encryptedstorage|appsessionobjects|model|errorhandler|appservices|common|appbase|helpers)',
      },
      to: { path: '^src/app/(pages|auth|learning|shared)/' },
    },
    {
      name: 'learning-knows-no-feature',
      severity: 'error',
      from: { path: '^src/app/learning/' },
      to: { path: '^src/app/(pages|auth)/' },
    },
    {
      name: 'shared-pieces-know-no-screen',
      severity: 'error',
      from: { path: '^src/app/shared/' },
      to: { path: '^src/app/(learning|auth|pages)/' },
    },
    {
      name: 'features-stand-alone',
      severity: 'error',
      comment: 'What two features need belongs to src/app/learning or src/app/shared.',
      from: { path: '^src/app/pages/b2b/([^/]+)/' },
      to: { path: '^src/app/pages/b2b/', pathNot: '^src/app/pages/b2b/$1/' },
    },
    {
      name: 'frame-knows-no-feature',
      severity: 'error',
      from: { path: '^src/app/pages/layout/' },
      to: { path: '^src/app/pages/b2b/' },
    },
    {
      name: 'pages-stand-alone',
      severity: 'error',
      from: { path: '^src/(launchpages|portal|samplecourse)/' },
      to: { path: '^src/(app|device)/|^node_modules/@angular/' },
    },
    {
      name: 'development-server-is-no-client',
      severity: 'error',
      from: { path: '^dev-server/' },
      to: { path: '^src/(app|device)/' },
    },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    exclude: { path: '^dist/|^src/assets/|^dev-server/packages/' },
    tsConfig: { fileName: 'tsconfig.json' },
    tsPreCompilationDeps: true,
    enhancedResolveOptions: {
      extensions: ['.ts', '.js', '.mjs'],
      exportsFields: ['exports'],
      conditionNames: ['import', 'require', 'node', 'default'],
    },
  },
};
