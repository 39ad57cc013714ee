import type { VorodeTopic } from '../courses/course';

/** The topics from the top level down to the given one, without it. Empty for an unknown topic. */
export function ancestorsOf<T extends VorodeTopic>(topics: readonly T[], topicId: unknown): T[] {
  const byId = new Map(topics.map((topic) => [String(topic.Topic_ID), topic]));
  const trail: T[] = [];
  let topic = byId.get(String(topicId));
  while (topic && !isTop(topic.ParentID)) {
    topic = byId.get(String(topic.ParentID));
    // A damaged tree may lead back to where it came from.
    if (!topic || trail.includes(topic)) break;
    trail.unshift(topic);
  }
  return trail;
}

export const isTop = (id: unknown): boolean => Number(id ?? 0) === 0;

/**
 * Topic -> the topics right below `topicId`, or of the top level, by which it is reached; they reach themselves. Nothing
 * below a closed topic is reached.
 */
export function branchesBelow<T extends VorodeTopic>(
  topics: readonly T[],
  topicId: unknown,
  isClosed: (topic: T) => boolean = () => false,
): ReadonlyMap<string, readonly T[]> {
  const children = new Map<string, T[]>();
  for (const topic of topics)
    listAt(children, isTop(topic.ParentID) ? '0' : String(topic.ParentID)).push(topic);
  const reached = new Map<string, T[]>();
  for (const start of children.get(isTop(topicId) ? '0' : String(topicId)) ?? []) {
    const branch = new Set([start]);
    // A set takes in what is added while it is walked, each topic once: also a damaged tree comes to an end.
    for (const topic of branch) {
      const id = String(topic.Topic_ID);
      listAt(reached, id).push(start);
      if (!isClosed(topic)) for (const child of children.get(id) ?? []) branch.add(child);
    }
  }
  return reached;
}

function listAt<T>(lists: Map<string, T[]>, key: string): T[] {
  const list = lists.get(key) ?? [];
  lists.set(key, list);
  return list;
}
