using Client.Core;
using Client.Start;
using EbonEngine;

namespace Host;

/// <summary>
/// Builds the initial scene: the main camera, the object that receives host messages, and <see cref="MainStart"/>, which adds the
/// main component to the camera.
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
