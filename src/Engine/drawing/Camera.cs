using System.Numerics;

namespace EbonEngine;

/// <summary>Draws what its mask lets through, into the window or a texture, in the order of <see cref="Depth"/>.</summary>
public sealed partial class Camera : Behaviour
{
    [Stored] public float Depth, Near = 0.3f, Far = 1000, FieldOfView = 60, OrthographicSize = 5;
    [Stored] public bool Orthographic;
    [Stored] public int LayerMask = -1;
    [Stored] public ClearMode Clear = ClearMode.Color;
    [Stored] public Color Background;
    [Stored] public Vector4 Viewport = new(0, 0, 1, 1);
    [Stored] public RenderTexture? Target;
    /// <summary>Set, they stand in for the matrices that placement and lens give.</summary>
    public Matrix4x4? OwnView, OwnProjection;

    public static Camera? Main => GameObject.FindByTag("MainCamera")?.Get<Camera>();
    public static Camera? Current { get; private set; }

    internal override void Join() => Engine.Current.Cameras.Add(this);
    internal override void Leave() => Engine.Current.Cameras.Remove(this);

    /// <summary>Draws now, also while disabled. Scripts may change target and materials up to the step before drawing.</summary>
    public void Render()
    {
        var (device, list, outer) = (Engine.Current.Device, Engine.Current.Cameras.DrawList, Current);
        Current = this;
        Tell(Calls.BeforeCulling);
        list.Collect(this);           // visible renderers; each is told that it will be drawn
        Tell(Calls.BeforeRender);
        list.SortAndMerge();          // materials are read here; equal neighbours become one call
        device.SetTarget(Target, Viewport);
        device.Clear(Clear, Background);
        device.Draw(list.Calls, list.Places);
        Tell(Calls.ImageEffect);
        Tell(Calls.AfterRender);
        Current = outer;
    }

    void Tell(Calls call) { /* the scripts on this object whose Calls hold it */ }
    public Vector3 WorldToScreen(Vector3 point) => throw new NotImplementedException();
    public Vector3 ScreenToWorld(Vector3 point) => throw new NotImplementedException();
}

/// <summary>Something to draw at an object's place. Reading <see cref="Material"/> gives this renderer its own copy.</summary>
public abstract partial class Renderer : Behaviour
{
    [Stored] public Material[] SharedMaterials = [];
    [Stored] public int SortingOrder;
    public PropertySet? Overrides;
    public Material Material => throw new NotImplementedException();
    internal abstract Mesh? Mesh { get; }
    internal override void Join() => Engine.Current.Cameras.Renderers.Add(this);
    internal override void Leave() => Engine.Current.Cameras.Renderers.Remove(this);
}
