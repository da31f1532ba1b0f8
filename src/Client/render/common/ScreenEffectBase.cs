using System.Numerics;
using Client.Core;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.Render;

/// <summary>
/// A screen effect written in Lua: a full-screen quad in front of the UI camera, and that camera's frame events
/// forwarded to Lua functions. Each function receives the script's table.
/// </summary>
public sealed partial class ScreenEffectBase : ScriptBehaviour
{
    /// <summary>The quad's renderer. It has no material until a script gives it one.</summary>
    public static Renderer? render;
    public static Mesh? mesh;
    static GameObject? meshObj;
    /// <summary>The window's size for which the quad was built.</summary>
    static (int Width, int Height) quadSize;

    LuaTable? table;
    LuaFunction? onPreRender, onEnable, onDisable, onDestroy, onPostRender, onUpdate, onLateUpdate;

    /// <summary>Null without a UI camera. A second call reuses the component and the quad and replaces the functions.</summary>
    public static ScreenEffectBase? Create(
        LuaTable? table, LuaFunction? onPreRender, LuaFunction? onEnable, LuaFunction? onDisable, LuaFunction? onDestroy,
        LuaFunction? onPostRender, LuaFunction? onUpdate, LuaFunction? onLateUpdate)
    {
        if (UICamera.list.size == 0 || UICamera.list[0].cachedCamera is not { } camera) return null;
        var effect = camera.GameObject.GetOrAdd<ScreenEffectBase>();
        if (!ReferenceEquals(effect.table, table)) effect.table?.Dispose();
        effect.table = table;
        LuaScriptMgr.Replace(ref effect.onPreRender, onPreRender);
        LuaScriptMgr.Replace(ref effect.onEnable, onEnable);
        LuaScriptMgr.Replace(ref effect.onDisable, onDisable);
        LuaScriptMgr.Replace(ref effect.onDestroy, onDestroy);
        LuaScriptMgr.Replace(ref effect.onPostRender, onPostRender);
        LuaScriptMgr.Replace(ref effect.onUpdate, onUpdate);
        LuaScriptMgr.Replace(ref effect.onLateUpdate, onLateUpdate);
        BuildQuad(camera);
        meshObj!.KeptAcrossScenes = true;
        if (effect.Running) effect.OnEnabled();
        else effect.Enabled = true;
        return effect;
    }

    /// <summary>Releases the table and every function. The quad then ends with the scene.</summary>
    public void Clear()
    {
        // A script may have given it a parent. The setting would then change the parent's whole hierarchy.
        if (meshObj != null && meshObj.Transform.Parent == null) meshObj.KeptAcrossScenes = false;
        foreach (var handle in (LuaHandle?[])[table, onPreRender, onEnable, onDisable, onDestroy, onPostRender, onUpdate, onLateUpdate])
            handle?.Dispose();
        table = null;
        onPreRender = onEnable = onDisable = onDestroy = onPostRender = onUpdate = onLateUpdate = null;
    }

    static void BuildQuad(Camera camera)
    {
        if (meshObj == null)
        {
            DestroyNow(mesh);
            meshObj = new GameObject("ScreenEffectMesh") { Layer = CommonConst.UILayer };
            meshObj.Add<MeshFilter>();
            render = meshObj.Add<MeshRenderer>();
        }
        if (mesh == null) mesh = new Mesh { Name = meshObj.Name };
        meshObj.Get<MeshFilter>()!.Mesh = mesh;

        var place = meshObj.Transform;
        place.SetParent(null);
        place.LocalPosition = Vector3.Zero;
        place.LocalRotation = Quaternion.Identity;
        place.LocalScale = Vector3.One;

        quadSize = (Screen.Width, Screen.Height);
        Vector2[] corners = [new(0, 0), new(0, 1), new(1, 1), new(1, 1), new(1, 0), new(0, 0)];
        mesh.Vertices = Array.ConvertAll(corners, corner => camera.ScreenToWorld(new(corner.X * Screen.Width, corner.Y * Screen.Height, 1)));
        mesh.SetStream(VertexStream.Uv0, corners);
        mesh.SetTriangles([0, 1, 2, 3, 4, 5]);
        mesh.RecalculateBounds();
    }

    protected override void OnEnabled()
    {
        if (meshObj != null) meshObj.Active = true;
        Call(onEnable);
    }

    protected override void OnUpdate() => Call(onUpdate);
    protected override void OnLateUpdate() => Call(onLateUpdate);

    protected override void OnBeforeCulling()
    {
        if (meshObj != null && quadSize != (Screen.Width, Screen.Height)) BuildQuad(Get<Camera>()!);
    }

    protected override void OnBeforeRender() => Call(onPreRender);
    protected override void OnAfterRender() => Call(onPostRender);

    protected override void OnDisabled()
    {
        if (meshObj != null) meshObj.Active = false;
        Call(onDisable);
    }

    protected override void OnDestroyed()
    {
        Call(onDestroy);
        Clear();
    }

    void Call(LuaFunction? function)
    {
        if (function != null) function.Call(table);
    }
}
