using System.Globalization;
using System.Numerics;
using System.Text;
using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>
/// Reads the arguments of one source line from left to right: first the required ones, then options in any order, each a keyword with
/// its values. <see cref="End"/> reports any that are left over.
/// </summary>
sealed class ArgumentReader(SourceLine line, Palette palette)
{
    int next;

    public bool More => next < line.Values.Length;

    public string Text(string what) => More ? line.Values[next++] : throw line.Error($"'{line.Key}' lacks {what}");

    /// <summary>Reads a path relative to the source folder and returns that file's bytes.</summary>
    public byte[] File(BuildGraph graph)
    {
        string path = Text("a file");
        return graph.Exists(path) ? graph.Read(path) : throw line.Error($"there is no file '{path}'");
    }

    /// <summary>Reads a path and decodes that image file.</summary>
    public Image Image(BuildGraph graph)
    {
        string path = More ? line.Values[next] : "";
        try { return EbonEngine.Image.Decode(File(graph), path); }
        catch (InvalidDataException e) { throw Error(e.Message); }
    }

    /// <summary>Reads the path of an image file for a painter, which would paint half a file as if the rest were empty.</summary>
    public byte[] WholeImageFile(BuildGraph graph)
    {
        byte[] file = File(graph);
        // A map reads its images in every run, and decoding them would take long. A PNG or JPEG file that has its last bytes is whole.
        if (file.AsSpan().EndsWith<byte>([.. "IEND"u8, 0xae, 0x42, 0x60, 0x82]) || file.AsSpan().EndsWith<byte>([0xff, 0xd9])) return file;
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data) ?? throw Error("the file is no picture");
        return codec.GetPixels(out _) is SKCodecResult.IncompleteInput or SKCodecResult.ErrorInInput ? throw Error("the picture is damaged") : file;
    }

    public (string Name, string Text) TextFile(BuildGraph graph)
    {
        string path = More ? line.Values[next] : "";
        return (path, Encoding.UTF8.GetString(File(graph)).TrimStart(SourceLine.ByteOrderMark));
    }

    public float Number(string what)
    {
        string word = Text(what);
        return float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number)
            ? number : throw line.Error($"{what} must be a number, not '{word}'");
    }

    public int Integer(string what, int lowest, int highest)
    {
        string word = Text(what);
        return int.TryParse(word, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number) && number >= lowest && number <= highest
            ? number : throw line.Error($"{what} must be a whole number from {lowest} to {highest}, not '{word}'");
    }

    public Color32 Color(string what)
    {
        string word = Text(what);
        return palette.Find(word) ?? throw line.Error($"{what} must be six or eight hex digits or a name of the palette, not '{word}'");
    }

    /// <summary>Validates a colour and returns it as written, for use in generated lines.</summary>
    public string ColorName(string what)
    {
        Color(what);
        return line.Values[next - 1];
    }

    public Vector2 Pair(string what) => new(Numbers(what, 2));
    public Vector3 Triple(string what) => new(Numbers(what, 3));

    float[] Numbers(string what, int count)
    {
        var words = line.Values[next..Math.Min(next + count, line.Values.Length)];
        float[] numbers = new float[count];
        for (int i = 0; i < count; i++)
        {
            if (words.Length > 0 && !MoreNumbers) throw line.Error($"{what} takes {count} numbers, not '{string.Join(' ', words)}'");
            numbers[i] = Number(what);
        }
        return numbers;
    }

    /// <summary>One to four numbers; missing components are 0.</summary>
    public Vector4 Vector(string what)
    {
        var vector = new Vector4(Number(what), 0, 0, 0);
        for (int i = 1; i < 4 && More; i++) vector[i] = Number(what);
        return vector;
    }

    /// <summary>Reads all consecutive pairs of numbers.</summary>
    public List<Vector2> Pairs(string what, int minimum)
    {
        var pairs = new List<Vector2>();
        while (MoreNumbers) pairs.Add(Pair(what));
        return pairs.Count >= minimum ? pairs : throw line.Error($"{what} has at least {minimum} pairs of numbers");
    }

    /// <summary>Reads all consecutive triples of numbers.</summary>
    public List<Vector3> Triples(string what, int minimum)
    {
        var triples = new List<Vector3>();
        while (MoreNumbers) triples.Add(Triple(what));
        return triples.Count >= minimum ? triples : throw line.Error($"{what} has at least {minimum} times three numbers");
    }

    bool MoreNumbers => More && float.TryParse(line.Values[next], NumberStyles.Float, CultureInfo.InvariantCulture, out _);

    /// <summary>Consumes the next word if it is this keyword. The caller then reads the option's values.</summary>
    public bool Option(string name)
    {
        if (!More || line.Values[next] != name) return false;
        next++;
        return true;
    }

    /// <summary>Consumes the next word if it is a key of the dictionary, and returns its value.</summary>
    public T? Option<T>(Dictionary<string, T> names) where T : class
    {
        if (!More || !names.TryGetValue(line.Values[next], out var named)) return null;
        next++;
        return named;
    }

    public SourceError Error(string cause) => line.Error(cause);

    public void End()
    {
        if (More) throw line.Error($"'{line.Values[next]}' is not expected here");
    }
}
