using System.Numerics;
using Client.Core;
using Client.Platform;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Client.Update;

/// <summary>
/// The API of the loading view's script: the view's bundle with its objects, textures and shaders, the player's
/// answers, and a few helpers from classes that are not registered with Lua yet. The source of that bundle is
/// "platform/PlatformBundle.bundle".
/// </summary>
public class UpdateRes
{
    const string BundleName = "platform/PlatformBundle.ebon3d";

    static AssetBundle? updateBundle;

    /// <summary>Waits for the player's answer.</summary>
    public static Action<bool>? confirmCallback;

    /// <summary>Opens the view's bundle. Its shaders are available before the game's are loaded.</summary>
    public static void LoadRes()
    {
        string path = Locations.Readable(BundleName);
        updateBundle = File.Exists(path) ? BundleFiles.LoadBundleFromEncryptFile(path) : null;
        if (updateBundle is null) return;
        foreach (string shader in (string[])["Transparent Colored", "Text", "SdfText"]) ShaderManager.Instance.AddShader(updateBundle.Load<Shader>(shader));
    }

    /// <summary>Unloads the bundle; assets loaded from it stay valid.</summary>
    public static void UnloadRes()
    {
        BundleFiles.DelayToUnload(updateBundle);
        updateBundle = null;
    }

    /// <summary>A clone of the template of that name in the view's bundle. Only while the view is open.</summary>
    public static GameObject? LoadGameObject(string name)
    {
        if (!IsOpen()) return null;
        if (updateBundle!.Load<GameObject>(name) is { } template) return template.Clone();
        JLog.LogError("Can't Find GameObject<" + name + "> in PlatformBundle.ebon3d");
        return null;
    }

    /// <summary>A texture of the view's bundle. Only while the view is open.</summary>
    public static Texture? LoadTexture(string name)
    {
        if (!IsOpen()) return null;
        if (updateBundle!.Load<Texture>(name) is { } texture) return texture;
        JLog.LogError("Can't Find Texture<" + name + "> in PlatformBundle.ebon3d");
        UIHelper.PrintLuaStack();
        return null;
    }

    /// <summary>Plays a sound of the view's bundle as the game's music. Only while the view is open.</summary>
    /// <param name="volume">From 0 to 1; any other number stands for the player's setting.</param>
    public static void PlayBGMusic(string name, bool loop, float volume)
    {
        if (!IsOpen()) return;
        if (updateBundle!.Load<AudioClip>(name) is { } clip) soundManager.Instance.PlayBGMusic(clip, loop, volume);
        else JLog.LogError("Can't Find Sound<" + name + "> in PlatformBundle.ebon3d");
    }

    static bool IsOpen()
    {
        if (updateBundle is null) JLog.LogError("Bundle released !");
        return updateBundle is not null;
    }

    /// <summary>Reads "platform/NAME.ebon3d", a bundle that holds a single texture of the same name.</summary>
    public static Texture? ReadBundleTexture(string name)
    {
        string path = Locations.Readable($"platform/{name}.ebon3d");
        var bundle = File.Exists(path) ? BundleFiles.LoadBundleFromEncryptFile(path) : null;
        if (bundle is null)
        {
            JLog.LogError("Can't Load Bundle " + name);
            return null;
        }
        BundleFiles.DelayToUnload(bundle);
        return bundle.Load<Texture>(name);
    }

    /// <summary>Loads an image file by its path in the package.</summary>
    public static Texture? LoadTextureFromPng(string name) => SyncResLoader.LoadTextureFromPng(name);

    /// <summary>The host's native dialog, with a link to the new client.</summary>
    public static void popUpdateAlertView(string title, string message, string confirm, string cancel) =>
        Ebon3DHelper.popUpdateAlertView(title, message, confirm, cancel, ClientInfo.forceUpdateUrl ?? "");

    /// <summary>Opens the page of the new client.</summary>
    public static void ForceUpdate() => Ebon3DHelper.OpenBowser(ClientInfo.forceUpdateUrl ?? "");

    /// <summary>The player's answer. A second call is ignored.</summary>
    public static void Confirm(bool agreed)
    {
        var waiting = confirmCallback;
        confirmCallback = null;
        waiting?.Invoke(agreed);
    }

    /// <summary>For the view's retry button. Does nothing unless the update has failed.</summary>
    public static void RestartResUpdate() => UILoadPanel.Instance.RestartResUpdate();

    /// <summary>Shows everything that the loading view can show, one after the other.</summary>
    public static void TestLoadingPanel()
    {
        if (root is { } place) Routines.Start(LoadingViewTest.Run(place));
    }

    /// <summary>The first UI root.</summary>
    public static GameObject? root => UIRoot.list.Count > 0 ? UIRoot.list[0].GameObject : null;

    /// <param name="r">From 0 to 1, like the others.</param>
    public static void SetColor(UIWidget widget, float r, float g, float b) => widget.color = new(r, g, b);
    /// <summary>The parts of a nine-slice picture that keep their size, in pixels: left, bottom, right, top.</summary>
    public static void SetTextureBorder(UITexture texture, float x, float y, float z, float w) => texture.border = new(x, y, z, w);
    /// <summary>Lets the object's widget be touched, and keeps touches from what lies behind it.</summary>
    public static void AddWidgetCollider(GameObject? go) => PentoTools.AddWidgetCollider(go);

    public static void ScreenSize(out int width, out int height) => (width, height) = (Screen.Width, Screen.Height);

    // Transform components as plain numbers.
    public static void GetTransformLocalPos(Transform transform, out float x, out float y, out float z) => Split(transform.LocalPosition, out x, out y, out z);
    public static void SetTransformLocalPos(Transform transform, float x, float y, float z) => transform.LocalPosition = new(x, y, z);
    public static void GetTransformLocalScale(Transform transform, out float x, out float y, out float z) => Split(transform.LocalScale, out x, out y, out z);
    public static void SetTransformLocalScale(Transform transform, float x, float y, float z) => transform.LocalScale = new(x, y, z);

    public static void GetTransformLocalRotation(Transform transform, out float x, out float y, out float z, out float w)
    {
        var rotation = transform.LocalRotation;
        (x, y, z, w) = (rotation.X, rotation.Y, rotation.Z, rotation.W);
    }

    public static void SetTransformLocalRotation(Transform transform, float x, float y, float z, float w) => transform.LocalRotation = new(x, y, z, w);

    static void Split(Vector3 vector, out float x, out float y, out float z) => (x, y, z) = (vector.X, vector.Y, vector.Z);
}
