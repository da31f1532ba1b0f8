using System.Collections;

namespace EbonEngine;

/// <summary>The words that are on: each switches a part of the shader's text that asks for it.</summary>
public sealed class KeywordSet : IEnumerable<string>
{
    readonly HashSet<string> words = [];

    internal int Version { get; private set; }

    public bool Add(string word) => Changed(words.Add(word));
    public bool Remove(string word) => Changed(words.Remove(word));
    public bool Contains(string word) => words.Contains(word);
    public void CopyFrom(KeywordSet other) { foreach (string word in other.words) Add(word); }

    public IEnumerator<string> GetEnumerator() => words.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    bool Changed(bool changed)
    {
        if (changed) Version++;
        return changed;
    }
}
