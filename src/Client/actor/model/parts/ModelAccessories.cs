using System.Numerics;
using Client.Fx;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// What a model carries besides effects, each created on first use. Trail, outline, ghosts and bone lights are components of one child
/// of the model's object, which moves on when that is replaced.
/// </summary>
sealed class ModelAccessories(ModelData model)
{
    const string CarrierName = "Accessories", WeaponBone = "Bip_Prop1";
    const float BladeLength = 1.2f;

    GameObject? carrier;

    public CircleShadow Shadow { get; } = new(model);
    public HeadLight HeadLight { get; } = new();

    T? Find<T>() where T : Component => carrier.OrNull()?.Get<T>();

    /// <summary>Null without the real object.</summary>
    /// <param name="operation">Named in the log if there is no object; null logs nothing.</param>
    T? GetOrAdd<T>(string? operation = null) where T : Component, new()
    {
        if ((operation is null ? model.GetInstanceObj() : model.ObjectFor(operation)) is not { } go) return null;
        if (Find<T>() is { } known) return known;
        if (carrier == null) carrier = new GameObject(CarrierName);
        // A component that has never been active would not learn of its destruction, and leave behind what it owns.
        carrier.Transform.SetParent(null);
        carrier.Active = true;
        var added = carrier.Add<T>();
        carrier.Transform.SetParent(go.Transform, keepWorld: false);
        carrier.Active = !model.Body.IsHidden;
        return added;
    }

    /// <summary>For a copy of a model's object.</summary>
    public static void RemoveFrom(GameObject copy) => EngineObject.DestroyNow(copy.Transform.Find(CarrierName)?.GameObject);

    /// <summary>Called every frame, because a story moves the model without telling it.</summary>
    public void Update()
    {
        if (HeadLight.IsOpen) HeadLight.Follow(model.Placement.ShownPosition);
    }

    /// <summary>Call when the model has been shown or hidden.</summary>
    public void UpdateVisibility()
    {
        carrier.OrNull()?.Active = !model.Body.IsHidden;
        Shadow.Refresh();
        HeadLight.Hide(model.Body.IsHidden);
    }

    /// <summary>Called when the model has got another object.</summary>
    public void FollowObject()
    {
        Shadow.FollowObject();
        Find<Highlighter>()?.CreateHulls(model.GetInstance().Meshes);
        // The skeleton before had no hand for the weapon.
        if (Find<WeaponTrail>() is { HasBlade: false, Enabled: var isOpen } && model.GetInstanceObj() is not null) AddWeaponTrail()?.Enabled = isOpen;
    }

    /// <summary>Ends them immediately, because another model may reuse the object in this frame.</summary>
    public void Release()
    {
        EngineObject.DestroyNow(carrier);
        Shadow.Release();
        HeadLight.Destroy();
    }

    public void OpenHeadLight(in HeadLightSettings settings)
    {
        if (model.ObjectFor("OpenHeadLight") is not null) HeadLight.Open(settings, model.Placement.ShownPosition, model.Body.IsHidden);
    }

    // Weapon trail

    public void OpenWeaponTrail()
    {
        if (model.ObjectFor("OpenWeaponTrail") is not null) (Find<WeaponTrail>() ?? AddWeaponTrail())?.Activate();
    }

    WeaponTrail? AddWeaponTrail()
    {
        if (SyncResLoader.LoadTexture("textures/slash01.png") is not { } slash || model.GetBoneByName(WeaponBone) is not { } bone) return null;
        var start = new GameObject("startP", bone).Transform;
        var end = new GameObject("endP", bone).Transform;
        end.LocalPosition = new Vector3(0, 0, BladeLength);
        EngineObject.DestroyNow(Find<WeaponTrail>());
        var trail = GetOrAdd<WeaponTrail>()!;
        trail.Init(start, end, new Material(ShaderManager.Instance.FindShader("J/Particles/Additive")) { MainTexture = slash });
        return trail;
    }

    public void CloseWeaponTrail() => Find<WeaponTrail>()?.Deactivate();

    // Outline

    public void ConstantHighLightOn(Color color) => LazyAddHightLightComponent()?.ConstantOn(color);
    public void ConstantHighLightOff() => Find<Highlighter>()?.ConstantOff();
    public void FlashHighLightOn(Color first, Color second, float frequency) => LazyAddHightLightComponent()?.FlashingOn(first, second, frequency);
    public void FlashHighLightOff() => Find<Highlighter>()?.FlashingOff();

    Highlighter? LazyAddHightLightComponent()
    {
        if (Find<Highlighter>() is { } known) return known;
        var highlighter = GetOrAdd<Highlighter>(nameof(LazyAddHightLightComponent));
        highlighter?.CreateHulls(model.GetInstance().Meshes);
        return highlighter;
    }

    // Ghosts

    public void OpenMotionGhost(bool useSoulModel, Color color, float sampleTime, float maxCount, float closeDelay)
    {
        if (GetOrAdd<MotionGhost2>() is not { } ghost) return;
        ghost.SetArg(model, useSoulModel, color, sampleTime, maxCount, closeDelay);
        ghost.Open();
    }

    public void CloseMotionGhost() => Find<MotionGhost2>()?.Close();

    public void OpenSkillGhost(float alpha, int maxCount, float lifeTime, float fadeOutTime, float intervalTime, float intervalDis)
    {
        if (model.Body.IsHidden || GetOrAdd<SkillGhost>() is not { } ghost) return;
        ghost.SetArg(model, alpha, maxCount, lifeTime, fadeOutTime, intervalTime, intervalDis);
        ghost.Open();
    }

    // Bone lights

    public void OpenBoneLights(string boneNames, string unactiveFx, string activeFx, string prepareFx, string lightFx, string lineFx,
        float lineWidth, int level, int maxLevel) =>
        GetOrAdd<GenGuLightFx>("OpenGenGuSystem")?.SetArg(model, boneNames, unactiveFx, activeFx, prepareFx, lightFx,
            lineFx, lineWidth, level, maxLevel);

    public void LightenByLevel(int level) => Find<GenGuLightFx>()?.LightenByLevel(level);

    public void CloseBoneLights() => EngineObject.DestroyNow(Find<GenGuLightFx>());
}
