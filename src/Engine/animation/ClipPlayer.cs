namespace EbonEngine;

/// <summary>Whether poses are applied in every frame, or only while one of the hierarchy's renderers is visible.</summary>
public enum AnimationCulling { Always, CullTransforms }

/// <summary>
/// The base of the components that play clips. Time advances in every frame, between the updates and the late updates. Posing is
/// expensive, so a culled player defers it until a camera sees the character.
/// </summary>
public abstract partial class ClipPlayer : Behaviour
{
    [Stored] AnimationCulling cullingMode;

    readonly List<Renderer> renderers = [];
    Rig? rig;
    bool knowsRenderers, poseIsPending, posed;
    /// <summary>Set by <see cref="ClipPlayerList"/>.</summary>
    internal int ListIndex;

    /// <summary>Uses unscaled time, so it keeps playing in slow motion and in a pause.</summary>
    public bool IgnoresTimeScale { get; set; }

    /// <summary>A clip that switches all drawn parts of its object off and on again needs Always.</summary>
    public AnimationCulling CullingMode { get => cullingMode; set => cullingMode = value; }

    private protected Rig Rig => rig ??= new(Transform);

    /// <summary>Resolves the bones again after the hierarchy has changed. The pose is restored before the frame is drawn.</summary>
    public void Rebind()
    {
        // Restore the rest pose first: the new rig reads it from the transforms.
        Rig.Begin();
        Rig.Write();
        rig = null;
        knowsRenderers = false;
        posed = false;
    }

    /// <summary>Advances the time. False when nothing is playing.</summary>
    private protected abstract bool Advance(float seconds);
    private protected abstract void Pose();

    internal void Step() => Step(IgnoresTimeScale ? Time.UnscaledDelta : Time.Delta);

    /// <summary>For a player that was started or rebound after this frame's step, so that it is never drawn in its rest pose.</summary>
    internal void TakeFirstPose()
    {
        if (!posed) Step(0);
    }

    void Step(float seconds)
    {
        if (!Advance(seconds)) return;
        poseIsPending = true;
        if (cullingMode == AnimationCulling.Always || !posed || IsSeen()) CatchUp();
    }

    /// <summary>Applies the deferred poses of all players on the object and its ancestors, such as a rider and a mount.</summary>
    internal static void CatchUpAbove(Transform lowest)
    {
        for (var at = lowest; at is not null; at = at.Parent)
            foreach (var component in at.GameObject.Components)
                (component as ClipPlayer)?.CatchUp();
    }

    /// <summary>Applies the deferred pose, if there is one.</summary>
    private protected void CatchUp()
    {
        if (!poseIsPending) return;
        poseIsPending = false;
        posed = true;
        // This may run while a camera renders, which must not be aborted.
        try { Pose(); }
        catch (Exception e) { Log.Exception(e, this); }
    }

    /// <summary>Advances the time and applies the pose immediately.</summary>
    public void Evaluate(float seconds)
    {
        Advance(seconds);
        poseIsPending = true;
        CatchUp();
    }

    bool IsSeen()
    {
        if (!knowsRenderers) FindRenderers();
        foreach (var renderer in renderers)
        {
            if (renderer == null) knowsRenderers = false;
            else if (renderer.Visible)
            {
                // A renderer that has left the hierarchy, such as a dismounted rider, must stop counting.
                if (!renderer.Transform.IsChildOf(Transform)) knowsRenderers = false;
                return true;
            }
        }
        return renderers.Count == 0;
    }

    void FindRenderers()
    {
        knowsRenderers = true;
        renderers.Clear();
        GameObject.GetAllInChildren(renderers, includeInactive: true);
    }

    /// <summary>Call when a renderer has joined the hierarchy.</summary>
    internal void ForgetRenderers() => knowsRenderers = false;

    internal override void Join()
    {
        posed = false;
        Engine.Current.ClipPlayers.Add(this);
    }

    internal override void Leave() => Engine.Current.ClipPlayers.Remove(this);
}
