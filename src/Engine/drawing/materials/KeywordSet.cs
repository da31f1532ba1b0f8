using System.Collections;

namespace EbonEngine;

/// <summary>The words that are on: each switches a part of the shader's text that asks for it.</summary>
public sealed class KeywordSet : IEnumerable<string>
{
    readonly HashSet<string> words = [];

    public bool Add(string word) => words.Add(word);
    public bool Remove(string word) => words.Remove(word);
    public bool Contains(string word) => words.Contains(word);
    /// <summary>The same words are on afterwards, and no others.</summary>
    public void CopyFrom(KeywordSet other)
    {
        if (ReferenceEquals(other, this)) return;
        words.Clear();
        words.UnionWith(other.words);
    }

    public IEnumerator<string> GetEnumerator() => words.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
