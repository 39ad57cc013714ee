import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { HighlightPipe, SafePipe, TranslateNumPipe } from './pipes';
import { SharedDirectivesModule } from './shareddirectives';

@Component({
  imports: [SharedDirectivesModule],
  template: `
    <input id="digits" myNumberOnly />
    <input id="name" splCharRestrict />
    <input id="decimal" decimalOnly />
    <input id="number" Numbers />
    <input id="signed" Numbers allowSign />
    <input id="whole" Numbers [allowDecimals]="false" />
    <a id="empty" href="#">Nowhere</a>
    <a id="full" href="#part">Part</a>
  `,
})
class Screen {}

function start() {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Screen);
  fixture.detectChanges();
  return <T extends HTMLElement>(id: string) =>
    (fixture.nativeElement as HTMLElement).querySelector<T>(`#${id}`)!;
}

/** Types as a learner does: what is refused does not arrive. */
function type(field: HTMLInputElement, keys: string) {
  for (const key of keys) {
    field.setSelectionRange(field.value.length, field.value.length);
    const event = new KeyboardEvent('keydown', { key, cancelable: true });
    if (field.dispatchEvent(event)) field.value += key;
  }
  return field.value;
}

it.each([
  ['digits', '0a0-71', '007'],
  ['name', 'Jo-Ann_ K.?', 'Jo-Ann_ K'],
  ['decimal', '.x99.1.23', '99.123'],
  ['number', '-12.5.x', '12.5'],
  ['signed', '-3-.5', '-3.5'],
  ['whole', '1.5', '15'],
])('lets into the field "%s" of "%s" only "%s"', (id, keys, text) => {
  expect(type(start()(id), keys)).toBe(text);
});

it.each([
  ['number', '.5', '0.5'],
  ['number', '5.', '5.0'],
  ['number', '1,5', '1,5'],
  ['number', 'many', '0'],
  ['signed', '-2.5', '-2.5'],
  ['whole', '1.5', '0'],
])('turns what is pasted into the field "%s", "%s", into "%s" and tells the form', (id, pasted, text) => {
  const field = start()<HTMLInputElement>(id);
  let heard = '';
  field.addEventListener('input', () => (heard = field.value));
  const paste = new Event('paste', { cancelable: true });
  field.dispatchEvent(Object.assign(paste, { clipboardData: { getData: () => pasted } }));
  expect(heard).toBe(text);
});

it('follows a link only when it leads somewhere', () => {
  const element = start();
  const click = (id: string) => element(id).dispatchEvent(new MouseEvent('click', { cancelable: true }));
  expect([click('empty'), click('full')]).toEqual([false, true]);
});

it.each([
  ['Safety basics', 'safety', "<mark class='highlight_color_global'>Safety</mark> basics"],
  ['Safety basics', 'Safety', 'Safety basics'],
  ['Safety basics', '', 'Safety basics'],
  ['C++ (new)', 'c++ (', "<mark class='highlight_color_global'>C++ (</mark>new)"],
])('marks in "%s" the term "%s"', (text, term, marked) => {
  expect(new HighlightPipe().transform(text, term)).toBe(marked);
});

it('spells numbers in the current language', () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService(), TranslateNumPipe] });
  const translate = TestBed.inject(TranslateService);
  translate.setTranslation('ar', { ONE: '١', TWO: '٢' });
  translate.use('ar');
  const pipe = TestBed.inject(TranslateNumPipe);
  expect([12, '21', 0, 'one', undefined].map((value) => pipe.transform(value))).toEqual([
    '١٢',
    '٢١',
    0,
    'one',
    undefined,
  ]);
});

@Component({ imports: [SafePipe], template: '<iframe [src]="address | safe"></iframe>' })
class Frame {
  address = '';
}

it.each([
  ['https://video.example/watch?v=1', 'https://video.example/watch?v=1'],
  [' JavaScript:alert(1)', ''],
  ['data:text/html,<script>alert(1)</script>', ''],
])('lets a frame show %o as %o', (address, shown) => {
  const fixture = TestBed.createComponent(Frame);
  fixture.componentInstance.address = address;
  fixture.detectChanges();
  const frame = (fixture.nativeElement as HTMLElement).querySelector('iframe');
  expect(frame?.getAttribute('src')).toBe(shown);
});
