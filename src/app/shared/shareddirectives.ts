import { HrefDirective } from './links';
import { DecimalOnlyDirective, NumberOnlyDirective, SplCharRestrictDirective } from './keyfilters';
import { NumbersDirective } from './numbers';
import { FilterPipe, HighlightPipe, SortPipe, TranslateNumPipe } from './pipes';

/** For the `imports` of screens that need them. So far none does: fields check what is typed themselves. */
export const SharedDirectivesModule = [
  HrefDirective,
  NumberOnlyDirective,
  SplCharRestrictDirective,
  DecimalOnlyDirective,
  NumbersDirective,
  SortPipe,
  FilterPipe,
  HighlightPipe,
  TranslateNumPipe,
] as const;
