using System.Numerics;
using Client.Script;
using EbonEngine;
using Pictures;

namespace Render.Tests;

/// <summary>Samples the image of <see cref="GroundGallery"/>'s terrace by world positions.</summary>
static class GroundView
{
    public static Viewer Open(Action build) => new(build, 320, 180);

    /// <summary>The pixel at which the main camera sees a world position.</summary>
    public static Color32 At(this Viewer view, Vector3 place)
    {
        var spot = Camera.Main!.WorldToViewport(place);
        return view[spot.X, 1 - spot.Y];
    }

    public static void AssertClose(Color32 expected, Color32 actual, int tolerance = 8) => Assert.True(
        Math.Max(Math.Abs(expected.R - actual.R), Math.Max(Math.Abs(expected.G - actual.G), Math.Abs(expected.B - actual.B))) <= tolerance,
        $"{actual}, not {expected}");

    /// <summary>A Lua state that knows all classes, on an engine that records its draws.</summary>
    public static Scripts OpenScripts()
    {
        var scripts = new Scripts();
        nint state = LuaScriptMgr.Instance.GetL();
        LuaBinder.register_over = false;
        LuaBinder.BindFirst(state);
        LuaBinder.Bind(state);
        LuaBinder.RegisterAll();
        return scripts;
    }
}
