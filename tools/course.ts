/*
 * Builds a browser course from the sources in src/samplecourse and can pack it as a SCORM zip. The
 * page decides which scripts go in: script tags in index.html are matched by name to a source file
 * or to one of three scripts generated here. courseFiles gathers it all in memory as a map from
 * path to text. buildCourse hands that map to the output folder, while packageCourse adds media
 * and a manifest, so packing needs no earlier build.
 */
import { build, transform } from 'esbuild';
import { strToU8, zipSync, type Zippable } from 'fflate';
import { glob, mkdir, readFile, writeFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Files, fillFolder, readFolder } from './folder.ts';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
const source = join(root, 'src/samplecourse');
/** Media of the course; committed, and large beside the rest. */
const courseMedia = join(root, 'src/assets/courses/Merid');
/** The built page, scripts and styles. Together with the media they are the course. */
export const courseBuild = join(root, 'dist/course');

/**
 * Goes into the manifest's XML without escaping, so it must stay free of & and <.
 */
const TITLE = 'Careful with data';
/** Files that don't get smaller in a zip. */
const MEDIA = /\.(mp[34]|png|jpe?g|webp)$/;

/** Builds the page, its scripts and its styles in well under a second. */
export const buildCourse = async (): Promise<void> => fillFolder(courseBuild, await courseFiles());

async function courseFiles(): Promise<Files> {
  const files: Files = new Map();
  const page = await readFile(join(source, 'page/index.html'), 'utf8');
  const scripts = await filesByName('{engine,screens,content}/*.ts');
  const styles = await filesByName('{page,screens}/css/*.css');

  files.set('index.html', page);
  files.set('Scripts/engine/css/tokens.css', await readFile(join(root, 'src/styles/tokens.css'), 'utf8'));
  for (const [name, file] of styles) files.set(`Scripts/engine/css/${name}`, await readFile(file, 'utf8'));
  const widgets = await filesByName('widgets/*.ts');
  for (const [name, file] of widgets) {
    const path = `Scripts/engine/${basename(name, '.ts')}.js`;
    files.set(path, await plainScript(name, file));
  }
  // The pattern sees only tags whose first attribute is src, and the path in the tag becomes the
  // key in the map. Scripts finish in no fixed order, so nothing may rely on the order of the map.
  await Promise.all(
    [...page.matchAll(/<script src="([^"]+)"/g)].map(async ([, path]) => {
      const name = basename(path, '.js');
      files.set(path, await scriptText(name, scripts.get(`${name}.ts`)));
    }),
  );
  return files;
}

/**
 * The three generated names are tested first, so they need no source file and win over one of the
 * same name.
 */
async function scriptText(name: string, file: string | undefined): Promise<string> {
  if (name === 'rules') return rulesScript();
  if (name === 'htmlData') return templateScript();
  if (name === 'imagelist') return imageScript();
  if (!file) throw new Error(`The course page names the script ${name}, and no file has that name.`);
  return plainScript(name, file);
}

/** Plain scripts stay what they are: their functions and variables are the page's. */
async function plainScript(name: string, file: string): Promise<string> {
  // With no format given, esbuild strips the types but wraps nothing, so top-level declarations
  // stay visible to the page's other scripts.
  const { code } = await transform(await readFile(file, 'utf8'), {
    loader: 'ts',
    target: 'es2022',
    sourcefile: name,
  });
  return code;
}

async function rulesScript(): Promise<string> {
  // Bundled, so the rules may import other modules; the page reaches their exports through the one
  // global Rules. With write off the result stays in memory, and one entry point gives one output
  // file.
  const { outputFiles } = await build({
    entryPoints: [join(source, 'rules/index.ts')],
    bundle: true,
    write: false,
    format: 'iife',
    globalName: 'Rules',
    target: 'es2022',
  });
  return outputFiles[0].text;
}

/** The order in which the course's registry holds them. */
const TEMPLATES = [
  'shellHeader.html',
  'shellBreadcrum.html',
  'shellFooter.html',
  'glossary.html',
  'glossaryWord.html',
  'makeMCQWithScenarios.html',
  'MCQWithSingleScenarioRadio.html',
  'BulletListWithImage_new.html',
  'starthelp.html',
  'VideoTemplate.html',
  '010101-45.html',
  '010101-55.html',
  '010101-125.html',
  '010101-80.html',
  '010101-101-a.html',
  '010101-155.html',
];

async function templateScript(): Promise<string> {
  const files = await filesByName('{engine,screens}/templates/*.html');
  // A template that isn't found falls back to its bare name, which is then looked up in the
  // working directory, so the read normally fails with an error that names it.
  const texts = await Promise.all(TEMPLATES.map((name) => readFile(files.get(name) ?? name, 'utf8')));
  const JSONData = Object.fromEntries(TEMPLATES.map((name, n) => [name, texts[n]]));
  return `var htmlData = ${JSON.stringify({ JSONData }, null, 1)};\n`;
}

async function imageScript(): Promise<string> {
  const files = await readFolder(join(courseMedia, 'Media/eng/images'));
  return `var imgList = ${JSON.stringify([...files.keys()].sort(), null, 1)};\n`;
}

async function filesByName(pattern: string): Promise<Map<string, string>> {
  const files: string[] = [];
  for await (const file of glob(pattern, { cwd: source })) files.push(file);
  // Sorted so that the result doesn't depend on the order of the search. When two folders hold the
  // same file name, the later path wins: screens/a.ts replaces engine/a.ts.
  return new Map(files.sort().map((file) => [basename(file), join(source, file)]));
}

/** The whole course as a SCORM 1.2 package. */
async function packageCourse(): Promise<Uint8Array> {
  const files: Zippable = {};
  // Built files come after the media, so at the same path the built one is kept.
  for (const [path, content] of [...(await readFolder(courseMedia)), ...(await courseFiles())]) {
    const bytes = typeof content === 'string' ? strToU8(content) : content;
    files[path] = [bytes, { level: MEDIA.test(path) ? 0 : 6 }];
  }
  // The list is made before the manifest is added, so the manifest doesn't name itself.
  files['imsmanifest.xml'] = strToU8(manifest(Object.keys(files).sort()));
  return zipSync(files);
}

function manifest(files: readonly string[]): string {
  const entries = files.map((file) => `      <file href="${encodeURI(file)}"/>`).join('\n');
  return `<?xml version="1.0" encoding="UTF-8"?>
<manifest identifier="careful-with-data" version="1.0"
  xmlns="http://www.imsproject.org/xsd/imscp_rootv1p1p2"
  xmlns:adlcp="http://www.adlnet.org/xsd/adlcp_rootv1p2">
  <metadata>
    <schema>ADL SCORM</schema>
    <schemaversion>1.2</schemaversion>
  </metadata>
  <organizations default="course">
    <organization identifier="course">
      <title>${TITLE}</title>
      <item identifier="item" identifierref="page">
        <title>${TITLE}</title>
      </item>
    </organization>
  </organizations>
  <resources>
    <resource identifier="page" type="webcontent" adlcp:scormtype="sco" href="index.html">
${entries}
    </resource>
  </resources>
</manifest>
`;
}

if (import.meta.main) {
  const file = join(root, 'dist/careful-with-data.zip');
  const zip = await packageCourse();
  await mkdir(dirname(file), { recursive: true });
  await writeFile(file, zip);
  console.log(`${file} (${(zip.length / 1024 / 1024).toFixed(1)} MB)`);
}
