using Client.Instances;
using EbonEngine;

namespace Client.Actor;

/// <summary>The <see cref="Instance"/> of a model, which also knows the GPU-skinning component and how the object arrived.</summary>
public sealed class ModelInstance : Instance
{
    SkelvoPlayerBehaviour? mPlayBehaviour;
    bool searchedForPlayer;

    /// <summary>The object's state when it arrived; null when it must not return to the instance pool.</summary>
    internal ObjectSnapshot? InitialState { get; set; }
    /// <summary>The children that the object came with, as opposed to those attached to it since.</summary>
    internal Transform[] BuiltInChildren { get; set; } = [];

    /// <summary>The object's own component, else the first below it. Once found it animates whether it is seen or not.</summary>
    internal SkelvoPlayerBehaviour? ObjPlayerBehaviour
    {
        get
        {
            if (mPlayBehaviour != null) return mPlayBehaviour;
            if (searchedForPlayer || InstanceObject is not { } go) return null;
            searchedForPlayer = true;
            mPlayBehaviour = FirstActive<SkelvoPlayerBehaviour>(go);
            mPlayBehaviour?.cullingMode = SkelvoCullingMode.AlwaysAnimate;
            return mPlayBehaviour;
        }
    }

    protected override void ClearCaches()
    {
        base.ClearCaches();
        mPlayBehaviour = null;
        searchedForPlayer = false;
        InitialState = null;
        BuiltInChildren = [];
    }
}
