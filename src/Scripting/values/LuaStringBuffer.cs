namespace Scripting;

/// <summary>The raw bytes of a Lua string, zero bytes included. Two buffers are equal only when they are the same object.</summary>
public sealed class LuaStringBuffer
{
    public byte[]? buffer;

    public LuaStringBuffer(byte[]? bytes) => buffer = bytes;
    public LuaStringBuffer(nint source, int length)
    {
        buffer = new byte[length];
        System.Runtime.InteropServices.Marshal.Copy(source, buffer, 0, length);
    }
}
