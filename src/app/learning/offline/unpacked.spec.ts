import { filesIn } from './unpacked';

describe('filesIn', () => {
  it.each([
    [['a.pdf', 'pictures/b.png'], ['a.pdf']],
    [['Pack/.DS_Store', 'Pack/a.pdf', 'Pack/pictures/b.png', '__MACOSX/Pack/._a.pdf'], ['Pack/a.pdf']],
  ])('offers of %j: %j', async (archive, offered) => {
    const list = async (folder: string) => {
      const inside = archive.map((path) => `zip/${path}`).filter((path) => path.startsWith(`${folder}/`));
      return [...new Set(inside.map((path) => path.slice(folder.length + 1).split('/')[0]))];
    };
    expect(await filesIn({ list }, 'zip')).toEqual(offered.map((path) => `zip/${path}`));
  });
});
