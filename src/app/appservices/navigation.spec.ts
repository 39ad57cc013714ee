import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { MultiTenancy } from './multitenancy';
import { NavigationService } from './navigation';

@Component({ template: '' })
class Page {}

it('remembers where the learner came from', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'b2b/library', component: Page },
        { path: 'b2b/vorode', component: Page },
      ]),
      { provide: MultiTenancy, useValue: { currentDomainModel: 'b2b' } },
    ],
  });
  const navigation = TestBed.inject(NavigationService);
  await navigation.navigate(['/library'], { tab: 1 }, null, false);
  await navigation.navigate(['vorode']);
  expect(TestBed.inject(Router).url).toBe('/b2b/vorode');
  expect(navigation.getPreviousUrl()).toBe('/b2b/library?tab=1');
  expect(localStorage.getItem('islaunchfromextmodule')).toBe('true');
});
