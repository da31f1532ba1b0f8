using System.Numerics;
using Client.Fx;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// What a model carries besides effects, each created on first use. The ground shadow and the head light stay when its object is
/// replaced; trail, outline, ghosts and bone lights are components and are removed with the object.
/// </summary>
sealed class ModelAccessories(ModelData model)
{
    const string WeaponBone = "Bip_Prop1";
    const float BladeLength = 1.2f;

    public CircleShadow Shadow { get; } = new(model);
    public HeadLight HeadLight { get; } = new();

    T? Find<T>() where T : Component => model.GetInstanceObj()?.Get<T>();

    public void Reset()
    {
        Shadow.Release();
        HeadLight.Destroy();
    }

    /// <summary>Removes them immediately, because another model may reuse the object in this frame.</summary>
    public void RemoveFromObject()
    {
        if (model.GetInstanceObj() is not { } go) return;
        foreach (var component in go.Components)
            if (component is WeaponTrail or Highlighter or MotionGhost2 or SkillGhost or GenGuLightFx) EngineObject.DestroyNow(component);
    }

    public void OpenHeadLight(in HeadLightSettings settings)
    {
        if (model.ObjectFor("OpenHeadLight") is not null) HeadLight.Open(settings, model.Placement.Position);
    }

    // Weapon trail

    public void OpenWeaponTrail()
    {
        if (model.ObjectFor("OpenWeaponTrail") is not { } go) return;
        (go.Get<WeaponTrail>() ?? AddWeaponTrail(go))?.Activate();
    }

    WeaponTrail? AddWeaponTrail(GameObject go)
    {
        if (SyncResLoader.LoadTexture("textures/slash01.png") is not { } slash || model.GetBoneByName(WeaponBone) is not { } bone) return null;
        var start = new GameObject("startP", bone).Transform;
        var end = new GameObject("endP", bone).Transform;
        end.LocalPosition = new Vector3(0, 0, BladeLength);
        var trail = go.Add<WeaponTrail>();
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
        if (model.ObjectFor(nameof(LazyAddHightLightComponent))?.GetOrAdd<Highlighter>() is not { } highlighter) return null;
        highlighter.CreateHulls(model.Materials.Renderers ?? []);
        return highlighter;
    }

    // Ghosts

    public void OpenMotionGhost(bool useSoulModel, Color color, float sampleTime, float maxCount, float closeDelay)
    {
        if (model.GetInstanceObj()?.GetOrAdd<MotionGhost2>() is not { } ghost) return;
        ghost.SetArg(model, useSoulModel, color, sampleTime, maxCount, closeDelay);
        ghost.Open();
    }

    public void CloseMotionGhost() => Find<MotionGhost2>()?.Close();

    public void OpenSkillGhost(float alpha, int maxCount, float lifeTime, float fadeOutTime, float intervalTime, float intervalDis)
    {
        if (model.GetInstanceObj()?.GetOrAdd<SkillGhost>() is not { } ghost) return;
        ghost.SetArg(model, alpha, maxCount, lifeTime, fadeOutTime, intervalTime, intervalDis);
        ghost.Open();
    }

    // Bone lights

    public void OpenBoneLights(string boneNames, string unactiveFx, string activeFx, string prepareFx, string lightFx, string lineFx,
        float lineWidth, int level, int maxLevel) =>
        model.ObjectFor("OpenGenGuSystem")?.GetOrAdd<GenGuLightFx>().SetArg(model, boneNames, unactiveFx, activeFx, prepareFx, lightFx,
            lineFx, lineWidth, level, maxLevel);

    public void LightenByLevel(int level) => Find<GenGuLightFx>()?.LightenByLevel(level);

    /// <summary>Their effects stay on the model until they are removed.</summary>
    public void CloseBoneLights() => EngineObject.DestroyNow(Find<GenGuLightFx>());
}
