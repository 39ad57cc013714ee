import { Component, computed, DestroyRef, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppBaseComponent } from '../../appbase';
import { Events } from '../../appservices/events';
import { GlobalSearchWrapper } from '../../appservices/globalsearch';
import { Icon } from '../../icon';
import { matching, type SearchHistoryRow, type SearchSuggestion, suggestionsOf } from './searchhistory';

/** The server needs a moment until it counts a search. */
const SETTLING_MS = 1000;

/** Searches the whole academy from every page, and offers earlier searches. On phones a button opens it. */
@Component({
  selector: 'app-search-box',
  imports: [Icon, TranslatePipe],
  templateUrl: './searchbox.html',
  styleUrl: './searchbox.css',
  host: { '(focusout)': 'focusMoved($event)' },
})
export class SearchBox extends AppBaseComponent {
  private readonly wrapper = inject(GlobalSearchWrapper);
  private readonly translate = inject(TranslateService);
  private readonly input = viewChild.required<ElementRef<HTMLInputElement>>('input');
  private readonly source = signal<readonly SearchSuggestion[]>([]);

  protected readonly txtsearch = signal('');
  protected readonly isListOpen = signal(false);
  /** On phones. */
  protected readonly responsiveSearchFlag = signal(false);
  protected readonly suggestions = computed(() => matching(this.source(), this.txtsearch()));
  /** The suggestion that the arrow keys have reached; -1 stands for the typed text. */
  protected readonly active = signal(-1);

  constructor() {
    super();
    this.getSearchHistory();
    const events = inject(Events);
    const hide = () => this.hideSearchField();
    events.subscribe('serach:backbutton', hide);
    inject(DestroyRef).onDestroy(() => events.unsubscribe('serach:backbutton', hide));
  }

  protected handleFilter(typed: string): void {
    this.txtsearch.set(typed);
    this.showHistoryList();
  }

  protected showHistoryList(): void {
    this.active.set(-1);
    this.isListOpen.set(true);
  }

  protected move(event: Event, by: 1 | -1): void {
    event.preventDefault();
    if (!this.isListOpen()) return this.showHistoryList();
    const places = this.suggestions().length + 1;
    this.active.update((at) => ((at + 1 + by + places) % places) - 1);
  }

  protected submit(event: Event): void {
    event.preventDefault();
    this.search(this.suggestions()[this.active()]?.name ?? this.txtsearch());
  }

  protected search(text: string): void {
    const wanted = text.trim();
    if (!wanted) return;
    const { _commonService, _modalService, _navigation } = this._base;
    this.resetAutoComplete();
    // Whatever becomes of the page.
    setTimeout(() => {
      this.getSearchHistory();
      this.logSearch(wanted);
    }, SETTLING_MS);
    if (!_commonService.isOnLine())
      return _modalService.error(this.translate.instant('Please_check_internet_connectivity'));
    this.wrapper.search(wanted);
    void _navigation.navigate(['/global']);
  }

  protected displayResponsiveSearchField(): void {
    this.responsiveSearchFlag.set(true);
    setTimeout(() => this.input().nativeElement.focus());
  }

  protected hideSearchField(): void {
    this.responsiveSearchFlag.set(false);
    this.isListOpen.set(false);
  }

  protected focusMoved({ currentTarget, relatedTarget }: FocusEvent): void {
    if (!(currentTarget as Element).contains(relatedTarget as Node | null)) this.isListOpen.set(false);
  }

  private resetAutoComplete(): void {
    const input = this.input().nativeElement;
    this.txtsearch.set('');
    input.value = ''; // quick fingers press Enter before the page knows what they typed
    input.blur();
    this.hideSearchField();
  }

  private getSearchHistory(): void {
    this._base._commonService.getSearchHistory<SearchHistoryRow>(this._base.domainId).subscribe({
      next: (rows) => this.source.set(suggestionsOf(rows)),
      error: () => undefined, // the earlier ones are as good
    });
  }

  private logSearch(text: string): void {
    const [search, action] = ['GLOBALSEARCH', 'SEARCH'].map((key) => String(this.translate.instant(key)));
    this._base._loggingService.setEventlog(search, search, action, text, search, action);
  }
}
