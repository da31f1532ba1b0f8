using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Actor;

// Forwards to ModelDressing, ModelMaterials and ModelMaterialEffects.
partial class ModelData
{
    /// <summary>
    /// Changes the parts that the description names. Needs the real object of a look with several parts. While a change with a callback is
    /// under way, others are refused with a warning; those without a callback may follow one another at once, and take effect in turn.
    /// Another skeleton is another object: if a script has put the former one below a parent, it must do so again in the callback.
    /// </summary>
    /// <param name="vpi">Only what changes: at least one part, and perhaps the skeleton.</param>
    /// <param name="callBack">Called when the model wears them, which may be inside this call; never if a file is missing.</param>
    public void ChangeElement(VisualPropertyInfo? vpi, LuaFunction? callBack) => Dressing.ChangeElement(vpi, callBack);

    /// <summary>The skinned renderer alone, or all those of a rigid object.</summary>
    public Renderer[]? GetMeshRenders() => Materials.Renderers;
    /// <summary>The skinned renderer, or the only one of a rigid object.</summary>
    public Renderer? GetSingleRender() => Materials.SingleRenderer;
    /// <summary>
    /// The model's own copies of its materials, which a script may change freely. The first call remembers the present ones for
    /// <see cref="SetOriginMat"/>.
    /// </summary>
    public Material?[] GetMaterials() => Materials.GetMaterials();
    /// <inheritdoc cref="ModelMaterials.GetCopyMaterials"/>
    public Material?[] GetCopyMaterials() => Materials.GetCopyMaterials();
    /// <summary>As <see cref="GetCopyMaterials"/>, for a skinned model only.</summary>
    public Material?[]? GetAllElementMat() => IsSkinRenderValid() ? Materials.GetCopyMaterials() : null;
    /// <summary>
    /// A material that all models of the look share, unless <see cref="GetCopyMaterials"/> was called before. For a skinned model only.
    /// </summary>
    /// <param name="keyName">A part of the material's name, not the name of a part.</param>
    public Material? GetPartElementMat(string keyName) => Materials.GetPartElementMat(keyName);
    /// <inheritdoc cref="ModelMaterials.GetCurrentShaderName"/>
    public string GetCurrentShaderName() => Materials.GetCurrentShaderName();
    /// <summary>
    /// Returns to the materials of the look: undoes what scripts have changed, and fades, rim lights and dissolves, whose callbacks still
    /// come.
    /// </summary>
    public void SetNormalEffect() => Materials.SetNormalEffect();
    /// <summary>
    /// As <see cref="SetNormalEffect"/>, but returns to the materials as they were at the first <see cref="GetMaterials"/>, without which
    /// it only undoes values such as colours.
    /// </summary>
    public void SetOriginMat() => Materials.SetOriginMat();
    /// <summary>Ends the dissolved look of a GPU-skinned model, which <see cref="SetNormalEffect"/> leaves as it is.</summary>
    public void ResetGPUSkinModelMaterial() => Materials.ResetGPUSkinModelMaterial();

    /// <summary>
    /// Loads another material, and shows it when its textures are there. Only for an animated model that was described with one part.
    /// </summary>
    /// <param name="materialAsset">Its name, as in <see cref="VisualPropertyInfo.addPartElement"/>.</param>
    public void ChangeMaterial(string materialAsset) => Materials.ChangeMaterial(materialAsset);
    /// <summary>For this model only, until <see cref="SetNormalEffect"/>. Not for a GPU-skinned one.</summary>
    /// <param name="shader">Such as <c>ShaderManager.GetInstance():FindShader("J/Character/UILit")</c>.</param>
    public void ChangeMaterialShader(Shader? shader) => Materials.SetShader(shader);
    /// <summary>Makes the model transparent until <see cref="SetNormalEffect"/>. Not for a GPU-skinned one.</summary>
    /// <param name="value">From 0, which is invisible, to 1.</param>
    public void ChangeMaterialAlpha(float value) => Materials.SetAlpha(value);
    /// <summary>For this model only, until <see cref="SetNormalEffect"/>. Not for a GPU-skinned one.</summary>
    /// <param name="propertyName">Such as "_MainTex".</param>
    /// <param name="scale">How often the texture repeats; 1, 1 is normal.</param>
    /// <param name="offset">In widths and heights of the texture.</param>
    public void ChangeMaterialTextureArg(string propertyName, Vector2 scale, Vector2 offset) => Materials.SetTexturePlacement(propertyName, scale, offset);

    /// <param name="propertyId">The number of a property. Scripts give its name instead, such as "_Color".</param>
    public bool MaterialHasProperty(int propertyId) => Materials.HasProperty(new(propertyId));
    /// <param name="propertyName">A shader property, such as "_Color".</param>
    public bool MaterialHasProperty(string propertyName) => Materials.HasProperty(propertyName);
    /// <inheritdoc cref="ChangeMaterialTexture(string, Texture)"/>
    /// <param name="id">The number of a property. Scripts give its name instead, such as "_MainTex".</param>
    public void ChangeMaterialTexture(int id, Texture? texture) => Materials.Set(new(id), texture);
    /// <summary>For this model only, until <see cref="SetNormalEffect"/>.</summary>
    /// <param name="name">A shader property, such as "_MainTex".</param>
    public void ChangeMaterialTexture(string name, Texture? texture) => Materials.Set(name, texture);
    /// <inheritdoc cref="ChangeMaterialColor(string, Color)"/>
    /// <param name="id">The number of a property. Scripts give its name instead, such as "_Color".</param>
    public void ChangeMaterialColor(int id, Color color) => Materials.Set(new(id), color);
    /// <summary>For this model only, until <see cref="SetNormalEffect"/>.</summary>
    /// <param name="name">A shader property, such as "_Color".</param>
    public void ChangeMaterialColor(string name, Color color) => Materials.Set(name, color);
    /// <inheritdoc cref="ChangeMaterialFloat(string, float)"/>
    /// <param name="id">The number of a property. Scripts give its name instead, such as "_Gloss".</param>
    public void ChangeMaterialFloat(int id, float value) => Materials.Set(new(id), value);
    /// <summary>For this model only, until <see cref="SetNormalEffect"/>.</summary>
    /// <param name="name">A shader property, such as "_Gloss".</param>
    public void ChangeMaterialFloat(string name, float value) => Materials.Set(name, value);
    /// <inheritdoc cref="ChangeMaterialVector(string, Vector4)"/>
    /// <param name="id">The number of a property. Scripts give its name instead, such as "_ZeroPos".</param>
    public void ChangeMaterialVector(int id, Vector4 value) => Materials.Set(new(id), value);
    /// <summary>For this model only, until <see cref="SetNormalEffect"/>.</summary>
    /// <param name="name">A shader property, such as "_ZeroPos".</param>
    public void ChangeMaterialVector(string name, Vector4 value) => Materials.Set(name, value);

    internal bool IsSkinRenderValid() => Materials.Skin is not null;
    internal bool IsGPUSkinPlayerValid() => Materials.GpuPlayer is not null;

    /// <summary>
    /// Pulses between two colours, in real time, until <see cref="CloseFlashEffect"/>. For a skinned model whose material has "_Color".
    /// </summary>
    /// <param name="frequency">Pulses in two seconds.</param>
    public void OpenFlashEffect(Color srcClr, Color dstClr, float frequency) => MaterialEffects.OpenFlash(srcClr, dstClr, frequency);
    public void CloseFlashEffect() => MaterialEffects.CloseFlash();
    /// <summary>Brightens the model for a moment, if its material has "_intensity".</summary>
    /// <param name="duration">Seconds, also in a pause.</param>
    /// <param name="toIntensity">
    /// 1 is the normal brightness. The way to this one follows a sine: it is reached after 1.6 seconds, and 0.3 of the way after 0.3 seconds.
    /// </param>
    public void SetBlinkEffect(float duration, float toIntensity) => MaterialEffects.Blink(duration, toIntensity);
    /// <summary>A blink with the keys of <see cref="BlinkObjectCustomFrame.SetCustomeFrameList"/>; nothing without them.</summary>
    public void SetBlinkEffectUseCustomFrame() => MaterialEffects.BlinkByFrames();
    /// <summary>Lets the model's edges glow once.</summary>
    /// <param name="duration">Seconds, also in a pause.</param>
    /// <param name="rimPower">A higher number makes the glowing rim narrower.</param>
    /// <param name="srcColor">At the beginning and at the end. Black is no light.</param>
    /// <param name="dstColor">In the middle.</param>
    public void SetBlinkEffectRimLight(float duration, float rimPower, Color srcColor, Color dstColor) =>
        MaterialEffects.BlinkRim(duration, rimPower, srcColor, dstColor);
    /// <summary>
    /// Fades a skinned model, which shows as before when it is over: hide or destroy it in the callback. The step per frame is fixed by the
    /// length of the frame in which the fade starts.
    /// </summary>
    /// <param name="beginAlpha">From 0, which is invisible, to 1.</param>
    /// <param name="duration">Seconds.</param>
    /// <param name="callBack">Never called for a model without a skin, or when another fade takes the place of this one.</param>
    public void SetFadeOutEffect(float beginAlpha, float endAlpha, float duration, LuaFunction? callBack) =>
        MaterialEffects.FadeOut(beginAlpha, endAlpha, duration, callBack);
    /// <summary>
    /// Ripples a skinned model sideways while it fades out. It shows as before when that is over: hide or destroy it in the callback.
    /// </summary>
    /// <param name="wavePower">How far it ripples, in units, such as 0.15.</param>
    /// <param name="waveFreq">Radians per unit of height, such as 9.</param>
    /// <param name="duration">Seconds.</param>
    /// <param name="callBack">Never called for a model without a skin, or when another such effect takes the place of this one.</param>
    public void SetWaveFadeEffect(float wavePower, float waveFreq, float duration, LuaFunction? callBack) =>
        MaterialEffects.WaveFade(wavePower, waveFreq, duration, callBack);

    /// <summary>
    /// Dissolves a skinned model from 0, whole, to 1, gone. It stays as it is at the end until <see cref="SetNormalEffect"/>, or
    /// <see cref="ResetGPUSkinModelMaterial"/> for a GPU-skinned one.
    /// </summary>
    /// <param name="speed">The change per frame; below 0 when the end value is the lower one.</param>
    /// <param name="zeroPos">The point in the model's own space at which it begins.</param>
    /// <param name="matBundlePath">
    /// A bundle of the game with a material of "J/ModelEffect/DissolveModel", such as "model/effect/dissolve_mat.ebon3d".
    /// </param>
    /// <param name="callBack">
    /// Never called for a model without a skin, without the bundle, or when another dissolve takes the place of this one.
    /// </param>
    public void SetDynamicDissloveEffect(float speed, float startValue, float endValue, Vector4 zeroPos, string matBundlePath, LuaFunction? callBack) =>
        MaterialEffects.Dissolve(speed, startValue, endValue, zeroPos, matBundlePath, callBack);
}
