using System.Numerics;
using Client.Fx;
using Client.Instances;
using EbonEngine;

namespace Client.Actor;

// Forwards to ModelAttachedFx and ModelAccessories.
partial class ModelData
{
    string IFxModel.Description => GetVisualInfo();
    Instance IFxModel.ModelInstance => mInstance;
    bool IFxModel.IsHidden => Body.IsHidden;
    Vector3 IFxModel.ShownPosition => Placement.ShownPosition;

    /// <summary>Null for an effect without a name, and for one whose StickMode has not been set.</summary>
    public AttachedFX? AttachFx(AttachFxBuildInfo? buildInfo) => AttachedFx.Attach(buildInfo);
    public void RemoveAnimFx() => AttachedFx.RemoveAnimFx();
    /// <summary>Removes an effect of any type.</summary>
    public bool RemoveStaticFx(AttachedFX? fx) => AttachedFx.Remove(fx);
    public void RemoveAllAttachedFX() => AttachedFx.RemoveAll();
    public void HideAllAttachedFx(bool hide) => AttachedFx.Hide(hide);
    [HideFromLua] public IReadOnlyList<AttachedFX> GetCurrentAnimList() => AttachedFx.CurrentAnim;
    [HideFromLua] public IReadOnlyList<AttachedFX> GetPlayOnceFxList() => AttachedFx.PlayOnce;
    [HideFromLua] public IReadOnlyList<AttachedFX> GetStaticFxList() => AttachedFx.Static;

    public bool OpenCircleShadow(bool flag) => Accessories.Shadow.Open(flag);
    public void SetCircleShadowOffsetPosition(Vector3 offsetPosition) => Accessories.Shadow.SetOffset(offsetPosition);

    public void OpenHeadLight(float size, float intensity, float farClip, int ignoreLayers, Color color, float aspect, Vector3 offset) =>
        Accessories.OpenHeadLight(new(size, intensity, farClip, ignoreLayers, color, aspect, offset));
    public void CloseHeadLight() => Accessories.HeadLight.Close();

    public void OpenWeaponTrail() => Accessories.OpenWeaponTrail();
    public void CloseWeaponTrail() => Accessories.CloseWeaponTrail();

    public void ConstantHighLightOn(Color clr) => Accessories.ConstantHighLightOn(clr);
    public void ConstantHighLightOff() => Accessories.ConstantHighLightOff();
    public void FlashHighLightOn(Color clr1, Color clr2, float freq) => Accessories.FlashHighLightOn(clr1, clr2, freq);
    public void FlashHighLightOff() => Accessories.FlashHighLightOff();

    float IGhostModel.Tilt => AdjustAngleFor2D;
    public void OpenMotionGhost(bool useSoulModel, Color color, float sampleTime, float maxCount, float closeDelay) =>
        Accessories.OpenMotionGhost(useSoulModel, color, sampleTime, maxCount, closeDelay);
    public void CloseMotionGhost() => Accessories.CloseMotionGhost();
    public void OpenSkillGhost(float alpha, int maxCount, float lifeTime, float fadeOutTime, float intervalTime, float intervalDis) =>
        Accessories.OpenSkillGhost(alpha, maxCount, lifeTime, fadeOutTime, intervalTime, intervalDis);

    /// <param name="boneNameStr">Bone names joined by "#". Those that the model lacks are left out.</param>
    public void OpenGenGuSystem(string boneNameStr, string unactiveFx, string activeFx, string prepareFx, string lightFx,
        string lineFx, float lineWidth, int level, int maxLevel) =>
        Accessories.OpenBoneLights(boneNameStr, unactiveFx, activeFx, prepareFx, lightFx, lineFx, lineWidth, level, maxLevel);
    public void LightenByLevel(int level) => Accessories.LightenByLevel(level);
    public void CloseGenGuSystem() => Accessories.CloseBoneLights();
}
