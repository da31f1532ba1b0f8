using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Actor;

// Forwards to ModelDressing, ModelMaterials and ModelMaterialEffects.
partial class ModelData
{
    /// <summary>
    /// Changes the parts that the description names, and calls back when the model wears them. Changes without a callback may follow one
    /// another at once, and take effect in turn.
    /// </summary>
    public void ChangeElement(VisualPropertyInfo? vpi, LuaFunction? callBack) => Dressing.ChangeElement(vpi, callBack);

    public Renderer[]? GetMeshRenders() => Materials.Renderers;
    public Renderer? GetSingleRender() => Materials.SingleRenderer;
    public Material?[] GetMaterials() => Materials.GetMaterials();
    public Material?[] GetCopyMaterials() => Materials.GetCopyMaterials();
    public Material?[]? GetAllElementMat() => IsSkinRenderValid() ? Materials.GetCopyMaterials() : null;
    public Material? GetPartElementMat(string keyName) => Materials.GetPartElementMat(keyName);
    public string GetCurrentShaderName() => Materials.GetCurrentShaderName();
    public void SetNormalEffect() => Materials.SetNormalEffect();
    public void SetOriginMat() => Materials.SetOriginMat();
    public void ResetGPUSkinModelMaterial() => Materials.ResetGPUSkinModelMaterial();

    public void ChangeMaterial(string materialAsset) => Materials.ChangeMaterial(materialAsset);
    public void ChangeMaterialShader(Shader? shader) => Materials.SetShader(shader);
    public void ChangeMaterialAlpha(float value) => Materials.SetAlpha(value);
    public void ChangeMaterialTextureArg(string propertyName, Vector2 scale, Vector2 offset) => Materials.SetTexturePlacement(propertyName, scale, offset);

    public bool MaterialHasProperty(int propertyId) => Materials.HasProperty(new(propertyId));
    public bool MaterialHasProperty(string propertyName) => Materials.HasProperty(propertyName);
    public void ChangeMaterialTexture(int id, Texture? texture) => Materials.Set(new(id), texture);
    public void ChangeMaterialTexture(string name, Texture? texture) => Materials.Set(name, texture);
    public void ChangeMaterialColor(int id, Color color) => Materials.Set(new(id), color);
    public void ChangeMaterialColor(string name, Color color) => Materials.Set(name, color);
    public void ChangeMaterialFloat(int id, float value) => Materials.Set(new(id), value);
    public void ChangeMaterialFloat(string name, float value) => Materials.Set(name, value);
    public void ChangeMaterialVector(int id, Vector4 value) => Materials.Set(new(id), value);
    public void ChangeMaterialVector(string name, Vector4 value) => Materials.Set(name, value);

    internal bool IsSkinRenderValid() => Materials.Skin is not null;
    internal bool IsGPUSkinPlayerValid() => Materials.GpuPlayer is not null;

    public void OpenFlashEffect(Color srcClr, Color dstClr, float frequency) => MaterialEffects.OpenFlash(srcClr, dstClr, frequency);
    public void CloseFlashEffect() => MaterialEffects.CloseFlash();
    public void SetBlinkEffect(float duration, float toIntensity) => MaterialEffects.Blink(duration, toIntensity);
    public void SetBlinkEffectUseCustomFrame() => MaterialEffects.BlinkByFrames();
    public void SetBlinkEffectRimLight(float duration, float rimPower, Color srcColor, Color dstColor) =>
        MaterialEffects.BlinkRim(duration, rimPower, srcColor, dstColor);
    public void SetFadeOutEffect(float beginAlpha, float endAlpha, float duration, LuaFunction? callBack) =>
        MaterialEffects.FadeOut(beginAlpha, endAlpha, duration, callBack);
    public void SetWaveFadeEffect(float wavePower, float waveFreq, float duration, LuaFunction? callBack) =>
        MaterialEffects.WaveFade(wavePower, waveFreq, duration, callBack);

    /// <param name="speed">The change per frame.</param>
    public void SetDynamicDissloveEffect(float speed, float startValue, float endValue, Vector4 zeroPos, string matBundlePath, LuaFunction? callBack) =>
        MaterialEffects.Dissolve(speed, startValue, endValue, zeroPos, matBundlePath, callBack);
}
