using Client.Core;
using EbonEngine;

namespace Client.Fx;

/// <summary>The components of an effect object that playing and hiding act on. Scripts may have destroyed any of them.</summary>
sealed class EffectParts
{
    /// <summary>Below this rate, in particles per second, a system counts as emitting only its bursts.</summary>
    const float MinEmissionRate = 0.01f;

    // Collected only from objects that are not deactivated below the root.
    public readonly List<ParticleSystem> Systems = [];
    public readonly List<LineRenderer> Lines = [];
    public ChainLightingFx? Lightning;
    Camera? camera;

    // Collected from all objects.
    public readonly List<Renderer> Renderers = [];
    readonly List<Animator> animators = [];
    readonly List<Animation> animations = [];
    readonly List<EffectControlParameters> curves = [];

    /// <summary>Hidden by <see cref="Switch"/>, while the object is active.</summary>
    public bool AreOff { get; private set; }
    /// <summary>Seconds at normal speed; null until it has been measured for this object.</summary>
    public float? LifeTime { get; set; }

    public bool IsAnimated => animators.Count > 0 || animations.Count > 0;

    /// <summary>Collects the components of an object; null leaves the lists empty.</summary>
    public void Gather(GameObject? root)
    {
        Systems.Clear();
        Lines.Clear();
        Renderers.Clear();
        animators.Clear();
        animations.Clear();
        curves.Clear();
        Lightning = null;
        camera = null;
        AreOff = false;
        LifeTime = null;
        if (root != null) Add(root, active: true);
    }

    void Add(GameObject part, bool active)
    {
        foreach (var component in part.Components)
        {
            if (component is Renderer renderer) Renderers.Add(renderer);
            switch (component)
            {
                case Animator animator: animators.Add(animator); break;
                case Animation animation: animations.Add(animation); break;
                case EffectControlParameters driver: curves.Add(driver); break;
                case ParticleSystem system when active: Systems.Add(system); break;
                case LineRenderer line when active: Lines.Add(line); break;
                case ChainLightingFx lightning when active: Lightning ??= lightning; break;
                case Camera found when active: camera ??= found; break;
            }
        }
        foreach (var child in part.Transform.Children) Add(child.GameObject, active && child.GameObject.Active);
    }

    /// <summary>Shows or hides the effect component by component, while its object stays active.</summary>
    public void Switch(bool on)
    {
        AreOff = !on;
        camera.OrNull()?.Enabled = on;
        foreach (var system in Systems)
        {
            if (system == null) continue;
            if (on) system.Play(withChildren: false);
            else
            {
                system.Stop(withChildren: false);
                system.Clear(withChildren: false);
            }
        }
        Lightning.OrNull()?.Enabled = on;
        foreach (var animator in animators) animator.OrNull()?.Enabled = on;
        foreach (var animation in animations)
        {
            if (animation == null) continue;
            if (!on) animation.Stop();
            else
            {
                animation.Enabled = true;
                if (animation.GameObject.ActiveInHierarchy) animation.Play();
            }
        }
        foreach (var renderer in Renderers) renderer.OrNull()?.Enabled = on;
    }

    public void SwitchAnimations(bool on)
    {
        foreach (var animation in animations)
        {
            if (animation == null) continue;
            if (!on) animation.Stop();
            animation.Enabled = on;
        }
    }

    public void Play(bool restart)
    {
        foreach (var animation in animations)
        {
            if (animation == null || !animation.GameObject.ActiveInHierarchy) continue;
            if (restart && animation.IsPlaying) animation.Stop();
            animation.Play();
        }
        foreach (var animator in animators) animator.OrNull()?.Restart();
        foreach (var system in Systems)
        {
            if (system == null) continue;
            if (restart) system.Clear(withChildren: false);
            system.Play(withChildren: false);
        }
        foreach (var renderer in Renderers) (renderer as TrailRenderer)?.Clear();
        foreach (var driver in curves) driver.OrNull()?.PlayFrom(null);
    }

    /// <summary>For an effect that has gone on unseen: what has just begun anew skips these seconds.</summary>
    public void Advance(float seconds)
    {
        foreach (var system in Systems)
        {
            // All particles of a trail would be in one place.
            bool isTrail = system.OrNull() is { InWorld: true, Loop: true };
            if (!isTrail) system.OrNull()?.Advance(seconds * system.PlaybackSpeed);
        }
        foreach (var animation in animations)
        {
            if (animation.OrNull() is not { IsPlaying: true, Clip: { } clip } || animation.GetState(clip.Name) is not { } state) continue;
            state.Time = seconds * state.Speed;
            animation.Sample();
        }
        foreach (var driver in curves) driver.OrNull()?.PlayFrom(seconds);
    }

    public void SetSpeed(float speed)
    {
        foreach (var animator in animators) animator.Speed = speed;
        foreach (var animation in animations)
            if (animation.Clip is { } clip) animation.GetState(clip.Name)?.Speed = speed;
        foreach (var system in Systems) system.OrNull()?.PlaybackSpeed = speed;
    }

    /// <summary>Seconds at normal speed until the last particle and the longest clip have ended.</summary>
    public float MeasureLifeTime(string effectName)
    {
        float longest = 0;
        foreach (var system in Systems) longest = Math.Max(longest, LifeTimeOf(system));
        foreach (var animation in animations) longest = Math.Max(longest, animation.Clip?.Length ?? 0);
        if (Systems.Count > 0 || animations.Count > 0 || animators.Count == 0) return longest;
        if (animators[0] != null && animators[0].LayerCount > 0) return animators[0].CurrentState(0).Length;
        JLog.LogWarning("Get Animator length failed !!! fx = {0}", effectName);
        return 0;
    }

    /// <summary>An estimate: the times and lifetimes of all bursts are added up, even if they overlap.</summary>
    static float LifeTimeOf(ParticleSystem system)
    {
        var bursts = system.Bursts;
        float seconds = system.StartDelay + Math.Max(bursts.Length, 1) * system.StartLifetime;
        foreach (var burst in bursts) seconds += burst.Time;
        bool emitsForItsDuration = !system.Loop && system.EmissionRate >= MinEmissionRate;
        return emitsForItsDuration ? seconds + system.Duration : seconds;
    }
}
