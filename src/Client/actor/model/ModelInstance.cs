using Client.Instances;
using EbonEngine;

namespace Client.Actor;

/// <summary>The <see cref="Instance"/> of a model, which also knows the GPU-skinning component and how the object arrived.</summary>
public sealed class ModelInstance : Instance
{
    SkelvoPlayerBehaviour? mPlayBehaviour;
    bool searchedForPlayer;

    /// <summary>The object when it arrived.</summary>
    internal ObjectSnapshot? InitialState { get; set; }
    /// <summary>False when a script has changed the object in a way that cannot be undone for its next user.</summary>
    internal bool CanBePooled { get; set; }
    /// <summary>The renderers that came with the object, inactive ones included. Those of what it carries belong to others.</summary>
    internal IEnumerable<Renderer> Renders => InitialState?.FindAll<Renderer>() ?? [];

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
        CanBePooled = false;
    }
}
