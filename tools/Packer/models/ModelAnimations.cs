using System.Text.Json;
using EbonEngine;
using static Client.Res.SplitClips;

namespace Packer;

/// <summary>
/// The clips of one skeleton and their controller. A split set puts each clip in its own bundle, which the client loads when the clip
/// is first played. The controller then holds placeholders, and "animinfo" lists the clips' bundles.
/// </summary>
sealed class ModelAnimations
{
    readonly ModelFolder folder;
    readonly SourceLine line;
    readonly bool isSplit;

    public ModelAnimations(ModelFolder folder, SourceLine line)
    {
        this.folder = folder;
        this.line = line;
        var words = folder.OptionsOf(line);
        if (!words.Option("on")) throw line.Error("'animations' lacks 'on' and a skeleton");
        Skeleton = folder.Find("skeleton", words.Text("the skeleton"), line);
        isSplit = words.Option("split");
        words.End();
        foreach (var child in line.Children) Add(child, mayBorrow: true);
        if (Clips.Count == 0) throw line.Error("it has no clips");
    }

    public SourceLine Skeleton { get; }
    /// <summary>The clips, as lines of a bundle source. The first is the default state.</summary>
    public List<SourceLine> Clips { get; } = [];

    string Name => line.Values[0];

    void Add(SourceLine child, bool mayBorrow)
    {
        if (child is { Key: "clips", Values: [var other] })
        {
            child.CheckRead();
            if (!mayBorrow) throw child.Error("animations that lend their clips cannot borrow any");
            foreach (var borrowed in folder.Find("animations", other, child).Children) Add(borrowed, mayBorrow: false);
            return;
        }
        if (child.Key != "clip") throw child.Error("animations have lines 'clip NAME SECONDS' and 'clips OTHER'");
        string name = folder.ArgumentsOf(child).Text("a name");
        ModelFolder.CheckFileName(name, child);
        if (name.Contains(PlaceholderSuffix)) throw child.Error($"the client plays no clip whose name contains '{PlaceholderSuffix}'");
        if (Clips.Exists(clip => clip.Values[0] == name)) throw child.Error($"there is a clip '{name}' already");
        Clips.Add(ModelFolder.Reword(child, ["clip", .. child.Values, "on", Skeleton.Values[0]]));
    }

    /// <summary>The name of the controller state that plays a clip. A placeholder has the state name of the clip that replaces it.</summary>
    public static string StateOf(string clip) => clip.EndsWith(PlaceholderSuffix, StringComparison.Ordinal) ? clip[..^PlaceholderSuffix.Length] : clip;

    public AnimationClip[] Build(BundleRecipe recipe) => [.. Clips.Select(clip => Build(recipe, clip))];

    /// <summary>A model's only children are its bones, so any other target is an error.</summary>
    AnimationClip Build(BundleRecipe recipe, SourceLine clip)
    {
        var bones = recipe.Skeleton(Skeleton.Values[0], clip);
        foreach (var target in clip.Children)
            if (target.Key != "self" && bones.Find(target.Key) < 0) throw target.Error($"the skeleton has no bone '{target.Key}'");
        return recipe.Find<AnimationClip>(clip.Values[0], clip);
    }

    public IEnumerable<ModelBundle> Bundles()
    {
        if (!isSplit) return [new(folder.BundleOf(Name), line, [Skeleton, .. Clips], recipe => WithController(Build(recipe)))];
        var clips = Clips.Select(clip => new ModelBundle(BundleOf(clip), clip, [Skeleton, clip], recipe => [Build(recipe, clip)]));
        // The controller is built without the clips' lines, but must be built again when a borrowed one changes.
        return [new(folder.BundleOf(Name), line, [.. Clips], _ => SplitController()), .. clips];
    }

    public EngineObject[] WithController(AnimationClip[] clips) => [new AnimatorController(Name, clips), .. clips];

    string BundleOf(SourceLine clip) => folder.BundleOf($"{Name}/{clip.Values[0]}");

    EngineObject[] SplitController()
    {
        AnimatorState[] states = [.. Clips.Select(static clip => clip.Values[0])
            .Select(static name => new AnimatorState(name, new AnimationClip(name + PlaceholderSuffix, 1, PlayMode.Hold, [])))];
        var paths = Clips.ToDictionary(static clip => clip.Values[0], clip => BundleOf(clip) + BundleLibrary.Extension);
        return
        [
            new AnimatorController(Name, new AnimatorLayer("Base", states)),
            .. states.Select(static state => state.Clip!),
            new TextAsset("animinfo", JsonSerializer.SerializeToUtf8Bytes(paths)),
        ];
    }
}
