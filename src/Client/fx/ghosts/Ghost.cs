using System.Numerics;
using Client.Res;
using EbonEngine;

namespace Client.Fx;

/// <summary>
/// An afterimage without copies: the object's materials get a shader that draws it again at its last four positions, which
/// glide back onto it when it stops.
/// </summary>
public sealed partial class Ghost : ScriptBehaviour
{
    /// <summary>An afterimage has caught up with the object when its squared distance is below this.</summary>
    const float Settled = 0.05f;

    static readonly PropertyId[] offsetIds = ["_Offset0", "_Offset1", "_Offset2", "_Offset3"];
    static readonly PropertyId OffsetFactorId = "_OffsetFactor";

    /// <summary>The fraction of its distance that an afterimage glides back in each frame.</summary>
    [Stored] float mFadeOutSpeed = 0.2f;
    [Stored] float mOffsetFactor = 3;

    /// <summary>World positions, the oldest first.</summary>
    readonly Vector3[] mOffsets = new Vector3[offsetIds.Length];
    Material[] mMats = [];
    Shader? mGhostShader;
    Vector3 mOldPos;
    bool mFadingOut, mStarted;

    public void SetArg(float offsetFactor, float fadeSpeed)
    {
        mOffsetFactor = offsetFactor;
        mFadeOutSpeed = fadeSpeed;
    }

    /// <summary>The materials keep the ghost shader when it is off.</summary>
    public void SetEnable(bool flag)
    {
        Enabled = flag;
        if (flag && mStarted) Reset();
        else mMats = [];
    }

    protected override void OnStart()
    {
        mGhostShader = ShaderManager.Instance.FindShader("J/ModelEffect/Ghost");
        mStarted = true;
        Reset();
    }

    // Otherwise the afterimages would stay where they are, beside the object.
    protected override void OnDisabled() => ClearOffsets();

    void Reset()
    {
        Array.Fill(mOffsets, Transform.Position);
        IEnumerable<Renderer> skins = GameObject.GetAllInChildren<SkinnedMeshRenderer>(includeInactive: true);
        mMats = [.. skins.Concat(GameObject.GetAllInChildren<MeshRenderer>(includeInactive: true))
            .Select(static renderer => renderer.Material).OfType<Material>()];
        foreach (var material in mMats)
        {
            material.Shader = mGhostShader!;
            material.Set(OffsetFactorId, mOffsetFactor);
        }
        mFadingOut = true;
    }

    protected override void OnUpdate()
    {
        var position = Transform.Position;
        bool hasMoved = position != mOldPos;
        if (!hasMoved && !mFadingOut) return;
        for (int i = 0; i < mOffsets.Length; i++) SetOffset(i, mOffsets[i] - position);
        if (hasMoved) Follow(position);
        else GlideBack(position);
    }

    void Follow(Vector3 position)
    {
        Array.Copy(mOffsets, 1, mOffsets, 0, mOffsets.Length - 1);
        mOffsets[^1] = position;
        mOldPos = position;
        mFadingOut = true;
    }

    void GlideBack(Vector3 position)
    {
        mFadingOut = false;
        foreach (ref var afterimage in mOffsets.AsSpan())
        {
            var offset = afterimage - position;
            bool hasArrived = offset.LengthSquared() < Settled;
            afterimage = hasArrived ? position : afterimage - offset * mFadeOutSpeed;
            mFadingOut |= !hasArrived;
        }
        if (!mFadingOut) ClearOffsets();
    }

    void ClearOffsets()
    {
        for (int i = 0; i < mOffsets.Length; i++) SetOffset(i, Vector3.Zero);
    }

    void SetOffset(int index, Vector3 offset)
    {
        foreach (var material in mMats) material.Set(offsetIds[index], new Vector4(offset, 0));
    }
}
