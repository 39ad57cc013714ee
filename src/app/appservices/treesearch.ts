import { Service } from '@angular/core';

export interface TreeNode<T> {
  readonly value: T;
  readonly children?: readonly TreeNode<T>[];
}

/** Searches a flat list of parent and child records as the tree that it stands for. */
@Service()
export class TreeSearchService {
  /** The last result. */
  flatData: object[] = [];
  private data = new Set<object>();

  /** Matches with all that is below them, and the way to each from the root. */
  searchData<T extends object>(
    list: readonly T[],
    text: string,
    field: keyof T,
    id: keyof T,
    parent: keyof T,
  ): T[] {
    let found: T[];
    if (`${text}` === '') {
      found = structuredClone([...list]);
    } else {
      this.data = new Set();
      this.recurNode(this.search(this.treeify(list, id, parent), text, field));
      found = [...this.data] as T[];
    }
    this.flatData = found;
    return found;
  }

  treeify<T extends object>(list: readonly T[], id: keyof T, parent: keyof T): TreeNode<T>[] {
    const families = new Map<string, T[]>();
    for (const record of list) {
      const key = record[parent] ? `${record[parent]}` : '';
      families.set(key, [...(families.get(key) ?? []), record]);
    }
    const nodes = (key: string): TreeNode<T>[] =>
      (families.get(key) ?? []).map((value) => {
        const own = `${value[id]}`;
        return own && families.has(own) ? { value, children: nodes(own) } : { value };
      });
    return nodes('');
  }

  search<T extends object>(nodes: readonly TreeNode<T>[], text: string, field: keyof T): TreeNode<T>[] {
    return nodes.flatMap((node) => {
      if (this.contains(node.value[field], text)) return [node];
      const children = this.search(node.children ?? [], text, field);
      return children.length ? [{ value: node.value, children }] : [];
    });
  }

  contains(value: unknown, text: string): boolean {
    return !!value && `${value}`.toLowerCase().includes(text.toLowerCase());
  }

  /** Adds the records of the nodes to the working list, each followed by its children. */
  recurNode(nodes: readonly TreeNode<object>[]): void {
    for (const { value, children } of nodes) {
      this.data.add(value);
      this.recurNode(children ?? []);
    }
  }
}
