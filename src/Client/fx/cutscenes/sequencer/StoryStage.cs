using Client.Actor;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>
/// The changes that a story's timelines make to actors, sounds and cameras. They go through here so that they can be
/// paused together and undone when the story ends.
/// </summary>
sealed class StoryStage
{
    readonly Stack<Action> undoAtEnd = [], undoAtResume = [];
    readonly HashSet<StoryActor> placed = [], animated = [];
    /// <summary>The sounds that the timelines have started, with the time at which each began.</summary>
    readonly Dictionary<AudioSource, float> sounds = [];
    readonly ShotCameras cameras = new();
    bool isPaused;

    /// <summary>Seconds that the story has played so far, without pauses.</summary>
    public float Elapsed { get; set; }

    public void CutTo(Camera? camera) => cameras.CutTo(camera);

    /// <summary>Called before an actor is moved, turned or given another parent.</summary>
    public void RememberPlacement(StoryActor actor)
    {
        if (actor.Transform is not { } transform || !placed.Add(actor)) return;
        if (actor.Model is { } model)
        {
            model.Placement.LendToStory();
            undoAtEnd.Push(() => actor.Model?.Placement.ReturnFromStory());
            return;
        }
        var parent = transform.Parent;
        var position = transform.LocalPosition;
        var rotation = transform.LocalRotation;
        var scale = transform.LocalScale;
        undoAtEnd.Push(() =>
        {
            bool hadParent = parent is not null;
            if (transform == null || hadParent && (parent == null || parent.IsChildOf(transform))) return;
            transform.SetParent(parent, keepWorld: false);
            transform.LocalPosition = position;
            transform.LocalRotation = rotation;
            transform.LocalScale = scale;
        });
    }

    public void SetActive(StoryActor actor, bool active)
    {
        if (actor.Model is { } model)
        {
            int id = model.GetId();
            undoAtEnd.Push(() => ModelDataManager.Instance.GetModelData(id)?.Body.ShowByStory(null));
            model.Body.ShowByStory(active);
            return;
        }
        if (actor.Transform?.GameObject is not { } go || go.Active == active) return;
        undoAtEnd.Push(() => actor.Transform?.GameObject.Active = !active);
        go.Active = active;
    }

    /// <summary>A model keeps the animation that the game has asked for as its current one, and returns to it afterwards.</summary>
    public void PlayClip(StoryActor actor, string clip, float fadeTime)
    {
        if (actor.Model is { } model)
        {
            if (animated.Add(actor))
            {
                var interrupted = model.Animation.Driver.Playing;
                undoAtEnd.Push(() => actor.Model?.Animation.ReturnFromStory(interrupted));
            }
            model.Animation.Driver.SetAnimateCrossFade(clip, fadeTime, movesPaused: true);
        }
        else if (AnimatorOf(actor) is { } animator)
        {
            var before = animator.CurrentState();
            if (animated.Add(actor) && before.Name.Length > 0) undoAtEnd.Push(() => animator.OrNull()?.Play(before.Name, 0, before.NormalizedTime));
            animator.CrossFade(clip, fadeTime);
        }
    }

    public void PlaySound(AudioSource source)
    {
        sounds[source] = Elapsed;
        source.Play();
    }

    public void StopSound(AudioSource source)
    {
        sounds.Remove(source);
        source.Stop();
    }

    /// <summary>A sound that should be playing by now starts where it would be.</summary>
    public void SetClip(AudioSource source, AudioClip clip)
    {
        bool isDue = sounds.TryGetValue(source, out float begun) && (source.Clip is null || source.Playing || source.Paused);
        source.Clip = clip;
        if (!isDue) return;
        source.PlayFrom((Elapsed - begun) * source.Pitch);
        if (isPaused) source.Pause();
    }

    /// <summary>Pauses the sounds and animations that the timelines have started.</summary>
    public void Pause()
    {
        isPaused = true;
        foreach (var source in sounds.Keys) source.OrNull()?.Pause();
        foreach (var actor in animated) PauseAnimation(actor);
    }

    void PauseAnimation(StoryActor actor)
    {
        if (actor.Model is { } model)
        {
            int id = model.GetId();
            // A story's clip moves even a model that the game has paused: it is frozen again when its own animation returns.
            bool isPausedByGame = model.Animation.Driver.IsPaused;
            model.PauseAnimation();
            // By its id: with another skeleton it has another object, which is paused too.
            undoAtResume.Push(() => ModelDataManager.Instance.GetModelData(id)?.Animation.Driver.ResumeAnimation(movesPaused: isPausedByGame));
        }
        else if (AnimatorOf(actor) is { Speed: var speed } animator)
        {
            animator.Speed = 0;
            undoAtResume.Push(() => animator.Speed = speed);
        }
    }

    public void Resume()
    {
        isPaused = false;
        foreach (var source in sounds.Keys) source.OrNull()?.Resume();
        RunUndoActions(undoAtResume);
    }

    /// <summary>Restores everything to its state before the first timeline began.</summary>
    public void Restore()
    {
        Resume();
        cameras.CutTo(null);
        foreach (var source in sounds.Keys) source.OrNull()?.Stop();
        RunUndoActions(undoAtEnd);
        placed.Clear();
        animated.Clear();
        sounds.Clear();
        Elapsed = 0;
    }

    static Animator? AnimatorOf(StoryActor actor) => actor.Transform?.GameObject.GetInChildren<Animator>(includeInactive: true);

    static void RunUndoActions(Stack<Action> steps)
    {
        while (steps.TryPop(out var step)) step();
    }
}
