using Client.Render;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>A linear change of the battle tile's material over time. It runs while it is enabled and then calls the script.</summary>
abstract partial class SceneMaterialChange : ScriptBehaviour
{
    Material? mMaterial;
    float mDuration, mCurTime;
    LuaFunction? mCallBack;

    /// <summary>Takes the values that the change starts from.</summary>
    protected abstract void RecordStart(Material material);
    /// <param name="progress">From 0 to exactly 1.</param>
    protected abstract void Apply(Material material, float progress);

    /// <summary>Starts from the present values. The callback of a change that is still running is released uncalled.</summary>
    protected void Begin(float duration, LuaFunction? callBack)
    {
        if (GameObject.Get<MeshRenderer>()?.SharedMaterial.OrNull() is not { } material)
        {
            callBack?.Dispose();
            return;
        }
        ShaderLayers.SetOwnShader(material, Scene2DEffectManager.GetbattleShader());
        mCallBack?.Dispose();
        mCallBack = callBack;
        mMaterial = material;
        mDuration = duration;
        mCurTime = 0;
        RecordStart(material);
        Enabled = true;
    }

    protected override void OnUpdate()
    {
        mCurTime += Time.Delta;
        bool isOver = !(mCurTime < mDuration); // negated so that NaN ends the change too
        if (mMaterial != null) Apply(mMaterial, isOver ? 1 : mCurTime / mDuration);
        if (mMaterial != null && !isOver) return;
        Enabled = false;
        HandleCallBack();
    }

    protected override void OnDestroyed() => mCallBack?.Dispose();

    /// <summary>The callback may start the next change.</summary>
    void HandleCallBack()
    {
        using var callBack = mCallBack;
        mMaterial = null;
        mCallBack = null;
        callBack?.Call();
    }
}
