using System.Security.Cryptography;
using System.Text;

namespace Client.Core;

/// <summary>
/// Maps resource names to the obfuscated names under which a package may ship its files. The map file is named after the MD5 of
/// the package name, and is loaded once, before the first packaged file is read.
/// </summary>
static class NameMap
{
    static Dictionary<string, string?>? resConfuseDirMap;
    /// <summary>Whether the map file has been searched for, and whether it exists.</summary>
    public static bool isCheckConfuse, isConfuse;

    public static void Forget()
    {
        resConfuseDirMap = null;
        isCheckConfuse = isConfuse = false;
    }

    /// <summary>The name under which the package holds a file, and whether that differs from the given one.</summary>
    public static string HandlePath(string path, out bool isNewPath)
    {
        JLog.Log("HandlePath  in " + path);
        if (!isCheckConfuse && resConfuseDirMap is null) FindNameMap();
        JLog.Log("isConfuse:" + isConfuse + " resConfuseDirMap == null?" + (resConfuseDirMap is null));

        string name = path;
        if (isConfuse && resConfuseDirMap is not null)
        {
            string key = path.Replace('\\', '/');
            if (key.StartsWith('/')) key = key[1..];
            name = resConfuseDirMap.GetValueOrDefault(key) ?? path;
        }
        isNewPath = name != path;
        JLog.Log("HandlePath ret " + name);
        return name;
    }

    /// <summary>The path of a packaged file, without name mapping.</summary>
    public static string GetReadOnlyConfuseJsonPath(string url) => Locations.PackageFolder + Locations.Normalize(url);

    static void FindNameMap()
    {
        JLog.Log("HandlePath  init ");
        isCheckConfuse = true;
        string packageName = Ebon3DHelper.getPackageName() ?? "";
        JLog.Log("packageName:" + packageName);
        string map = GetReadOnlyConfuseJsonPath(Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(packageName))));
        JLog.Log("resJsonPath  " + map);
        if (!File.Exists(map))
        {
            JLog.Log("File.not Exists");
            JLog.Log("提示：找不到对应的混淆资源映射文件，如果这是一个混淆包，请检查包名是否被改了,当前用于计算MD5值的包名为 {0}", packageName);
            return;
        }
        JLog.Log("File.Exists");
        isConfuse = true;
        try
        {
            resConfuseDirMap = JsonHelper.ToObjectByPath<Dictionary<string, string?>>(map);
            JLog.Log("resConfuseDirMap.Count:" + resConfuseDirMap?.Count);
        }
        catch (Exception e)
        {
            JLog.LogError("the map of changed file names is damaged: {0}", e.Message);
        }
    }
}
