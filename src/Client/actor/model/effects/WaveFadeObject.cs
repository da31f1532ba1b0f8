using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>Ripples and fades out a skinned model, then restores its shared materials.</summary>
sealed partial class WaveFadeObject : ModelFade
{
    const string ShaderName = "J/ModelEffect/ModelWave";
    static readonly PropertyId _WavePowerId = "_WavePower", _WaveFreqId = "_WaveFreq";

    public void SetArg(ModelData model, float wavePower, float waveFreq, float duration, LuaFunction? callBack)
    {
        mDuration = duration;
        mCurDuration = 0;
        bool opened = Materials?.GetCurrentMaterials() is [{ Shader.Name: ShaderName }, ..];
        Begin(model, callBack);
        if (opened) return;
        model.Materials.SetShader(ShaderManager.Instance.FindShader(ShaderName));
        foreach (var material in model.Materials.GetCopyMaterials())
        {
            material?.Set(_WavePowerId, wavePower);
            material?.Set(_WaveFreqId, waveFreq);
        }
    }

    protected override bool Step(ModelMaterials materials)
    {
        mCurDuration += Time.Delta;
        if (mCurDuration > mDuration || mDuration <= 0) return false;
        SetAlpha(materials, materials.GetCopyMaterials(), 1 - mCurDuration / mDuration);
        return true;
    }

    protected override void Undo(ModelMaterials materials)
    {
        base.Undo(materials);
        materials.SetNormalEffect();
    }
}
