using Actor.Tests;
using EbonEngine;

namespace World.Tests;

/// <summary>The whole client on the game in tests/Pictures/meadow, which starts in fair weather.</summary>
static class Meadow
{
    public static void Play(Action<ModelGame> job, bool openGl = false) => ModelGame.Play(job, openGl, "tests/Pictures/meadow");

    /// <summary>Stops the game's own breeze and taps, and gives scripts "hear(...)" and the managers by short names.</summary>
    public static void TakeOver(this ModelGame game) => game.Run("""
        heard = {}
        function hear(...)
            local words = {}
            for i = 1, select('#', ...) do words[i] = tostring((select(i, ...))) end
            heard[#heard + 1] = table.concat(words, ',')
        end
        require("meadow").breeze = function() end
        rain, snow, grass, input = RainManager.GetInstance(), SnowManager.GetInstance(), GrassManager.GetInstance(), InputEventManager.GetInstance()
        input.onClick, input.onDrag = nil, nil
        grass:ChangeNewScene()
        """);

    /// <summary>The objects of that name, active or not.</summary>
    public static Transform[] All(string name) => [.. GameObject.FindAll<Transform>(includeInactive: true).Where(found => found.Name == name)];
}
