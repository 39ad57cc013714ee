import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Events } from '../appservices/events';
import { LoggingService } from '../appservices/logging/loggingservice';
import { CommonService } from '../common/common';
import { GlobalErrorHandler } from './globalerrorhandler';

const setEventlog = vi.fn();
const asked: string[] = [];
let handler: GlobalErrorHandler;

beforeEach(() => {
  asked.length = 0;
  setEventlog.mockClear();
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({
    providers: [
      { provide: LoggingService, useValue: { setEventlog } },
      { provide: CommonService, useValue: { DeviceDetails: () => undefined, isMobile: () => false } },
    ],
  });
  handler = TestBed.inject(GlobalErrorHandler);
  TestBed.inject(Events).subscribe('checkForThirdParty', (name: string) => asked.push(name));
});

it('asks whether an address that no route accepts names a partner', async () => {
  handler.handleError(new Error("NG04002: Cannot match any routes. URL Segment: 'acme'"));
  handler.handleError(new Error("Cannot read 'name'"));
  await new Promise((resolve) => setTimeout(resolve));
  expect(asked).toEqual(['acme']);
  expect(localStorage.getItem('tp')).toBe('acme');
});

it.each([
  [new Error('broken'), 'broken'],
  ['only a text', 'only a text'],
  [
    new HttpErrorResponse({
      status: 401,
      statusText: 'No',
      url: 'https://learn.example/api/Sign?password=a:b&x=1',
    }),
    'Http failure response for https://learn.example/api/Sign: 401 No',
  ],
  [undefined, ''],
])('reports %s to the event log', (error, message) => {
  handler.logError(error, 'Courses', 'List', 'load', '/b2b/vorode');
  expect(setEventlog).toHaveBeenCalledWith(
    'List',
    'Courses',
    'load',
    message,
    expect.any(String),
    'exception',
  );
});
