using Client.Core;
using Client.Start;
using EbonEngine;

namespace Host;

/// <summary>
/// What the program starts with: a camera, which the start component gives the main component, and the object that hears
/// the host's messages. Everything else is the game's.
/// </summary>
public static class FirstScene
{
    public static void Build()
    {
        GameLayers.SetNames();
        new GameObject("Main Camera") { Tag = "MainCamera" }.Add<Camera>();
        new GameObject("GameMain") { KeptAcrossScenes = true };
        new GameObject("Start").Add<MainStart>();
    }
}
