using Client.Core;

namespace Client.Script;

// Developer commands. Each takes the words of a command line, starting with the command's name.
public sealed partial class LuaScriptMgr
{
    public void SendGMmsg(params string[] words)
    {
        Debugger.Log("SendGMmsg");
        string message = "";
        foreach (string word in words.Skip(1))
        {
            Debugger.Log(word);
            message += " " + word;
        }
        CallLuaFunction("GMMsg", message);
    }

    public void PrintLua(params string[] words)
    {
        if (words.Length == 2) CallLuaFunction("PrintLua", words[1]);
        else Debugger.Log("PrintLua [ModuleName]");
    }
}
