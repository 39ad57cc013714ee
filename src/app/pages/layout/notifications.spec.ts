import { signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { delay, type Observable, of } from 'rxjs';
import { provideDevice } from '../../../device';
import { AppBase } from '../../appbase';
import { MultiTenancy } from '../../appservices/multitenancy';
import { badgeText, type NotificationItem } from './notification';
import { NotificationsComponent } from './notifications';
import { NotificationService } from './notificationservice';

/** Keeps seven notifications of the learner, of which one says nothing, and one of the team, which it is slow to find. */
class Server {
  readonly badge = signal('');
  private rows = [1, 2, 3, 4, 5, 6, 7, 8].map((id) => ({
    Ref_Notification_ID: id,
    Module: ['E-Learning', 'Learning Path'][id - 1] ?? 'News',
    Massage: id === 5 ? '' : `<b>No. ${id}</b>`,
    CreatedOnInDays: 'Today',
    IsRead: false,
    category: id === 8 ? 'Manager' : 'User',
  }));

  getNotificationCount() {
    return of([
      { Category: 'User', NotificationCount: 7 },
      { Category: 'Manager', NotificationCount: 1 },
    ]);
  }

  getNotificationList(_domain: string, category: string, count: number): Observable<NotificationItem[]> {
    const rows = of(this.rows.filter((row) => row.category === category).slice(0, count));
    return category === 'User' ? rows : rows.pipe(delay(20));
  }

  notificationIsRead({ NotificationID: id }: { NotificationID: number }) {
    this.rows = this.rows.map((row) => (row.Ref_Notification_ID === id ? { ...row, IsRead: true } : row));
    return of(null);
  }

  notificationRemove({ NotificationID: id }: { NotificationID: number }) {
    this.rows = this.rows.filter((row) => row.Ref_Notification_ID !== id);
    return of(null);
  }
}

describe('the notification panel', () => {
  const opened: string[] = [];
  let server: Server;
  let fixture: ComponentFixture<NotificationsComponent>;

  beforeEach(async () => {
    server = new Server();
    opened.length = 0;
    const quiet = { SendActivityData: () => {}, triggerEvent: () => {}, savePageSession: () => {} };
    const base = {
      _commonService: { isAppInitialized: async () => '1' },
      _appSessionObject: { text: () => '1' },
      _loggingService: quiet,
      _navigation: { navigate: async (path: string[]) => opened.push(path.join('/')) },
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        provideDevice(),
        { provide: AppBase, useValue: base },
        { provide: MultiTenancy, useValue: { isCompleteVersion: 'yes' } },
        { provide: NotificationService, useValue: server },
        {
          provide: ActivatedRoute,
          useValue: {
            pathFromRoot: [{ routeConfig: { children: [{ path: 'vorode', loadChildren: () => [] }] } }],
          },
        },
      ],
    });
    fixture = TestBed.createComponent(NotificationsComponent);
    server
      .getNotificationList('1', 'User', 5)
      .subscribe((rows) => fixture.componentRef.setInput('notificationData', rows));
    await fixture.whenStable();
  });

  const page = () => fixture.nativeElement as HTMLElement;
  const shown = () => [...page().querySelectorAll('.row strong')].map((row) => row.textContent.slice(4));
  async function press(text: string) {
    const buttons = [...page().querySelectorAll('button')];
    buttons.find((button) => button.textContent.trim() === text)?.click();
    await fixture.whenStable();
  }

  it('shows more rows as long as there may be more', async () => {
    expect(server.badge()).toBe('07');
    await press('VIEWMORE');
    expect(shown()).toEqual(['1', '2', '3', '4', '6', '7']);
    expect(page().textContent).not.toContain('VIEWMORE');
  });

  it('opens only a module that has a screen, and marks the notification as read', async () => {
    await press('No. 3');
    await press('No. 2');
    await press('No. 1');
    expect(opened).toEqual(['vorode']);
    expect(page().querySelectorAll('.row[data-unread]')).toHaveLength(1);
  });

  it('removes a row and fills the list up', async () => {
    page().querySelector<HTMLElement>('.row [title="DELETE"]')?.click();
    await fixture.whenStable();
    expect(shown()).toEqual(['2', '3', '4', '6']);
  });

  it('never shows the rows of a slow tab below another one', async () => {
    await press('MANAGER');
    await press('USER');
    await new Promise((resume) => setTimeout(resume, 40));
    await fixture.whenStable();
    expect(shown()).toEqual(['1', '2', '3', '4']);
    await press('MANAGER');
    await vi.waitFor(() => expect(shown()).toEqual(['8']));
  });
});

it.each([
  [0, ''],
  [7, '07'],
  [42, '42'],
  [99, '99'],
  [100, '99+'],
])('writes %i on the bell as "%s"', (count, text) => {
  expect(badgeText(count)).toBe(text);
});
