import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../../appbase';
import type { Id } from '../../../../learning/courses/course';
import { OfflinvOrodeingPathService } from '../../../../learning/offline/offlinelearningpath';
import { LearningPathService } from '../../../../learning/path/learningpathservice';
import { closingReport, PathReports, type StepReport } from './pathreports';
import type { PathNode } from './pathtree';

type LogTexts = readonly [type: string, section: string, action: string, message: string];

const STARTS: Readonly<Record<string, LogTexts | undefined>> = {
  VORODEING: ['VORODE', 'MASTERLEARNINGPATHWITHDETAILS', 'LAUNCHCOURSE', 'USERCLICKEDONLAUNCHSCORM'],
  ASSESSMENT: [
    'ASSESSMENT',
    'MASTERLEARNINGPATHWITHDETAILS',
    'LAUNCHASSESCLICKED',
    'USERCLICKEDONLAUNCHASSESS',
  ],
  TMS: ['CLASSROOMTRAINING', 'REDIRECTTOAGENDA', 'LAUNCHCOURSE', 'USERCLICKEDONLAUNCHSCORM'],
  SURVEY: ['SURVEY', 'REDIRECTTOSURVEY', 'LAUNCHSURVEY', 'LAUNCHSURVEYCLICKED'],
  ASSIGNMENT: ['ASSIGNMENT', 'REDIRECTTOASSIGNMENT', 'LAUNCHASSIGNMENT', 'LAUNCHASSIGNMENTCLICKED'],
};

/** Tells the server what becomes of the steps. What it does not take goes along with the next reports. */
@Service({ autoProvided: false })
export class StepReports {
  private readonly base = inject(AppBase);
  private readonly _learningPathService = inject(LearningPathService);
  private readonly phone = inject(OfflinvOrodeingPathService);
  private readonly changes = new PathReports();
  private unsent: readonly StepReport[] = [];

  /** What was done without a word to the server. True when it has taken any: it counts anew with each. */
  sendDue(nodes: readonly PathNode[]): Promise<boolean> {
    return this.send(this.changes.due(nodes));
  }

  async stepClosed(node: PathNode, mainPath: Id): Promise<void> {
    await this.send(closingReport(node, mainPath));
  }

  /** For the event log. */
  stepStarted({ step }: PathNode): void {
    const texts = STARTS[step.Step];
    if (texts) this.base.log(...texts, step.ModuleName);
  }

  stepOpened({ step, pathId }: PathNode): void {
    const report = { type: step.Step, moduleId: step.ModuleID, pathId };
    void this.updateStatus(report, 'LastAccessedDate');
  }

  private async send(reports: readonly StepReport[]): Promise<boolean> {
    const all = [...this.unsent, ...reports];
    this.unsent = [];
    const refused: StepReport[] = [];
    for (const report of all) if (!(await this.updateStatus(report, 'Percentage'))) refused.push(report);
    this.unsent = [...refused, ...this.unsent];
    return refused.length < all.length;
  }

  private async updateStatus(
    { type, moduleId, pathId }: StepReport,
    action: 'Percentage' | 'LastAccessedDate',
  ): Promise<boolean> {
    const { _commonService, _globalErrorHandler, domainId } = this.base;
    const report = [domainId, pathId, action, type, moduleId] as const;
    try {
      if (!_commonService.isOnLine()) await this.phone.offileStorvOrodeingpathIDStatus(...report);
      else await firstValueFrom(this._learningPathService.updateStatus(...report), { defaultValue: null });
      return true;
    } catch (error) {
      const place = ['Learningpath', 'MasterDetailsComponent', 'updateStatus', location.href] as const;
      _globalErrorHandler.logError(error, ...place);
      return false;
    }
  }
}
