using System.Net.Http.Headers;
using System.Text;

namespace EbonEngine;

/// <summary>Named fields to post, sent in the order in which they were added. One binary field makes it a multipart form.</summary>
public sealed class WebForm
{
    readonly List<Field> fields = [];
    readonly record struct Field(string Name, byte[] Value, string? FileName, string? ContentType);

    public void Add(string name, string value) => fields.Add(new(name, Encoding.UTF8.GetBytes(value), null, null));

    /// <param name="fileName">The field's name with the ending ".dat" when none is given.</param>
    public void Add(string name, byte[] value, string? fileName = null, string contentType = "application/octet-stream") =>
        fields.Add(new(name, value, fileName ?? name + ".dat", contentType));

    /// <summary>The body to post, with its type.</summary>
    public HttpContent ToContent()
    {
        if (!fields.Exists(field => field.FileName is not null))
            return new FormUrlEncodedContent(fields.Select(field => KeyValuePair.Create(field.Name, Encoding.UTF8.GetString(field.Value))));

        string boundary = "form-" + Guid.NewGuid().ToString("N");
        var body = new MemoryStream();
        foreach (var field in fields)
        {
            body.Write(Encoding.UTF8.GetBytes($"--{boundary}\r\nContent-Disposition: form-data; name=\"{Quoted(field.Name)}\""));
            if (field.FileName is not null)
                body.Write(Encoding.UTF8.GetBytes($"; filename=\"{Quoted(field.FileName)}\"\r\nContent-Type: {field.ContentType}"));
            body.Write("\r\n\r\n"u8);
            body.Write(field.Value);
            body.Write("\r\n"u8);
        }
        body.Write(Encoding.UTF8.GetBytes($"--{boundary}--\r\n"));
        return new ByteArrayContent(body.GetBuffer(), 0, (int)body.Length)
        {
            Headers = { ContentType = new MediaTypeHeaderValue("multipart/form-data") { Parameters = { new("boundary", boundary) } } },
        };
    }

    /// <summary>A name cannot end its quotes or its line, as browsers write it.</summary>
    static string Quoted(string name) => name.Replace("\"", "%22").Replace("\r", "%0D").Replace("\n", "%0A");
}
