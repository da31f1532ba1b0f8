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

    /// <summary>
    /// Attaches an effect to the model's object, which may be the stand-in. Before that has arrived, most modes leave the effect behind or give
    /// null: attach it in the callback of <c>CreateModelData</c>. Null also for an effect without a name, and for one whose StickMode has not
    /// been set.
    /// </summary>
    public AttachedFX? AttachFx(AttachFxBuildInfo? buildInfo) => AttachedFx.Attach(buildInfo);
    /// <summary>Removes the effects of type 0, which otherwise end when the animation changes.</summary>
    public void RemoveAnimFx() => AttachedFx.RemoveAnimFx();
    /// <summary>Removes an effect of any type.</summary>
    public bool RemoveStaticFx(AttachedFX? fx) => AttachedFx.Remove(fx);
    public void RemoveAllAttachedFX() => AttachedFx.RemoveAll();
    /// <summary>Hides or shows the effects that it has now, not those that are attached later.</summary>
    public void HideAllAttachedFx(bool hide) => AttachedFx.Hide(hide);
    [HideFromLua] public IReadOnlyList<AttachedFX> GetCurrentAnimList() => AttachedFx.CurrentAnim;
    [HideFromLua] public IReadOnlyList<AttachedFX> GetPlayOnceFxList() => AttachedFx.PlayOnce;
    [HideFromLua] public IReadOnlyList<AttachedFX> GetStaticFxList() => AttachedFx.Static;

    /// <summary>
    /// Shows the object of the game's bundle "model/prefab/circleshadow_prefab" below the model. False before an object has arrived, which
    /// may be the stand-in. It begins in its own size, whatever the model's scale, and then grows and shrinks with the model. A rider's rises
    /// with him: close it when he mounts, and open the mount's.
    /// </summary>
    public bool OpenCircleShadow(bool flag) => Accessories.Shadow.Open(flag);
    /// <summary>Call it after each <see cref="OpenCircleShadow"/>, which puts the shadow back to 0.15 below the feet.</summary>
    /// <param name="offsetPosition">From the model's feet.</param>
    public void SetCircleShadowOffsetPosition(Vector3 offsetPosition) => Accessories.Shadow.SetOffset(offsetPosition);

    /// <summary>
    /// A light that the model carries until the scene changes. It is a glow on the ground of a 2D map; in a 3D scene, set
    /// <c>CommonConst.Use2DHeadLight = false</c> before, and a lamp above the model lights what is below it, except transparent things. The game
    /// needs the textures "Light_png" and, for the lamp, "CharacterShadowFadeout_png" in "model/auxTexture/commonTexture".
    /// </summary>
    /// <param name="size">Units: half the depth of what a lamp lights, or a sixth of a glow's width. Only the first call's counts.</param>
    /// <param name="intensity">Multiplies the colour.</param>
    /// <param name="farClip">How far a lamp shines, in units.</param>
    /// <param name="ignoreLayers">The mask of the layers that a lamp does not light; 0 lights all. Only the first call's counts.</param>
    /// <param name="aspect">Width divided by depth.</param>
    /// <param name="offset">From the model to the lamp, such as <c>Vector3.New(0, 5, 0)</c>.</param>
    public void OpenHeadLight(float size, float intensity, float farClip, int ignoreLayers, Color color, float aspect, Vector3 offset) =>
        Accessories.OpenHeadLight(new(size, intensity, farClip, ignoreLayers, color, aspect, offset));
    public void CloseHeadLight() => Accessories.HeadLight.Close();

    /// <summary>
    /// Draws a ribbon behind the bone "Bip_Prop1" when it moves. The game needs the image "misc/textures/slash01.png". Close it before the
    /// model jumps to another place, or the ribbon joins both.
    /// </summary>
    public void OpenWeaponTrail() => Accessories.OpenWeaponTrail();
    public void CloseWeaponTrail() => Accessories.CloseWeaponTrail();

    /// <summary>Outlines the model, skinned or not.</summary>
    public void ConstantHighLightOn(Color clr) => Accessories.ConstantHighLightOn(clr);
    /// <summary>Ends a flashing outline too.</summary>
    public void ConstantHighLightOff() => Accessories.ConstantHighLightOff();
    /// <summary>Outlines the model in a colour that changes between two.</summary>
    /// <param name="freq">Flashes per second, also in a pause.</param>
    public void FlashHighLightOn(Color clr1, Color clr2, float freq) => Accessories.FlashHighLightOn(clr1, clr2, freq);
    /// <summary>Ends a constant outline too.</summary>
    public void FlashHighLightOff() => Accessories.FlashHighLightOff();

    float IGhostModel.Tilt => AdjustAngleFor2D;
    /// <summary>
    /// Leaves fading copies of a skinned model along its path, until <see cref="CloseMotionGhost"/>. They cover a model that stands still, so
    /// close it at the end of the move.
    /// </summary>
    /// <param name="useSoulModel">Draws the copies with the shader "J/ModelEffect/SoulModel".</param>
    /// <param name="color">The copies' colour, and the alpha that they start with.</param>
    /// <param name="sampleTime">Seconds between two copies, such as 0.03.</param>
    /// <inheritdoc cref="MotionGhost2.SetArg"/>
    /// <param name="closeDelay">Seconds after <see cref="CloseMotionGhost"/> by which all copies are gone.</param>
    public void OpenMotionGhost(bool useSoulModel, Color color, float sampleTime, float maxCount, float closeDelay) =>
        Accessories.OpenMotionGhost(useSoulModel, color, sampleTime, maxCount, closeDelay);
    public void CloseMotionGhost() => Accessories.CloseMotionGhost();
    /// <summary>Shows a row of translucent copies ahead of a skinned model, each in a later pose of its animation.</summary>
    /// <param name="alpha">From 0 to 1.</param>
    /// <param name="lifeTime">Seconds until the row is gone.</param>
    /// <param name="fadeOutTime">The last of these seconds, in which it fades.</param>
    /// <param name="intervalTime">Seconds until the next copy.</param>
    /// <param name="intervalDis">Units to the next copy.</param>
    public void OpenSkillGhost(float alpha, int maxCount, float lifeTime, float fadeOutTime, float intervalTime, float intervalDis) =>
        Accessories.OpenSkillGhost(alpha, maxCount, lifeTime, fadeOutTime, intervalTime, intervalDis);

    /// <summary>
    /// Lights a chain of bones, of which <see cref="LightenByLevel"/> lights more. Effects are named as in
    /// <see cref="AttachFxBuildInfo.PSName"/>.
    /// </summary>
    /// <param name="boneNameStr">Bone names joined by "#". Those that the model lacks are left out.</param>
    /// <param name="unactiveFx">On each dark bone.</param>
    /// <param name="activeFx">On each lit bone.</param>
    /// <param name="prepareFx">On the next bone to be lit.</param>
    /// <param name="lightFx">Plays once when a bone is lit.</param>
    /// <param name="lineFx">Joins each lit bone to the next one. The effect's root needs a LineRenderer.</param>
    /// <param name="lineWidth">Units.</param>
    /// <param name="level">How many bones are lit at first.</param>
    /// <param name="maxLevel">How many will be lit at the end; not 0.</param>
    public void OpenGenGuSystem(string boneNameStr, string unactiveFx, string activeFx, string prepareFx, string lightFx,
        string lineFx, float lineWidth, int level, int maxLevel) =>
        Accessories.OpenBoneLights(boneNameStr, unactiveFx, activeFx, prepareFx, lightFx, lineFx, lineWidth, level, maxLevel);
    /// <summary>Lights more bones of <see cref="OpenGenGuSystem"/>.</summary>
    /// <param name="level">How many bones are lit from now on. It can only grow.</param>
    public void LightenByLevel(int level) => Accessories.LightenByLevel(level);
    public void CloseGenGuSystem() => Accessories.CloseBoneLights();
}
