namespace Packer;

/// <summary>
/// Inlines the included files that are in the shader's folder; the engine resolves the others. Each is collapsed to one line, so that
/// the line numbers in shader errors stay correct.
/// </summary>
static class ShaderIncludes
{
    const string Word = "#include ";

    public static string Join(string text, string file, BuildGraph graph)
    {
        string[] lines = text.Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            string line = lines[i].Trim();
            if (!line.StartsWith(Word, StringComparison.Ordinal)) continue;
            string included = Path.Combine(Path.GetDirectoryName(file)!, line[Word.Length..].Trim('"', ' ')).Replace('\\', '/');
            if (graph.Exists(included)) lines[i] = "    " + OneLine(graph.ReadText(included), included);
        }
        return string.Join('\n', lines);
    }

    static string OneLine(string text, string file)
    {
        string[] lines = text.TrimStart(SourceLine.ByteOrderMark).Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            if (lines[i].StartsWith('#')) throw new SourceError(file, i + 1, "an included text has no lines that begin with '#'");
            int comment = lines[i].IndexOf("//", StringComparison.Ordinal);
            if (comment >= 0) lines[i] = lines[i][..comment];
        }
        return string.Join(' ', lines.Select(static line => line.Trim()));
    }
}
