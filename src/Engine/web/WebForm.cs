using System.Globalization;
using System.Text;

namespace EbonEngine;

/// <summary>
/// Form fields to post, in the order in which they were added. Any binary field makes it a multipart form. A request reads its
/// form on a worker thread, so do not modify a form after posting it.
/// </summary>
public sealed class WebForm
{
    readonly List<Field> fields = [];
    readonly record struct Field(string Name, byte[] Value, string? FileName, string? ContentType, string? Path = null)
    {
        public byte[] Content => Path is null ? Value : File.ReadAllBytes(Path);
    }

    public void Add(string name, string value) => fields.Add(new(name, Encoding.UTF8.GetBytes(value), null, null));

    /// <param name="fileName">Defaults to the field's name plus ".dat".</param>
    public void Add(string name, byte[] value, string? fileName = null, string contentType = "application/octet-stream") =>
        fields.Add(new(name, value, fileName ?? name + ".dat", contentType));

    /// <summary>Adds a binary field whose file is read when the form is sent.</summary>
    public void AddFile(string name, string path, string? fileName = null, string contentType = "application/octet-stream") =>
        fields.Add(new(name, [], fileName ?? name + ".dat", contentType, path));

    /// <summary>Encodes the form, with the matching content type.</summary>
    public RequestBody ToBody() => fields.Exists(static field => field.FileName is not null) ? AsMultipart() : AsUrlEncoded();

    RequestBody AsUrlEncoded()
    {
        var line = new FormUrlEncodedContent(fields.Select(static field => KeyValuePair.Create(field.Name, Encoding.UTF8.GetString(field.Value))));
        return new(line.ReadAsByteArrayAsync().Result, "application/x-www-form-urlencoded");
    }

    RequestBody AsMultipart()
    {
        string boundary = new string('-', 27) + DateTime.Now.Ticks.ToString("x", CultureInfo.InvariantCulture);
        var body = new MemoryStream();
        foreach (var field in fields)
        {
            Write($"\r\n--{boundary}\r\nContent-Disposition: form-data; name=\"{Quoted(field.Name)}\"");
            if (field.FileName is not null) Write($"; filename=\"{Quoted(field.FileName)}\"\r\nContent-Type: {OneLine(field.ContentType!)}");
            Write("\r\n\r\n");
            body.Write(field.Content);
        }
        Write($"\r\n--{boundary}--\r\n");
        return new(body.ToArray(), "multipart/form-data; boundary=" + boundary);

        void Write(string text) => body.Write(Encoding.UTF8.GetBytes(text));
    }

    /// <summary>Escapes quotes and line breaks as browsers do, to prevent header injection.</summary>
    static string Quoted(string name) => OneLine(name).Replace("\"", "%22");
    static string OneLine(string text) => text.Replace("\r", "%0D").Replace("\n", "%0A");
}
