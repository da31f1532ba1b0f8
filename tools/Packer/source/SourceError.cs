namespace Packer;

/// <summary>A mistake in a source, told as "file:line: cause" so that editors can jump to it. Line 0 is the file as a whole.</summary>
sealed class SourceError(string file, int line, string cause) : Exception(line == 0 ? $"{file}: {cause}" : $"{file}:{line}: {cause}");
