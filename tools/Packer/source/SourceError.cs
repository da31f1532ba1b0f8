namespace Packer;

/// <summary>An error in a source file, formatted as "file:line: cause" so that editors can jump to it.</summary>
sealed class SourceError(string message) : Exception(message)
{
    /// <param name="line">0 for the file as a whole.</param>
    public SourceError(string file, int line, string cause) : this(line == 0 ? $"{file}: {cause}" : $"{file}:{line}: {cause}") { }
}
