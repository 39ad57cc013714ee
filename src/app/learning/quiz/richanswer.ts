import {
  afterNextRender,
  Component,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  output,
  SecurityContext,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import Squire from 'squire-rte';
import { Icon } from '../../icon';
import { charactersOf } from './answerlength';

export interface WrittenAnswer {
  /** Markup; empty when nothing is written. */
  readonly text: string;
  readonly count: number;
}

interface Tool {
  /** Of its icon, and in capital letters the key of its name. */
  readonly name: string;
  readonly use: (editor: Squire) => void;
  /** What the editor says of a place where the tool is in use. */
  readonly mark?: RegExp;
}

const format = (name: 'bold' | 'italic' | 'underline', tag: string): Tool => ({
  name,
  mark: new RegExp(`(^|>)${tag}\\b`),
  use: (editor) => {
    if (!editor.hasFormat(tag)) editor[name]();
    else editor.changeFormat(null, { tag });
  },
});
const list = (name: string, tag: 'UL' | 'OL'): Tool => ({
  name,
  mark: new RegExp(`(^|>)${tag}\\b`),
  use: (editor) => {
    if (new RegExp(`(^|>)${tag}\\b`).test(editor.getPath())) editor.removeList();
    else if (tag === 'UL') editor.makeUnorderedList();
    else editor.makeOrderedList();
  },
});
const alignment = (side: string): Tool => ({
  name: `align-${side}`,
  mark: new RegExp(`\\balign-${side}\\b`),
  use: (editor) => editor.setTextAlignment(side),
});

const TOOLS: readonly Tool[] = [
  { name: 'heading', mark: /(^|>)H3\b/, use: toggleHeading },
  format('bold', 'B'),
  format('italic', 'I'),
  format('underline', 'U'),
  list('bullets', 'UL'),
  list('numbers', 'OL'),
  { name: 'outdent', use: (editor) => editor.decreaseListLevel() },
  { name: 'indent', use: (editor) => editor.increaseListLevel() },
  alignment('left'),
  alignment('center'),
  alignment('right'),
];

/** Characters of a pasted picture. A browser keeps no answer with photos as phones take them. */
const LARGE = 1_000_000;

/**
 * Where the learner writes a longer answer. The place takes the focus only with the first binding, when it can also be
 * written in: what had the focus before gets no cursor, and what is typed there is gone.
 */
@Component({
  selector: 'app-richanswer',
  imports: [Icon, TranslatePipe],
  template: `
    <div class="rich" [attr.data-wrong]="isTooLong() || null">
      <div class="rich__tools" role="toolbar" [attr.aria-label]="'TEXTTOOLS' | translate">
        @for (tool of tools; track tool.name) {
          <button
            class="btn btn--icon"
            type="button"
            [attr.aria-label]="tool.name.toUpperCase() | translate"
            [attr.aria-pressed]="tool.mark ? tool.mark.test(path()) : null"
            [disabled]="isClosed()"
            (click)="use(tool)"
          >
            <app-icon [name]="tool.name" />
          </button>
        }
      </div>
      <div
        #place
        class="rich__text"
        dir="auto"
        role="textbox"
        [tabindex]="0"
        aria-multiline="true"
        [attr.aria-label]="label()"
        [attr.aria-invalid]="isTooLong()"
      ></div>
    </div>
  `,
  styleUrl: './richanswer.css',
  encapsulation: ViewEncapsulation.None,
})
export class RichAnswer {
  readonly text = input('');
  readonly label = input.required<string>();
  readonly isTooLong = input(false);
  readonly isClosed = input(false);
  readonly written = output<WrittenAnswer>();

  private readonly sanitizer = inject(DomSanitizer);
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  private editor?: Squire;
  protected readonly tools = TOOLS;
  /** Elements around the cursor. */
  protected readonly path = signal('');

  constructor() {
    afterNextRender(() => {
      const editor = new Squire(this.place().nativeElement, {
        tagAttributes: { a: { target: '_blank', rel: 'noopener' } },
        sanitizeToDOMFragment: (markup) => this.fragmentOf(markup),
      });
      editor.setHTML(this.text());
      editor.addEventListener('pathChange', () => this.path.set(editor.getPath()));
      // A screenshot comes without markup.
      editor.addEventListener('pasteImage', (event) => {
        const { clipboardData } = (event as CustomEvent<ClipboardEvent>).detail;
        for (const file of clipboardData?.files ?? []) {
          const reader = new FileReader();
          const picture = new Image();
          reader.onload = () => (picture.src = String(reader.result));
          // Of a file that the browser can't show there is nothing to see.
          picture.onload = () => editor.insertHTML(picture.outerHTML, true);
          reader.readAsDataURL(file);
        }
      });
      const shrinking = new WeakMap<HTMLImageElement, string>();
      editor.addEventListener('input', () => {
        const place = this.place().nativeElement;
        const pictures = [...place.querySelectorAll('img')];
        let text = editor.getHTML();
        for (const large of pictures.filter(({ src }) => src.length > LARGE)) {
          // What takes its place comes here too, and so does whoever types on meanwhile.
          if (shrinking.get(large) !== large.src) void shrink(large).catch(() => large.remove());
          shrinking.set(large, large.src);
          text = text.replace(large.outerHTML, '');
        }
        const count = charactersOf(place.textContent);
        this.written.emit({ text: count || pictures.length ? text : '', count });
      });
      this.editor = editor;
    });
    effect(() => (this.place().nativeElement.contentEditable = String(!this.isClosed())));
    inject(DestroyRef).onDestroy(() => this.editor?.destroy());
  }

  protected use(tool: Tool): void {
    const { editor } = this;
    if (!editor) return;
    editor.focus();
    tool.use(editor);
    this.path.set(editor.getPath());
  }

  private fragmentOf(markup: string): DocumentFragment {
    const template = document.createElement('template');
    template.innerHTML = this.sanitizer.sanitize(SecurityContext.HTML, markup) ?? '';
    return document.importNode(template.content, true);
  }
}

async function shrink(picture: HTMLImageElement): Promise<void> {
  await picture.decode();
  const { naturalHeight, naturalWidth } = picture;
  // It may be still too large then, and come here again.
  const scale = Math.min(0.8, 1200 / Math.max(naturalWidth, naturalHeight));
  const canvas = document.createElement('canvas');
  const [width, height] = [(canvas.width = naturalWidth * scale), (canvas.height = naturalHeight * scale)];
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#fff'; // where the picture is see-through
  context.fillRect(0, 0, width, height);
  context.drawImage(picture, 0, 0, width, height);
  picture.src = canvas.toDataURL('image/jpeg');
}

function toggleHeading(editor: Squire): void {
  const tag = /(^|>)H3\b/.test(editor.getPath()) ? 'div' : 'h3';
  editor.modifyBlocks((lines) => {
    for (const line of [...lines.children]) {
      if (!/^(DIV|H3|P)$/.test(line.tagName)) continue;
      const changed = document.createElement(tag);
      for (const { name, value } of line.attributes) changed.setAttribute(name, value);
      changed.append(...line.childNodes);
      line.replaceWith(changed);
    }
    return lines;
  });
}
