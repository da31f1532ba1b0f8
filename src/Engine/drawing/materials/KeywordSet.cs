using System.Collections;

namespace EbonEngine;

/// <summary>
/// A set of enabled shader keywords, which select a shader variant. Words that a shader does not declare have no effect on it.
/// </summary>
public sealed class KeywordSet : IEnumerable<string>
{
    readonly HashSet<string> words = [];

    /// <returns>False if it was in the set already.</returns>
    public bool Add(string word) => words.Add(word);
    /// <returns>False if it was not in the set.</returns>
    public bool Remove(string word) => words.Remove(word);
    public bool Contains(string word) => words.Contains(word);
    /// <summary>Replaces the contents with those of the other set.</summary>
    public void CopyFrom(KeywordSet other)
    {
        if (ReferenceEquals(other, this)) return;
        words.Clear();
        words.UnionWith(other.words);
    }

    public IEnumerator<string> GetEnumerator() => words.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
