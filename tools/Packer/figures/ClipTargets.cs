using EbonEngine;

namespace Packer;

/// <summary>
/// Checks a bundle's clips against the objects that play them, because the engine silently skips a target that it cannot find. Objects
/// that share a clip may differ, so a target is an error only when none of them has it.
/// </summary>
sealed class ClipTargets
{
    readonly record struct Use(AnimationClip Clip, Transform Root, SourceLine Line);

    readonly List<Use> uses = [];
    readonly Dictionary<(AnimationClip Clip, string Path), SourceLine> targetLines = [];

    /// <summary>Records where a target is written. An error in a clip of another bundle is reported at its player's line instead.</summary>
    public void AddTarget(AnimationClip clip, string path, SourceLine line) => targetLines.TryAdd((clip, path), line);

    /// <summary>Records the clips of an Animator or an Animation. Any other component has none.</summary>
    public void AddPlayer(Component player, SourceLine line)
    {
        var clips = player switch
        {
            Animator animator => animator.Controller?.Clips ?? [],
            Animation animation => animation.States.Select(static state => state.Clip!),
            _ => [],
        };
        foreach (var clip in clips) uses.Add(new(clip, player.Transform, line));
    }

    /// <summary>Call when all objects of the bundle are built.</summary>
    public void Check()
    {
        foreach (var users in uses.GroupBy(static use => use.Clip)) Check(users.Key, [.. users]);
    }

    void Check(AnimationClip clip, Use[] users)
    {
        foreach (string path in clip.BonePaths.Concat(clip.ValueTracks.Select(static track => track.Path)))
            if (path.Length > 0 && users.All(use => use.Root.Find(path) is null)) throw Error(path, $"has no '{path}'");
        foreach (var track in clip.ValueTracks)
            if (users.All(use => track.FindTarget(use.Root) is null))
                throw Error(track.Path, $"has no {track.Component}" + (track.Path.Length > 0 ? $" on '{track.Path}'" : ""));

        SourceError Error(string path, string lack) =>
            targetLines.GetValueOrDefault((clip, path), users[0].Line).Error($"'{users[0].Root.Name}' plays the clip '{clip.Name}', but {lack}");
    }
}
