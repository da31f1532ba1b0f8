using Scripting;

namespace Client.Script;

/// <summary>A network message with a payload built by a script. Nothing here uses it: it is kept for older games.</summary>
public sealed class MsgPacket
{
    public ushort id;
    public int seq;
    public ushort errno;
    public LuaStringBuffer? data;
}
