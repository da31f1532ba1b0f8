using System.Globalization;

namespace Scripting.Tests;

public sealed class CompilerTests
{
    /// <summary>Without free address space, the first loop that the JIT tries to compile costs microseconds per iteration.</summary>
    [Fact]
    public void There_is_room_for_machine_code_around_the_lua_library()
    {
        using var state = new LuaState();
        var used = File.ReadLines("/proc/self/maps").Select(static line => (
            From: long.Parse(line.AsSpan(0, line.IndexOf('-')), NumberStyles.HexNumber),
            To: long.Parse(line.AsSpan(line.IndexOf('-') + 1, line.IndexOf(' ') - line.IndexOf('-') - 1), NumberStyles.HexNumber),
            File: line)).ToArray();
        long library = used.First(static range => range.File.Contains("libluajit")).From, reach = 1L << 30;
        long taken = used.Sum(range => Math.Max(0, Math.Min(range.To, library + reach) - Math.Max(range.From, library - reach)));
        Assert.InRange(2 * reach - taken, 256 << 20, 2 * reach);
    }
}
