import { daysFromToday } from '../times.ts';
import { catalogueOf, type Tenant } from '../world.ts';

/** The organisation's topics as far as they lead to courses or assessments, as their lists show them. */
export function topicRows(tenant: Tenant, items: readonly { readonly topic: number }[]) {
  const { topics } = catalogueOf(tenant);
  const filled = new Set(items.map(({ topic }) => topic));
  const parents = new Set(topics.map(({ parent }) => parent));
  const isFilled = ({ id }: { readonly id: number }) => filled.has(id) || parents.has(id);
  return topics.filter(isFilled).map(({ id, name, text, parent = 0 }) => ({
    Topic_ID: id,
    Topic_Name: name,
    Topic_Description: text,
    ParentID: parent,
    IsParent: parents.has(id) ? 1 : 0,
    IsContentAvailable: filled.has(id) ? 1 : 0,
    Topic_image: '',
    courseCreateDate: daysFromToday(-90 - id)
      .toISOString()
      .slice(0, 10),
  }));
}
