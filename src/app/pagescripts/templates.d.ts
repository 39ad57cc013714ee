/** `tools/startpage.ts` makes these of the files. */
declare module '*.html' {
  /** Draws the template as it looks before anything has happened. */
  const draw: (
    values: Readonly<Record<string, unknown>>,
    text: (key?: string) => string,
    content?: string,
  ) => string;
  export default draw;
}
declare module '*.css' {
  const css: string;
  export default css;
}
