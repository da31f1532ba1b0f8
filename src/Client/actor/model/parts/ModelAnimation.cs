using System.Globalization;
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>Connects a model to its animation driver: the first animation of an object, and the scripts' callbacks.</summary>
sealed class ModelAnimation(ModelData model) : IAnimatedModel
{
    const string IdleAnimation = "stat";
    const float StartFadeTime = 0.3f;   // has no effect: the spawn animation does not cross-fade

    /// <summary>Makes the keys of callbacks unique among all models.</summary>
    static int AnimEventId;

    public AnimManager Driver { get; } = new();
    /// <inheritdoc cref="ModelData.SetBornAnimName"/>
    public string? BornAnimName { get; set; }
    /// <summary>An animation whose callback was refused, because the real object was not there. The script would wait for its end for ever.</summary>
    string? unheard;

    Animator? IAnimatedModel.ObjAnimation => model.GetInstance().ObjAnimation;
    SkelvoPlayerBehaviour? IAnimatedModel.ObjPlayerBehaviour => model.GetInstance().ObjPlayerBehaviour;
    bool IAnimatedModel.TryLoadAnimAssetBeforePlay(string animName) => model.ObjectSpawn?.TryLoadAnimAssetBeforePlay(animName) ?? false;
    bool IAnimatedModel.CheckNeedRebind() => model.ObjectSpawn?.mTemplateFactory?.CheckNeedRebind() ?? false;
    void IAnimatedModel.OnAnimationChanged(string? aniFrom, string? aniTo) => model.AttachedFx.RemoveAnimFx();

    public void Bind() => Driver.OnInit(this);
    public void Update() => Driver.Update();

    /// <summary>
    /// A real object begins with the spawn animation, else with what was playing or asked for, else idle. What was to play once and call back
    /// is left out with its callback.
    /// </summary>
    /// <param name="playing">Where an earlier real object was in its animation, which goes on.</param>
    public void Start(AnimationPoint? playing)
    {
        Driver.Forget(unheard);
        unheard = null;
        if (!string.IsNullOrEmpty(BornAnimName))
            Driver.PlayAnimation(BornAnimName, speedMultifer: 1, startTime: 0, PlayMode.Once, EAnimCrossFadeType.False, StartFadeTime, layer: 0);
        else if (playing is { } point) Driver.Continue(point.NormalizedTime);
        else Driver.CatchUp(IdleAnimation);
        BornAnimName = null;
        // It stands idle while the script believes that it plays something that it does not know.
        if (!Driver.CheckAnimation(Driver.CurrentAnimName) && Driver.CheckAnimation(IdleAnimation)) Driver.SetAnimateCrossFade(IdleAnimation, 0);
    }

    /// <summary>Ends the clips of a story. The animation that it has interrupted goes on, unless the game has asked for another meanwhile.</summary>
    public void ReturnFromStory(AnimationPoint? interrupted)
    {
        if (interrupted is { } point && Driver.CurrentAnimName == point.Name) Driver.Continue(point.NormalizedTime);
        else Driver.RestoreCurAnimation();
    }

    /// <summary>Returns the key that unregisters the callback, or null when it is refused.</summary>
    public string? RegisterCallback(string? animName, LuaFunction? callback, AnimCBMode mode, float time, bool removeOld)
    {
        bool valid = model.IsInstanceObjValid();
        if (!valid) JLog.LogWarning("RegisterAnimCallback: Invalid InstanceObj, sceneKey = {0}, {1}", model.GetSceneKey(), model.GetVisualInfo());
        if (!valid) unheard = animName;
        if (!valid || string.IsNullOrEmpty(animName) || callback == null)
        {
            callback?.Dispose();
            return null;
        }
        string key = string.Create(CultureInfo.InvariantCulture, $"{animName}#{++AnimEventId}");
        var record = AnimCBObject.Create();
        record.anim_name = animName;
        record.lua_callback = callback;
        record.anim_mode = mode;
        record.anim_time = time;
        record.key = key;
        if (Driver.RegisterAnimCallback(record, removeOld)) return key;
        record.Release();
        return null;
    }

    public bool UnregisterCallback(string? key)
    {
        if (!model.IsInstanceObjValid()) return false;
        Driver.UnRegisterAnimCallback(key);
        return true;
    }
}
