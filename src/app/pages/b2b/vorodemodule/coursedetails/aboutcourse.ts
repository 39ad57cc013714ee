import { Component, computed, inject, input } from '@angular/core';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { AppSessionObject } from '../../../../appsessionobjects/appsessionobject';
import type { CourseCompetencyRow, VorodeCourse } from '../../../../learning/courses/course';
import { competencyGroups } from './courseview';

/** What the course is about, and what it teaches where the organisation keeps count of that. */
@Component({
  selector: 'app-aboutcourse',
  imports: [MultilingualModule],
  template: `
    @if (course().longDescription || skills().length) {
      <section class="sheet stack">
        <h2>{{ 'ABOUTTHISCOURSE' | translate }}</h2>
        <div class="read" dir="auto" [innerHTML]="course().longDescription"></div>
        @if (skills().length) {
          <ul class="actions">
            @for (skill of skills(); track $index) {
              <li class="chip">
                <span class="skills"><i [style.--c]="skill.Color"></i></span>
                <bdi>{{ skill.CompetencyName }}: {{ skill.ProficiencyName.join(', ') }}</bdi>
              </li>
            }
          </ul>
        }
      </section>
    }
  `,
  host: { style: 'display: contents' },
  styles: `
    .chip {
      white-space: normal;
      overflow-wrap: anywhere;
    }
  `,
})
export class AboutCourse {
  readonly course = input.required<VorodeCourse>();
  readonly competencies = input.required<readonly CourseCompetencyRow[]>();

  private readonly hasSkills = inject(AppSessionObject).hasModule('Competency-Proficiency Framework');
  protected readonly skills = computed(() => (this.hasSkills ? competencyGroups(this.competencies()) : []));
}
