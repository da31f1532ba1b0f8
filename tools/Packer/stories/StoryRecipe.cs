/*
 * Turns a story into one tree of object lines. Expand copies the cast first and records each copy
 * with its path, then builds the cutscenes, because shots and tracks look up their actors in that
 * record as they are read. Each cutscene stores its length in a shared field before its children
 * are read, and the times of its items are checked against it. AddItem reads the words of an item
 * in a fixed order: the time, then what Item takes for that kind, then an optional name. Mistakes
 * are thrown as errors on the story line that holds them.
 */
using System.Globalization;
using Client.Cutscenes;
using EbonEngine;

namespace Packer;

/// <summary>
/// Expands a "story" into the lines of an object: its cast as written, the UI trigger, and one child per cutscene that holds the shots
/// and tracks, with an object for each timeline item.
/// </summary>
sealed class StoryRecipe(Palette palette, BundleRecipe bundle)
{
    const string Unbound = "none", GuiTrigger = CinemaEffectsControl.GuiTriggerName;
    /// <summary>
    /// Only used in the error for an unknown item, so it has to be kept in step with the cases of
    /// Item by hand.
    /// </summary>
    const string ItemKinds = "move, turn, play, sound, silence, show, hide, parent or the class of an event";

    /// <summary>The cast by name and by path. If two share a name, the first wins.</summary>
    readonly Dictionary<string, (string Path, SourceLine Line)> cast = [];
    string storyName = "";
    float duration;

    public SourceLine Expand(string name, SourceLine story)
    {
        storyName = name;
        var root = story.WithWords("object", name);
        // The cast goes in before any cutscene, wherever the story lists it, so a cutscene can
        // refer to an object written further down.
        foreach (var line in story.Children.Where(static line => line.Key != "cutscene")) AddCast(line, root, "");
        // Without a GuiTrigger in the cast an empty one is added, so tracks can refer to it in any
        // story.
        if (!cast.ContainsKey(GuiTrigger)) AddCast(story.WithWords("object", GuiTrigger), root, "");

        int number = 0;
        foreach (var line in story.Children.Where(static line => line.Key == "cutscene")) AddCutscene(line, root, OlvistaMgr.NameOfCutscene(++number));
        return root;
    }

    /// <summary>Copies a line. A "camera" becomes an object with a camera that only shots enable.</summary>
    void AddCast(SourceLine line, SourceLine parent, string parentPath)
    {
        if (line.Key is not ("object" or "camera"))
        {
            parent.Add(line);
            return;
        }
        string name = new ArgumentReader(line, palette).Text("a name"), path = parentPath + name;
        var copy = parent.Add(line.WithWords(["object", .. line.Values]));
        cast.TryAdd(name, (path, copy));
        // For a top-level object the path equals the name, so this line gives it the bare name
        // even if a nested object took it earlier. With hall/lamp first and a top-level lamp after
        // it, "lamp" means the second, while "hall/lamp" still finds the first.
        cast[path] = (path, copy);
        foreach (var child in line.Children) AddCast(child, copy, path + "/");
        // Comes after the children are copied, so a Camera component that the story writes is
        // reused and not doubled. It also puts a Camera on the recorded copy, where Require looks
        // for one.
        if (line.Key == "camera") copy.GetOrAdd(nameof(Camera)).Set("enabled", "no");
    }

    void AddCutscene(SourceLine line, SourceLine root, string name)
    {
        var words = new ArgumentReader(line, palette);
        // Has to be set before the children are read, since AddItem and Action compare their times
        // with it.
        duration = Seconds(words, "its length");
        words.End();
        var cutscene = AddChild(root, line, name);
        cutscene.GetOrAdd(nameof(Cutscene)).Set(nameof(Cutscene.duration), Text(duration));
        foreach (var child in line.Children)
        {
            if (child.Key == "track") AddTrack(child, cutscene);
            else if (child.Key == "shot") AddItem(child, line, cutscene, actor: null);
            else throw child.Error($"a cutscene has no '{child.Key}': shot, track");
        }
    }

    void AddTrack(SourceLine line, SourceLine cutscene)
    {
        var words = new ArgumentReader(line, palette);
        string actor = words.Text("its actor");
        bool isOpen = words.Option("open");
        words.End();
        // The last part of the actor's path names the track, so hero/hand gives "hand". AddChild
        // therefore refuses two tracks of a cutscene whose actors end in the same name.
        var track = AddChild(cutscene, line, Path.GetFileName(actor));
        var group = track.GetOrAdd(nameof(ActorTrackGroup));
        // An open track never reaches Reference, so its actor need not be in the cast: the word
        // only names the track. Its items get a null actor, which turns off the checks in Require
        // and CheckClip.
        if (!isOpen) group.Set("actor", Reference(actor, line));
        foreach (var child in line.Children) AddItem(child, line, track, isOpen ? null : actor);
    }

    /// <param name="actor">Null for an open track, whose actor a script binds later.</param>
    void AddItem(SourceLine line, SourceLine above, SourceLine parent, string? actor)
    {
        var words = new ArgumentReader(line, palette);
        float time = Seconds(words, "the time");
        // An item may start exactly at the end of the cutscene; only a later time is refused.
        if (time > duration) throw line.Error($"the cutscene is over after {Text(duration)} seconds");
        var item = Item(line, words, time, actor);
        item.Set(nameof(TimelineItem.fireTime), Text(time));
        foreach (var field in line.Children) item.Add(field);

        // Counts the earlier lines of the same kind below the same track or cutscene, including
        // those with a name of their own: "move", "move ... as jump", "move" become move1, jump
        // and move3.
        int number = 1 + above.Children.TakeWhile(other => other != line).Count(other => other.Key == line.Key);
        AddChild(parent, line, words.Option("as") ? words.Text("a name") : line.Key + number).Add(item);
        words.End();
    }

    SourceLine Item(SourceLine line, ArgumentReader words, float time, string? actor)
    {
        switch (line.Key)
        {
            case "shot": return With(nameof(Shot), nameof(Shot.shotCamera), Reference(words.Text("a camera"), line));
            case "parent": return With(nameof(SetParentEvent), nameof(SetParentEvent.parent), Reference(words.Text("the parent"), line));
            case "show" or "hide": return With(nameof(SetActiveEvent), nameof(SetActiveEvent.active), YesOrNo(line.Key == "show"));
            case "move": return Action(nameof(MoveAction), line, words, time);
            case "turn": return Action(nameof(TurnAction), line, words, time);
            case "sound" or "silence":
                Require(actor, nameof(AudioSource), line);
                return With(nameof(SoundEvent), nameof(SoundEvent.play), YesOrNo(line.Key == "sound"));
            case "play":
                string clip = words.Text("a clip");
                CheckClip(actor, clip, line);
                var play = With(nameof(PlayClipEvent), nameof(PlayClipEvent.clip), clip);
                if (words.Option("fade")) play.Set(nameof(PlayClipEvent.fadeTime), Text(Seconds(words, "the fade")));
                return play;
        }
        // Any other keyword is taken as the name of a class, which must derive from ActorEvent.
        // Its fields come only from the lines below the item, which AddItem copies.
        var type = ObjectTypes.Find(line.Key);
        if (type?.IsAssignableTo(typeof(ActorEvent)) != true) throw line.Error($"a track has no '{line.Key}': {ItemKinds}");
        if (type.IsAssignableTo(typeof(ImageEffectEvent))) Require(actor, nameof(Camera), line);
        if (type.IsAssignableTo(typeof(GuiEvent)) && actor is not (null or GuiTrigger)) throw line.Error($"'{line.Key}' belongs on the track of {GuiTrigger}");
        return line.WithWords(line.Key);

        SourceLine With(string component, string field, string value)
        {
            var item = line.WithWords(component);
            item.Set(field, value);
            return item;
        }
    }

    SourceLine Action(string component, SourceLine line, ArgumentReader words, float time)
    {
        float seconds = Seconds(words, "its length");
        // The tolerance absorbs rounding in the sum of two floats. In a cutscene of 10 seconds, a
        // move at 8 may last 2 seconds, but 2.5 would end at 10.5 and is refused.
        if (time + seconds > duration + 0.001f) throw line.Error($"the cutscene is over after {Text(duration)} seconds");
        var to = words.Triple("the target");
        var item = line.WithWords(component);
        item.Set(nameof(TimelineAction.duration), Text(seconds));
        // A turn gets its target through the same field name, so TurnAction must keep a field
        // called "to" as well.
        item.Set(nameof(MoveAction.to), Text(to.X), Text(to.Y), Text(to.Z));
        item.Set(nameof(TimelineAction.smooth), YesOrNo(words.Option("smooth")));
        return item;
    }

    void Require(string? actor, string component, SourceLine line)
    {
        // Looks only at components directly on the actor's own line, not at those of its children.
        // An actor whose whole word is no key of the cast, such as "none" or a path into a model,
        // passes unchecked.
        if (actor is not null && cast.TryGetValue(actor, out var member) && !member.Line.Children.Any(child => child.Key == component))
            throw line.Error($"'{actor}' has no {component}");
    }

    /// <summary>Only for a cast member: which clips a model has is known when a script binds it.</summary>
    void CheckClip(string? actor, string clip, SourceLine line)
    {
        if (actor is null || !cast.TryGetValue(actor, out var member)) return;
        if (Find(member.Line, nameof(Animator)) is not { } animator) throw line.Error($"'{actor}' has no {nameof(Animator)}");
        // Without exactly one controller value there is no list of clips to compare with, so the
        // clip is accepted as written.
        if (Find(animator, "controller") is not { Values: [var name] } field) return;
        string[] states = [.. bundle.Find<AnimatorController>(name, field).Clips.Select(static one => ModelAnimations.StateOf(one.Name))];
        if (!states.Contains(clip)) throw line.Error($"'{actor}' has no animation '{clip}': {string.Join(", ", states)}");
    }

    /// <summary>The first line with that key, at any depth.</summary>
    static SourceLine? Find(SourceLine above, string key) =>
        above.SearchedChildren.FirstOrDefault(child => child.Key == key)
        ?? above.SearchedChildren.Select(child => Find(child, key)).FirstOrDefault(static found => found is not null);

    /// <summary>The path from the story's root, so that a track or an item of the same name cannot be mistaken for the object.</summary>
    string Reference(string word, SourceLine line)
    {
        if (word == Unbound) return word;
        // Only the first part has to be in the cast; the rest is appended unchecked, so it can
        // lead into a model. In the story "intro" with hall/lamp in its cast, "lamp/bulb" becomes
        // intro/hall/lamp/bulb.
        string first = word.Split('/')[0];
        if (!cast.TryGetValue(first, out var member)) throw line.Error($"the story has no object '{first}'");
        return $"{storyName}/{member.Path}{word[first.Length..]}";
    }

    /// <summary>Scripts address what they bind by its path, so names must differ.</summary>
    static SourceLine AddChild(SourceLine parent, SourceLine line, string name) =>
        parent.Children.Any(child => child is { Key: "object", Values: [var taken, ..] } && taken == name)
            ? throw line.Error($"'{name}' is there already")
            : parent.Add(line.WithWords("object", name));

    static float Seconds(ArgumentReader words, string what) => words.Number(what) is >= 0 and var seconds
        ? seconds
        : throw words.Error($"{what} must not be negative");
    /// <summary>
    /// Invariant, so that 1.5 is not written as "1,5" on a machine whose culture uses a decimal
    /// comma.
    /// </summary>
    static string Text(float number) => number.ToString(CultureInfo.InvariantCulture);
    static string YesOrNo(bool value) => value ? "yes" : "no";
}
