using EbonEngine;

namespace Client.Diag;

/// <summary>
/// The handling times of recent network messages, as a chain with one list per frame that had any. Nothing here uses it: it is kept for older games.
/// </summary>
static class ProtocalMarker
{
    public readonly record struct ProtocalInfo(int frame, double timeUse, string name);

    public sealed class ProtocalList
    {
        public readonly List<ProtocalInfo> list = [];
        public double totalUse;
        public int frame = -1;
        public ProtocalList? next;
    }

    /// <summary>How many frames the chain may span.</summary>
    public static int maxFramSave = 300;
    public static ProtocalList? firstProtocal, lastProtocal;

    public static void Add(string name, double timeUse)
    {
        Check();
        if (lastProtocal!.frame != Time.Frame) lastProtocal = lastProtocal.next = new() { frame = Time.Frame };
        lastProtocal.list.Add(new(Time.Frame, timeUse, name));
        lastProtocal.totalUse += timeUse;
    }

    /// <summary>Starts the chain, or drops its oldest list when it spans too many frames.</summary>
    public static void Check()
    {
        if (firstProtocal is null || lastProtocal is null) firstProtocal = lastProtocal = new() { frame = Time.Frame };
        if (lastProtocal.frame - firstProtocal.frame > maxFramSave) firstProtocal = firstProtocal.next;
    }
}
