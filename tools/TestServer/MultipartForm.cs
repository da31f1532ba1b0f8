/*
 * Splits a form body into its parts by searching the raw bytes for the boundary, so file contents
 * are never decoded as text. `Read` takes the boundary from the content type, cuts out each part,
 * and lets the regexes pick name, file name and type from that part's headers.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace TestServer;

/// <summary>Reads the body of a multipart form: parts between boundary lines, each with header lines of its own.</summary>
static partial class MultipartForm
{
    public static IReadOnlyList<FormPart> Read(string? contentType, byte[] body)
    {
        var parts = new List<FormPart>();
        if (contentType is null || Boundary().Match(contentType) is not { Success: true } match) return parts;

        // Prepend a line break, since the first boundary may be at the very start of the body.
        var rest = (ReadOnlySpan<byte>)(byte[])[.. "\r\n"u8, .. body];
        byte[] boundary = Encoding.ASCII.GetBytes("\r\n--" + match.Groups[1].Value.Trim('"'));
        // `rest` is cut to begin just after a boundary, and `end` is an offset in it, so it serves
        // as the next `start`. The line break before a boundary belongs to the boundary, not to
        // the content.
        for (int start = rest.IndexOf(boundary); start >= 0;)
        {
            rest = rest[(start + boundary.Length)..];
            // Two dashes directly after a boundary mark the last one.
            if (rest.StartsWith("--"u8)) break;
            int end = rest.IndexOf(boundary);
            int headersEnd = rest.IndexOf("\r\n\r\n"u8);
            if (end < 0 || headersEnd < 0 || headersEnd > end) throw new InvalidDataException("a part of the form has no end");
            string headers = Encoding.UTF8.GetString(rest[..headersEnd]);
            parts.Add(new FormPart(Value(Name(), headers) ?? "", Value(FileName(), headers), Value(Type(), headers), rest[(headersEnd + 4)..end].ToArray()));
            start = end;
        }
        return parts;
    }

    static string? Value(Regex pattern, string headers) => pattern.Match(headers) is { Success: true } match ? match.Groups[1].Value : null;

    [GeneratedRegex(@"^multipart/form-data;.*boundary=([^;]+)", RegexOptions.IgnoreCase)]
    private static partial Regex Boundary();

    /// <summary>
    /// The leading `[; ]` keeps this from matching inside `filename=`.
    /// </summary>
    [GeneratedRegex(@"[; ]name=""?([^"";\r\n]*)", RegexOptions.IgnoreCase)]
    private static partial Regex Name();

    [GeneratedRegex(@"[; ]filename=""?([^"";\r\n]*)", RegexOptions.IgnoreCase)]
    private static partial Regex FileName();

    [GeneratedRegex(@"^Content-Type: *([^\r\n]*)", RegexOptions.IgnoreCase | RegexOptions.Multiline)]
    private static partial Regex Type();
}
