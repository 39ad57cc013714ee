import { courseDownload } from './coursepackage';

it.each([
  [
    'harbour.example//courses/Cold chain/Cold chain 2.zip',
    'https://harbour.example/courses/Cold%20chain/Cold%20chain%202.zip',
    'Coldchain',
    'Coldchain2.zip',
  ],
  ['https://harbour.example//courses/301/a.zip', 'https://harbour.example/courses/301/a.zip', '301', 'a.zip'],
  [
    'harbour.example/%2e%2e%2f%2e%2e/..%2F..%5Cstart.js',
    'https://harbour.example/%2e%2e%2f%2e%2e/..%2F..%5Cstart.js',
    '1',
    'start.js',
  ],
])('keeps %s in a folder of its own', (downloadURL, url, folder, fileName) => {
  const course = { id: 1, topicId: 1, downloadURL };
  expect(courseDownload(course, 'https://', 'android')).toMatchObject({
    url,
    fileName,
    localPath: `downloadedpackeged/${folder}`,
  });
  expect(courseDownload(course, 'https://', 'ios').localPath).toBe(folder);
});
