/*
 * Checks path requests that a Lua script makes on a map of two islands, with and without jumps
 * between them. Each test opens a ScriptedMap, runs Tables to define the jump data and ask, adds
 * its own calls, and lets WaitFor step the map until the callbacks have filled answers. Answers
 * are compared as text, in the order in which the callbacks ran.
 */
namespace World.Tests;

[TestClass(DisableParallelization = true)]
public sealed class RouteTests
{
    /// <summary>Two islands; the first jump leads from one to the other, the second one back.</summary>
    const string Islands = """
        .....#.....
        .....#.....
        .....#.....

        11111022222
        11111022222
        11111022222
        """;

    /// <summary>
    /// Lua that each test puts before its own lines. Its ask turns an answer into one string, the
    /// found flag followed by the path's elements from index 0 to length - 1, and takes a missing
    /// range as 0.
    /// </summary>
    const string Tables = """
        local function jump(x1, z1, x2, z2, special)
            return { IsSpecialJump = special, StartPoint = Vector3.New(x1, 0, z1), EndPoint = Vector3.New(x2, 0, z2), PointEffect = "", ContinuesPoint = {} }
        end
        local function leg(x1, z1, x2, z2, kind)
            return { start_point = { x = x1, z = z1 }, end_point = { x = x2, z = z2 }, move_type = kind, way_config = 9 }
        end
        jumps = { jump(4, 1, 6, 1, false), "no jump", jump(10, 2, 0, 2, true) }
        weights = { [1] = { [4] = { weight = 2, path_list = { leg(4, 1, 6, 1, 2) } } }, [3] = { [6] = { weight = 10, path_list = { leg(10, 2, 0, 2, 3) } } } }
        areas = { [1] = { [2] = { { sindex = 1, eindex = 1, weight = 2 } } },
                  [2] = { [1] = { { sindex = 2, eindex = 2, weight = 0 }, { sindex = 3, eindex = 3, weight = 10 } } } }
        answers = {}
        function ask(x1, y1, x2, y2, range)
            map:FindPathListAsync(Vector2.New(x1, y1), Vector2.New(x2, y2), range or 0, function(found, path, length, last)
                local text = tostring(found)
                for i = 0, length - 1 do text = text .. " " .. tostring(path[i]) end
                answers[#answers + 1] = text
            end)
        end

        """;

    [Fact]
    public void A_route_walks_to_the_jump_takes_it_and_walks_on()
    {
        using var map = new ScriptedMap(Islands);
        map.Run(Tables + "map:InitSceneJumps(jumps, weights, areas) ask(0, 1, 9, 1) ask(9, 1, 1, 1) ask(5, 0, 9, 1)");
        map.WaitFor("#answers == 3");
        Assert.Equal("true [0,1 ... 4,1 ... MOVE] [4,1 ... 6,1 ... CONTINUESJUMP] [6,1 ... 9,1 ... MOVE] [10,2 ... 0,2 ... SPECIALJUMP]",
            map.Run("return answers[1]"));
        Assert.StartsWith("true [9,1 ... 10,2 ... MOVE] [10,2 ... 0,2 ... SPECIALJUMP]", (string)map.Run("return answers[2]")!);
        // The start 5,0 lies in the blocked column between the islands.
        Assert.Equal("false", map.Run("return answers[3]"));
    }

    [Fact]
    public void A_jump_weight_without_legs_still_connects_its_areas()
    {
        using var map = new ScriptedMap(Islands);
        // Without path_list the route is still found, but no leg of its own joins 4,1 to 6,1.
        map.Run(Tables + "weights[1][4].path_list = nil map:InitSceneJumps(jumps, weights, areas) ask(0, 1, 9, 1)");
        map.WaitFor("#answers == 1");
        Assert.StartsWith("true [0,1 ... 4,1 ... MOVE] [6,1 ... 9,1 ... MOVE]", (string)map.Run("return answers[1]")!);
    }

    [Fact]
    public void A_range_that_is_no_distance_asks_for_the_end_itself()
    {
        using var map = new ScriptedMap(Islands);
        // In Lua, 0 / 0 is NaN. NaN and -1 lead to the end cell itself, for -1 even where that is
        // also the start, while a range of 1 stops one cell short at 2,0.
        map.Run(Tables + "map:InitSceneJumps(nil, nil, nil) ask(0, 0, 3, 0, 0 / 0) ask(0, 0, 3, 0, -1) ask(1, 1, 1, 1, -1) ask(0, 0, 3, 0, 1)");
        map.WaitFor("#answers == 4");
        Assert.Equal("true [0,0 ... 3,0 ... MOVE]/true [0,0 ... 3,0 ... MOVE]/true [1,1 ... 1,1 ... MOVE]/true [0,0 ... 2,0 ... MOVE]",
            map.Run("return table.concat(answers, '/')"));
    }

    [Fact]
    public void A_new_scene_drops_pending_route_requests()
    {
        using var map = new ScriptedMap(Islands);
        // The first two requests are dropped by the InitSceneJumps that follows each. The last one
        // fails because 9,0 is on the other island and no jumps are set. An answer to a dropped
        // request would show up in the compared text.
        map.Run(Tables + "ask(0, 0, 3, 0) map:InitSceneJumps(nil, nil, nil) ask(0, 0, 2, 0) map:InitSceneJumps(nil, nil, nil) ask(0, 0, 1, 0) ask(0, 0, 9, 0)");
        map.WaitFor("#answers == 2");
        Assert.Equal("true [0,0 ... 1,0 ... MOVE]/false", map.Run("return table.concat(answers, '/')"));
    }

    [Fact]
    public void Invalid_jump_tables_do_not_leave_the_previous_planner_in_place()
    {
        using var map = new ScriptedMap(Islands);
        map.Run(Tables + """
            map:InitSceneJumps(jumps, weights, areas)
            failed = not pcall(map.InitSceneJumps, map, jumps, nil, nil)
            ask(0, 0, 1, 0)
            """);
        map.WaitFor("failed and #answers == 1");
        // The cells 0,0 and 1,0 are open neighbours on one island, so "false" means that the
        // failed call left no planner that could answer.
        Assert.Equal("false", map.Run("return answers[1]"));
    }
}
