import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { Icon } from '../../icon';
import type { MenuModuleItem } from '../../model/domain';
import { daysOf, type Dot, monthNames, type TrainingDay, trainingsOn } from './month';

/** A month with the learner's classroom trainings. Whoever places it brings the trainings of the shown month. */
@Component({
  selector: 'app-inline-calender',
  imports: [Icon, TranslatePipe],
  templateUrl: './inlinecalender.html',
  styleUrl: './inlinecalender.css',
})
export class InlineCalenderComponent {
  readonly data = input<readonly TrainingDay[]>([]);
  /** First and last day of the month that the learner turned to, as "3/1/2021" and "3/31/2021". */
  readonly monthChange = output<{ readonly fromDate: string; readonly toDate: string }>();

  private readonly _base = inject(AppBase);
  private readonly today = new Date();

  protected readonly weekDays = ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA'];
  protected readonly date = signal({ year: this.today.getFullYear(), month: this.today.getMonth() });
  protected readonly currentMonth = computed(() => monthNames[this.date().month]);
  protected readonly days = computed(() => daysOf(this.date().year, this.date().month));
  protected readonly month = computed(() =>
    this.days().daysInThisMonth.map((day) => ({ day, ...trainingsOn(day, this.data()) })),
  );
  protected readonly currentDate = computed(() => {
    const { year, month } = this.date();
    const isNow = year === this.today.getFullYear() && month === this.today.getMonth();
    return isNow ? this.today.getDate() : undefined;
  });
  protected readonly showExpand = this.hasTrainings();
  private readonly isEquivalentOn = resource({
    loader: async () => {
      const [setting] = await this._base._appSessionObject.getDomainSetting('rbtEquivalenceApproach');
      return setting.SwitchValue === 'Yes';
    },
  });
  protected readonly legend = computed(() =>
    LEGEND.filter(
      ({ dot }) => dot !== 'yellow' || (this.isEquivalentOn.hasValue() && this.isEquivalentOn.value()),
    ),
  );

  protected turn(months: -1 | 1): void {
    const first = new Date(this.date().year, this.date().month + months, 1);
    const year = first.getFullYear();
    const month = first.getMonth();
    this.date.set({ year, month });
    const last = this.days().daysInThisMonth.length;
    this.monthChange.emit({
      fromDate: `${month + 1}/1/${year}`,
      toDate: `${month + 1}/${last}/${year}`,
    });
  }

  protected goToClassroomtraining(): void {
    const all = this._base._encryptedStorage.encrypt('ALL');
    void this._base._navigation.navigate(['/classroomtraining', 'DataType', all]);
  }

  private hasTrainings(): boolean {
    const stored = this._base.session(enAppSession.userModule) || '[]';
    const modules = JSON.parse(stored) as MenuModuleItem[];
    return !modules.length || modules.some(({ Name }) => Name.toUpperCase() === 'CLASSROOMTRAINING');
  }
}

const LEGEND: readonly { readonly dot: Dot; readonly label: string }[] = [
  { dot: 'green', label: 'ACCEPTED' },
  { dot: 'red', label: 'REJECTED' },
  { dot: 'black', label: 'CANCELLED' },
  { dot: 'orange', label: 'No Response' },
  { dot: 'yellow', label: 'EQUIVALENTATTENDED' },
];
