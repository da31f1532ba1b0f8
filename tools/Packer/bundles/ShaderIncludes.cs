namespace Packer;

/// <summary>
/// Puts the files that a shader includes into its text, if they lie beside it; the others come with the engine. Each
/// becomes a single line, so that errors still name the right line of the shader.
/// </summary>
static class ShaderIncludes
{
    const string Word = "#include ";

    public static string Join(string text, string file, Workshop workshop)
    {
        string[] lines = text.Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            string line = lines[i].Trim();
            if (!line.StartsWith(Word, StringComparison.Ordinal)) continue;
            string included = Path.Combine(Path.GetDirectoryName(file)!, line[Word.Length..].Trim('"', ' ')).Replace('\\', '/');
            if (workshop.Exists(included)) lines[i] = "    " + OneLine(workshop.ReadText(included), included);
        }
        return string.Join('\n', lines);
    }

    static string OneLine(string text, string file)
    {
        string[] lines = text.Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            if (lines[i].StartsWith('#')) throw new SourceError(file, i + 1, "an included text has no lines that begin with '#'");
            int comment = lines[i].IndexOf("//", StringComparison.Ordinal);
            if (comment >= 0) lines[i] = lines[i][..comment];
        }
        return string.Join(' ', lines.Select(static line => line.Trim()));
    }
}
