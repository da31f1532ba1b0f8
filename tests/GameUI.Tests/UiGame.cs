using Client.Core;
using Client.GameUI;
using Client.Res;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

/// <summary>
/// An installed client whose widgets get their resources from the resource manager. Tests pack bundles and step frames; a frame includes
/// loading, decoding and unloading.
/// </summary>
sealed class UiGame : IDisposable
{
    public PackedGame Game { get; } = new();
    public Stage Stage => Game.Client.Stage;
    public UIResourceManager Service { get; }
    /// <summary>The parent for widgets.</summary>
    public GameObject Panel { get; }

    public UiGame()
    {
        Service = UIResourceManager.instance;
        UIResourceManager.MinResCacheTime = 60;
        UIResourceManager.MaxResCacheTime = 180;
        UIResourceManager.IconCacheTime = 5;
        UIResourceManager.ResCacheTime = 60;
        TexDecoder.Instance.Start();
        Panel = PentoTools.CreateUI(false).GameObject;
        Step();
    }

    /// <summary>Packs an atlas with sprites side by side, each 8 pixels wide.</summary>
    public void PackAtlas(string name, params string[] sprites) => Game.PackAssets("gui/Atlas/" + name, [.. Atlas(name, sprites), EncodedImage(name)]);

    /// <summary>Packs an icon bundle.</summary>
    public void PackIcons(string path, params string[] icons) => Game.PackAssets("gui/Icon/" + path, [.. icons.Select(static icon => EncodedImage(icon))]);

    /// <summary>An atlas and its material, without the texture.</summary>
    public static EngineObject[] Atlas(string name, params string[] sprites)
    {
        var template = GameObject.NewTemplate(name);
        var atlas = template.Add<UIAtlas>();
        atlas.spriteMaterial = new Material(Shader.Find("Unlit/Transparent Colored")) { Name = name };
        atlas.spriteList = [.. sprites.Select(static (sprite, i) => new UISpriteData { name = sprite, x = i * 8, width = 8, height = 8 })];
        return [template, atlas.spriteMaterial];
    }

    public static TextAsset EncodedImage(string name, int width = 32, int height = 8)
    {
        var image = new Image(width, height);
        Array.Fill(image.Pixels, (byte)255);
        return new TextAsset(name, image.EncodeWebP());
    }

    public void Step(int frames = 1)
    {
        for (; frames > 0; frames--)
        {
            TexDecoder.Instance.OnUpdate();
            Service.OnUpdate();
            Game.Step();
        }
    }

    /// <summary>Steps frames until the condition holds, giving worker threads time to finish.</summary>
    public void StepUntil(Func<bool> happened) => Game.StepUntil(() =>
    {
        if (happened()) return true;
        TexDecoder.Instance.OnUpdate();
        Service.OnUpdate();
        return false;
    });

    /// <summary>Steps frames until every requested bundle has loaded or failed.</summary>
    public void Settle() => StepUntil(() => BatchManager.instance.Loaders.All(static loader => loader.isDone));

    /// <summary>Exposes the client's classes to scripts.</summary>
    public static void BindScripts()
    {
        LuaBinder.register_over = false;
        LuaBinder.Bind(LuaScriptMgr.Instance.GetL());
        LuaBinder.RegisterAll();
    }

    public void Dispose()
    {
        TexDecoder.Instance.OnDestroy();
        TexDecoder.DestroyInstance();
        Game.Dispose();
        UIPanel.processResRequest = null;
        UIPanel.selfLateUpdate = true;
        UIHelper.openWindowSyn = true;
        UIHelper.UIUseAsynDecode = true;
    }
}
