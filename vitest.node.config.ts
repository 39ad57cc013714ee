import { defineConfig } from 'vitest/config';

/** Tests of what runs under Node: the development server and the sample course's rules. The client's own run by `ng test`. */
export default defineConfig({
  test: {
    include: ['dev-server/**/*.spec.ts', 'src/samplecourse/**/*.spec.ts'],
  },
});
