using Scripting;

namespace Client.Script;

/// <summary>A message with its bytes as a script made them.</summary>
public sealed class MsgPacket
{
    public ushort id;
    public int seq;
    public ushort errno;
    public LuaStringBuffer? data;
}
