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

    /// <summary>
    /// With the library's own functions, the loop over the players repeats one of them for ever as soon as the JIT compiler gives up on it.
    /// </summary>
    [Theory]
    [InlineData("for id, player in pairs(players) do", "end")]
    [InlineData("for id, player in next, players do", "end")]
    [InlineData("table.foreach(players, function(id, player)", "end)")]
    public void A_loop_over_a_table_ends_also_when_the_compiler_gives_up_on_it(string begin, string end)
    {
        using var script = new Script();
        // New code each time, since the compiler gives up only once, and not always in the middle of the loop.
        for (int attempt = 0; attempt < 8; attempt++) script.Run($$"""
            local native, random = debug.getinfo, math.random
            local players, count = {}, 0
            local function walk(player)
              while player.way[1] do
                player.x = player.x + 0.016
                if player.x <= 1 then return end
                table.remove(player.way, 1)
                player.x = 0
              end
            end
            local function ride(player)
              native(1, "S")
              if player.rides then native(1, "l") end
            end
            local function leave(id) players[id], count = nil, count - 1 end
            local function update(now)
              local passes = 0
              {{begin}}
                passes = passes + 1
                if passes > 99 then error "the loop does not end" end
                if now > player.heard + 300 then leave(id)
                elseif player.is_shown then walk(player) ride(player) walk(player) end
              {{end}}
            end
            for now = 1, 24000 do
              if now % 7 == 0 and count < 12 then
                local id = random(1000, 60000)
                if not players[id] then players[id], count = { heard = now, x = 0, way = {} }, count + 1 end
              end
              if now % 5 == 0 then
                for _, player in pairs(players) do
                  if random() < 0.5 then player.heard, player.is_shown, player.rides, player.way = now, true, random() < 0.3, { 1, 2 } end
                end
              end
              update(now)
            end
            """);
    }
}
