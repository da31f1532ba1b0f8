using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A callback without arguments that scripts can supply.</summary>
public delegate void voidDelegate();

/// <summary>
/// The hooks through which the toolkit gets atlases, textures, fonts, shaders and pooled widgets without depending on the game, which binds
/// them at start-up. Without a game they default to <see cref="UILoader"/> and the files next to the program.
/// </summary>
public sealed class ResCommon
{
    public delegate void SpriteHook(string symbol, ref UIAtlas? atlas, ref List<string> sprites, UISprite? sprite, voidDelegate? fun);

    internal static ResCommon? mInstance;
    /// <summary>The platform name in bundle paths; empty means "android".</summary>
    public static string m_Platform = "";

    /// <summary>Creates a texture from a resource's raw pixels: name, width, height and format.</summary>
    public Func<string, int, int, TextureFormat, Texture?>? loadTextureFromBytes;
    public Func<string, Texture?>? loadTextureFromBundle;
    /// <summary>Opens a font's bundle, which the caller passes to <see cref="delayToUnload"/> afterwards.</summary>
    public Func<string, AssetBundle?>? getbundleInStreamingAsset;

    // Queue a widget that needs a resource, so that all requests of a frame are loaded together.
    public Action<UISprite>? pushSpriteIntoCreateContentList;
    public Action<UITexture>? pushTextureIntoCreateContentList;
    public Action<UILabel>? pushLabelIntoCreateContentList;

    // Take a widget from a pool. On null the caller creates one.
    public Func<UISprite?>? getSpriteFromPool;
    public Func<UIButton?>? getButtonFromPool;
    public Func<UILabel?>? getLabelFromPool;
    public Func<UITexture?>? getUITexturePool;

    // Loads atlases and then runs the callback, inside the call if they are all loaded.
    public Action<List<string>, voidDelegate?>? getAtlases;
    /// <summary>
    /// Returns a loaded atlas, or null and runs the callback when its load has ended. Arguments: the referencing object, the atlas name,
    /// the callback, and whether it is a frame-effect atlas.
    /// </summary>
    public Func<GameObject?, string, voidDelegate?, bool, UIAtlas?>? getAtlas;
    /// <summary>True while worker threads decode the sprite's atlas; the sprite gets it afterwards and need not ask for it.</summary>
    public Func<UISprite, bool>? checkDecodingAtlas;
    /// <summary>
    /// Puts an icon on the widget: its name, its path, a callback, and whether to decode losslessly. The callback runs once, when the widget
    /// has its icon or will not get it, perhaps inside the call. Until then a placeholder may be on the widget.
    /// </summary>
    public Action<UITexture, string, string, voidDelegate?, bool>? getIcon;
    /// <summary>The same for icons in the dynamic atlas.</summary>
    public Action<UITexture, string, string, voidDelegate?, bool>? getDynamic;
    public Func<string, Shader?>? findShader;
    /// <summary>Tells a group of windows that one of the widgets for which it waits has its resource or will not get it.</summary>
    public Action<int>? checkWindowOpen;

    public Action<AssetBundle>? delayToUnload;

    // The toolkit calls none of these.
    public SpriteHook? getsprite;
    public Action<object>? destroyLuaObj;
    public Func<string, string>? getFilePathWithVersion;

    ResCommon() { }

    /// <summary>The scale at which UI images may be stored.</summary>
    public float UIWebpScale => CommonConst.UIWebpScale;
    public bool OpenScrollViewTextureAntiAliasing => CommonConst.OpenScrollViewTextureAntiAliasing;

    /// <summary>The game creates its resource object before it first gets here, so the defaults are bound only in programs without one.</summary>
    public static ResCommon instance
    {
        get
        {
            if (mInstance is not null) return mInstance;
            mInstance = new ResCommon();
            if (GameObject.Find("UI_Resource") == null)
            {
                UILoader.CreateInstance();
                BindResDelegate();
            }
            return mInstance;
        }
    }

    /// <summary>Calls <see cref="findShader"/>. Null for a missing or destroyed shader.</summary>
    internal static Shader? FindShader(string name) => instance.findShader?.Invoke(name).OrNull();

    public static string GetOsType() => m_Platform.Length > 0 ? m_Platform : "android";

    public static void BindResDelegate()
    {
        var table = instance;
        var loader = UILoader.instance;
        table.getbundleInStreamingAsset = OpenBundleBesideProgram;
        table.getFilePathWithVersion = PathBesideProgram;
        table.delayToUnload = static bundle => bundle.Close(keepLoaded: true);

        table.pushSpriteIntoCreateContentList = static sprite => sprite.InitAtlas();
        table.pushTextureIntoCreateContentList = static texture => texture.GetTexture();
        table.pushLabelIntoCreateContentList = static _ => { };

        table.getSpriteFromPool = static () => null;
        table.getButtonFromPool = static () => null;
        table.getLabelFromPool = static () => null;
        table.getUITexturePool = static () => null;

        table.getAtlases = static (_, fun) => fun?.Invoke();
        table.getsprite = loader.GetSprite;
        table.getAtlas = loader.GetAtlas;
        table.getIcon = static (_, _, _, _, _) => { };
        table.findShader = loader.FindShader;
    }

    static string PathBesideProgram(string path) => $"{Application.Folders.Data}/../StreamingAssets/{path}";

    static AssetBundle? OpenBundleBesideProgram(string path)
    {
        string file = PathBesideProgram(path);
        if (File.Exists(file)) return AssetBundle.Open(file);
        JLog.LogError("[keypath] getbundleInStreamingAsset: file not exist, path = {0}", file);
        return null;
    }
}
