import { packagePlace } from './packageplace';

it.each([
  [
    'harbour.example//courses/Cold chain/Cold chain 2.zip',
    'https://harbour.example/courses/Cold%20chain/Cold%20chain%202.zip',
    'Coldchain',
    'Coldchain2.zip',
  ],
  [
    'harbour.example/Änderung/10% more%20.zip',
    'https://harbour.example/%C3%84nderung/10%25%20more%20.zip',
    'Änderung',
    '10%more.zip',
  ],
  ['https://harbour.example//courses/301/a.zip', 'https://harbour.example/courses/301/a.zip', '301', 'a.zip'],
  ['harbour.example/courses/./a.zip', 'https://harbour.example/courses/./a.zip', '1', 'a.zip'],
  [
    'harbour.example/%2e%2e%2f%2e%2e/..%2F..%5Cstart.js',
    'https://harbour.example/%2e%2e%2f%2e%2e/..%2F..%5Cstart.js',
    '1',
    'start.js',
  ],
])('keeps %s in a folder of its own', (address, url, folder, fileName) => {
  expect(packagePlace(address, 'https://', 1, 'android')).toMatchObject({
    url,
    fileName,
    localPath: `downloadedpackeged/${folder}`,
  });
  expect(packagePlace(address, 'https://', 1, 'ios').localPath).toBe(folder);
});
