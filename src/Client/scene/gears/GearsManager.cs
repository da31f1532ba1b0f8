using System.Numerics;
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>The gears that scripts create themselves.</summary>
public sealed class GearsManager : Singleton<GearsManager>
{
    /// <summary>
    /// Turns an object into a floor trigger for the main role, the model of entity type 0: a box of 0.5 by 0.5 by 1 units around its position,
    /// or larger if the object is scaled. His whole body counts, so a trigger on a low floor also fires when he walks below it. A rider sits
    /// above it: scale the object upwards, such as <c>LocalScale</c> 1, 4, 1 for a saddle below 1 unit. Rays hit the box unless
    /// <c>go.Layer = 2</c>. A second call replaces the flag and both callbacks, but does not bring back the one step of a call with false.
    /// </summary>
    /// <param name="is_repetion">With false, only his first step on it calls "start_callback".</param>
    /// <param name="start_callback">Called when he steps on it.</param>
    /// <param name="end_callback">
    /// Called each time he has left it; not when the object is destroyed under him, and while it is inactive only once it is active again.
    /// </param>
    public void CreateTreadAboveGear(GameObject go, bool is_repetion, LuaFunction? start_callback, LuaFunction? end_callback)
    {
        var box = go.GetOrAdd<BoxCollider>();
        box.Center = Vector3.Zero;
        box.Size = new(0.5f, 0.5f, 1);
        box.IsTrigger = true;

        var tread = go.GetOrAdd<TreadAboveGear>();
        tread.SetRepetion(is_repetion);
        tread.SetCallBack(start_callback, end_callback);
    }
}
