using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Client.Net;

namespace Client.Update;

/// <summary>The JSON part of a configuration server's reply. Numbers may be given as strings.</summary>
public class MobileJsonTable
{
    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true, NumberHandling = JsonNumberHandling.AllowReadingFromString, Converters = { new JsonStringEnumConverter() },
    };

    /// <summary>1: configuration error; 2: the server could not build the file list. Anything else is success.</summary>
    public int status;
    /// <summary>The listed files are archives to unpack.</summary>
    public FileType zip_mode;
    public DiffFileList? diff_file_list;
    public string remote_file_md5 = "", remain_file_md5 = "";
    public int remote_file_size, remain_file_size;
    public List<LevelPack> level_pack_list = [];

    public static MobileJsonTable Parse(string json)
    {
        var reply = JsonNode.Parse(json)?.AsObject() ?? throw new JsonException("the reply has no JSON object");
        foreach (string missing in reply.Where(static member => member.Value is null).Select(static member => member.Key).ToArray()) reply.Remove(missing);
        if (reply["diff_file_list"] is not JsonObject files || !files.ContainsKey("list")) reply.Remove("diff_file_list");
        else if (files["list"] is JsonArray { Count: 0 }) files["list"] = new JsonObject(); // some servers write an empty object this way
        reply.Remove("level_pack_list");
        var table = reply.Deserialize<MobileJsonTable>(options)!;
        if (table.remote_file_size < 0 || table.remain_file_size < 0) throw new JsonException("a size is negative");
        if (table.diff_file_list?.Measure() == false) throw new JsonException("the list of files is damaged");
        return table;
    }
}
