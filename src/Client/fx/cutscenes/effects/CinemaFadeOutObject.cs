using Client.Fx;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Fades an actor's own copies of its materials from one alpha to another, and disables itself.</summary>
sealed partial class CinemaFadeOutObject : ScriptBehaviour
{
    const string ShaderName = "J/Character/Unlit/Transparent";

    [Stored] public float mBeginAlpha, mEndAlpha = 1;
    /// <summary>Seconds.</summary>
    [Stored] public float mDuration = 2;
    [Stored] public Color mOriginalColor = new(1, 1, 1, 1);
    /// <summary>When none are given, those of the actor's skins are taken and prepared.</summary>
    [Stored] public Material?[]? materials;

    float mCurDuration;

    public void SetArg(float beginAlpha, float endAlpha, float duration)
    {
        mBeginAlpha = beginAlpha;
        mEndAlpha = endAlpha;
        mDuration = duration;
        mCurDuration = 0;
        Enabled = true;
    }

    protected override void OnStart()
    {
        if (materials is { Length: > 0 }) return;
        materials = ActorSkins.CopyMaterials(Transform);
        var shader = Shader.Find(ShaderName);
        foreach (var material in materials) material?.Shader = shader!;
        Write(mBeginAlpha);
    }

    protected override void OnUpdate()
    {
        mCurDuration += Time.Delta;
        bool isOver = mCurDuration >= mDuration;
        Write(isOver ? mEndAlpha : float.Lerp(mBeginAlpha, mEndAlpha, mCurDuration / mDuration));
        if (isOver) Enabled = false;
    }

    void Write(float alpha)
    {
        foreach (var material in materials!) material?.Color = mOriginalColor with { A = alpha };
    }
}
