using Client.Core;
using Client.Script;
using Host;
using Host.Tests;
using Scripting;

namespace Client.Tests.Platform;

/// <summary>The client on the desktop's host, with an open Lua state. Scripts note what they hear with "hear(...)".</summary>
sealed class Scripts : IDisposable
{
    readonly LuaScriptMgr scripts = LuaScriptMgr.Instance;
    readonly List<string> log = [];

    public TestHost Host { get; }
    public string[] Log => [.. log];
    /// <summary>What scripts have noted since the last look, the arguments joined by commas.</summary>
    public string[] Heard => scripts.DoString("local all = heard heard = {} return table.concat(all, '\\n')")![0] is string { Length: > 0 } text ? text.Split('\n') : [];

    public Scripts(HostSettings? settings = null)
    {
        Host = new TestHost(settings);
        Util.Initpath();
        scripts.lua.OnError = error => Assert.Fail(error);
        EbonEngine.Log.Received += (text, _, _) => log.Add(text);
        Run("""
            heard = {}
            function hear(...)
                local words = {}
                for i = 1, select('#', ...) do words[i] = tostring((select(i, ...))) end
                heard[#heard + 1] = table.concat(words, ',')
            end
            """);
    }

    public void Run(string text) => scripts.DoString(text);

    /// <summary>A handle to a function that notes its arguments behind a name.</summary>
    public LuaFunction Hearing(string name)
    {
        Run($"function {name}(...) hear('{name}', ...) end");
        return scripts.GetLuaFunction(name);
    }

    public void Dispose()
    {
        scripts.Destroy();
        Host.Dispose();
    }
}
