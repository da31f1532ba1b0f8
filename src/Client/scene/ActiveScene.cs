using EbonEngine;

namespace Client.World;

/// <summary>The scene that the player is in or switching to.</summary>
static class ActiveScene
{
    /// <summary>Changes when a switch begins, not when it ends. Empty before the first one.</summary>
    public static string? Name => SceneChange.Current.Scene;

    /// <summary>The scene that the installed grid was loaded for. It lags behind <see cref="Name"/>, and not every scene has a grid.</summary>
    public static string? GridOwner { get; set; }

    /// <summary>The parent of loaded scene objects, which scripts set through the scene facade.</summary>
    public static Transform? RootTransform { get => field.OrNull(); set; }
}
