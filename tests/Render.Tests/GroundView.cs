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
        var spot = Camera.Main!.WorldToScreen(place);
        return view[spot.X / Screen.Width, 1 - spot.Y / Screen.Height];
    }

    /// <summary>Gives the traveller on the right this alpha, with a transparent render queue as a fade does, and steps a frame.</summary>
    public static void Fade(this Viewer view, float alpha, int queue = 3000)
    {
        foreach (var part in GameObject.FindAll<MeshRenderer>())
        {
            if (part.GameObject.Layer != GroundGallery.CastingLayer) continue;
            part.Material!.RenderQueue = queue;
            part.Material.Color = part.Material.Color with { A = alpha };
        }
        view.Step();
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
