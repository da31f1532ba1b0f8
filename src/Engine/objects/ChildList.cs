/*
 * Wraps the child list without copying it; foreach walks it by index through the struct
 * enumerator, which is boxed only when reached through the interfaces.
 */
using System.Collections;

namespace EbonEngine;

/// <summary>A live view of a transform's children, in order. Children may be added or removed during an iteration.</summary>
public readonly struct ChildList : IReadOnlyList<Transform>
{
    readonly OrderedList<Transform> children;
    internal ChildList(OrderedList<Transform> children) => this.children = children;

    public int Count => children.Count;
    public Transform this[int index] => children[index];

    public Enumerator GetEnumerator() => new(children);
    IEnumerator<Transform> IEnumerable<Transform>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator : IEnumerator<Transform>
    {
        readonly OrderedList<Transform> children;
        int next;
        internal Enumerator(OrderedList<Transform> children) => this.children = children;

        public Transform Current { get; private set; } = null!;
        public bool MoveNext()
        {
            // The count is read again at each step, so a child appended meanwhile is still
            // visited. Removing one already passed shifts the rest down: with A, B, C and next at
            // 1, removing A makes C the next result, not B.
            if (next >= children.Count) return false;
            Current = children[next++];
            return true;
        }
        readonly object IEnumerator.Current => Current;
        public void Reset() => next = 0;
        public readonly void Dispose() { }
    }
}
