import { Component, computed, inject, input } from '@angular/core';
import { AppBaseComponent } from '../../appbase';
import { shownDay } from '../dates';
import { MultilingualModule } from '../../appservices/multilingual';
import { Icon } from '../../icon';
import type { Id } from '../courses/course';
import { STATE_NAMES } from '../courses/coursestatus';
import type { CoursePathPanel } from './coursepath';
import { PhoneList } from '../offline/phonelist';
import { CourseWay } from './courseway';
import { stepScreens } from '../modules';
import { type OpenStep, placeOfStep, type StepClass } from './pathsteps';
import { kindOfStep } from './stepkind';

const BOXES: Readonly<Record<StepClass, string>> = {
  completed_stages: 'completed_box',
  LPactive_stage: 'inprogress_box',
  '': 'notstarted_box',
};

/** Stands in the place of a path that is still on its way. */
const NO_PATH: Omit<CoursePathPanel, 'pathId'> = {
  learningPathName: '',
  expiryDate: '',
  dueDate: '',
  percent: 0,
  isJoined: false,
  steps: [],
  bubblePosition: 0,
  learningPathCompleteDate: '',
  currentStepNo: -1,
  LP_STEP_CONDITION_CRITERIA: '',
  nextLPNo: 0,
};

/** The learning path around the open course or assessment: how far it is, and the way on. */
@Component({
  selector: 'aside[app-pathpanel]',
  imports: [Icon, MultilingualModule],
  templateUrl: './pathpanel.html',
  styleUrl: './pathpanel.css',
  host: { '[attr.aria-busy]': '!path()' },
})
export class PathPanel extends AppBaseComponent {
  /** Undefined while it is on its way. */
  readonly path = input.required<CoursePathPanel | undefined>();
  readonly language = input.required<string>();
  readonly launchedFromLP = input.required<Id | null>();
  /** What is open. */
  readonly kind = input<OpenStep>('VORODEING');

  private readonly phoneList = inject(PhoneList);
  private readonly way = inject(CourseWay);
  private readonly hasScreen = stepScreens();
  protected readonly stateNames = STATE_NAMES;
  protected readonly hasPathScreen = this.hasScreen('LEARNINGPATH');

  private readonly shown = computed(() => this.path() ?? NO_PATH);
  protected readonly expires = computed(() => shownDay(this.shown().expiryDate, this.language()));
  protected readonly due = computed(() => {
    const { dueDate, percent } = this.shown();
    return percent < 100 && shownDay(dueDate, this.language());
  });
  protected readonly steps = computed(() => {
    const { steps, bubblePosition, currentStepNo } = this.shown();
    return steps.map((step, index) => ({
      box: BOXES[step.stepCSS],
      status: step.state,
      icon: kindOfStep(step.LP_STEP).icon,
      stepCSS: step.stepCSS,
      index,
      number: index + 1,
      name: step.StepName ?? '',
      isOpen: index === currentStepNo,
      canOpen:
        (index < bubblePosition || step.state === 'completed') &&
        index !== currentStepNo &&
        this.hasScreen(step.LP_STEP),
    }));
  });
  /** The step behind the open item, once that has met its condition. */
  protected readonly nextLPNo = computed(() => {
    const { nextLPNo, steps } = this.shown();
    return nextLPNo && nextLPNo < steps.length && this.hasScreen(steps[nextLPNo].LP_STEP) ? nextLPNo : 0;
  });
  /** Whether the open item keeps another step closed. */
  protected readonly hasCondition = computed(() => {
    const { nextLPNo, currentStepNo, steps, LP_STEP_CONDITION_CRITERIA } = this.shown();
    return !nextLPNo && currentStepNo < steps.length - 1 && !!LP_STEP_CONDITION_CRITERIA;
  });
  protected readonly conditionText = computed(() => {
    const condition = this.shown().LP_STEP_CONDITION_CRITERIA;
    if (condition.includes('FEEDBACK')) return 'SENDYOURFEEDBACK';
    return this.kind() === 'ASSESSMENT'
      ? ['COMPLETED', 'PASSED'].includes(condition)
        ? 'PASSTHISASSESSMENT'
        : 'ATTEMPTTHISASSESSMENT'
      : condition === 'COMPLETED'
        ? 'COMPLETETHISCOURSE'
        : 'ATLEASTSTARTTHECOURSE';
  });

  protected loadNextLPItem(index: number): void {
    const step = this.shown().steps[index];
    const { _commonService, _encryptedStorage, _navigation } = this._base;
    if (!_commonService.isOnLine())
      void this.phoneList.markForPercentage(step.LP_CATEGORYID, step.LP_COURSEID);
    _commonService.isContinueLoading = true;
    const token = (id: Id) => _encryptedStorage.encrypt(id);
    const place = placeOfStep(step.LP_STEP, step, this.way.pathScreen, token);
    // A step of another kind opens as from outside: without a trail.
    void _navigation.navigate(place, null, null, [this.kind(), 'TMS'].includes(step.LP_STEP));
  }

  protected backtoLearningPath(): void {
    const { _commonService, _encryptedStorage, _navigation } = this._base;
    _commonService.isContinueLoading = true;
    this._base.log(
      'COURSEDETAILS',
      'COURSEDETAILS',
      'NAVIGATEBUTTONCLICKED',
      'USERCLICKEDNAVIGATE',
      'Learningpath',
    );
    const pathId = _encryptedStorage.encrypt(this.launchedFromLP() ?? this.path()?.pathId ?? '');
    void _navigation.navigate(['learningpath', this.way.pathScreen, pathId]);
  }
}
