using System.Diagnostics;

namespace Client.Core;

/// <summary>A stack trace on one line, the outermost method first, as in Outer()->Inner().</summary>
static class CallChain
{
    public static string Of(StackTrace trace)
    {
        const string leftOut = "ResponseWrite,ResponseWriteError,";
        string chain = "";
        foreach (var frame in trace.GetFrames())
        {
            if (frame.GetILOffset() == StackFrame.OFFSET_UNKNOWN) break;
            string name = frame.GetMethod()?.Name ?? "";
            if (!leftOut.Contains(name)) chain = name + "()->" + chain;
        }
        return chain.TrimEnd('-', '>');
    }
}
