/*
 * Runs Lua text through RunSandboxed and checks both outcomes: a table of the globals the chunk
 * has set, or null with an error message. After a run the tests also look at the surrounding Lua
 * state through DoString, since its globals, string methods and memory must not suffer from the
 * chunk.
 */
using Scripting;

namespace Update.Tests;

/// <summary>The sandbox for Lua from a server: it can fill a table, and no more.</summary>
public sealed class ConfinedScriptTests : IDisposable
{
    readonly LuaState lua = new();
    public void Dispose() => lua.Dispose();

    [Fact]
    public void A_sandboxed_chunk_fills_a_table_and_sets_no_real_global()
    {
        using var globals = lua.RunSandboxed("MobileTable = { remote_version = 2 * 3, names = { 'a' } } print = 1", "reply", out string? error);
        Assert.Null(error);
        Assert.Equal(6, globals!.Get<LuaTable>("MobileTable")!.Get<int>("remote_version"));
        // The assignment landed in the returned table, so the real global is still nil, which
        // arrives as null.
        Assert.Null(lua.DoString("return MobileTable")![0]);
    }

    [Theory]
    [InlineData("os.exit()")]
    [InlineData("require 'os'")]
    [InlineData("x = ('x'):rep(2)")]
    [InlineData("local s = 'x' while true do s = s .. s end")]
    [InlineData("while true do end")]
    [InlineData("local t = {} for i = 1, 1e9 do t[i] = {} end")]
    [InlineData("function f() return f() end f()")]
    [InlineData("tostring(setmetatable({}, {}))")]
    [InlineData("bytecode")]
    [InlineData("this is no Lua")]
    public void A_chunk_that_leaves_the_sandbox_or_never_ends_is_stopped(string text)
    {
        // A compiled chunk is binary and cannot stand in an attribute, so the word is swapped for
        // one here.
        if (text == "bytecode") text = (string)lua.DoString("return string.dump(function() end, true)")![0]!;
        Assert.Null(lua.RunSandboxed(text, "reply", out string? error));
        Assert.NotEmpty(error!);
        // Strings of one Lua state share a single metatable, so barring string methods for the
        // chunk must not take them from others.
        Assert.Equal("XX", lua.DoString("return ('x'):rep(2):upper()")![0]); // the scripts' own strings keep their methods
    }

    [Theory]
    [InlineData(17, "while true do tonumber(s) tonumber(s) end", "time")]
    [InlineData(22, "for i = 1, 2000 do tonumber(s) end", "memory")]
    [InlineData(22, "s = JOINED", "memory")]
    public void Single_steps_on_long_strings_are_stopped_by_the_limits_of_time_and_memory(int doublings, string work, string limit)
    {
        // Doubling '1' 17 times gives 131,072 characters and 22 times 4,194,304. A hundred copies
        // joined in one expression would need about 400 MiB.
        work = work.Replace("JOINED", string.Join("..", Enumerable.Repeat("s", 100)));
        double before = Kilobytes();
        lua.RunSandboxed($"local s = '1' for i = 1, {doublings} do s = s .. s end {work}", "reply", out string? error)?.Dispose();
        Assert.Contains("too much " + limit, error);
        // Growth may reach 100,000 KB. It may also be negative, because a collection can free
        // earlier memory.
        Assert.InRange(Kilobytes() - before, double.MinValue, 100_000);

        double Kilobytes() => Convert.ToDouble(lua.DoString("return collectgarbage('count')")![0]);
    }
}
