using System.Text;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A callback without arguments, as scripts give it.</summary>
public delegate void voidDelegate();

/// <summary>
/// What the toolkit asks of the game around it: atlases, pictures, fonts, shaders and used widgets. Each field is a hook
/// that the game fills at its start, and whoever fills one stands above the toolkit. Without a game the hooks lead to
/// <see cref="UILoader"/> and to the files beside the program.
/// </summary>
public sealed class ResCommon
{
    public delegate void SpriteHook(string symbol, ref UIAtlas? atlas, ref List<string> sprites, UISprite? sprite, voidDelegate? fun);

    internal static ResCommon? mInstance;
    /// <summary>The platform's name in the paths of bundles; "android" while it is empty.</summary>
    public static string m_Platform = "";
    /// <summary>Where texture widgets put their keys together.</summary>
    internal static readonly StringBuilder sb = new();

    /// <summary>A texture whose pixels are a resource's bytes: name, width, height and format.</summary>
    public Func<string, int, int, TextureFormat, Texture?>? loadTextureFromBytes;
    public Func<string, Texture?>? loadTextureFromBundle;
    /// <summary>A font's bundle, which goes to <see cref="delayToUnload"/> afterwards.</summary>
    public Func<string, AssetBundle?>? getbundleInStreamingAsset;

    // Widgets that need a resource, to be served together with all others of their frame.
    public Action<UISprite>? pushSpriteIntoCreateContentList;
    public Action<UITexture>? pushTextureIntoCreateContentList;
    public Action<UILabel>? pushLabelIntoCreateContentList;

    // Used widgets that wait for a new life. Without one the caller makes a widget.
    public Func<UISprite?>? getSpriteFromPool;
    public Func<UIButton?>? getButtonFromPool;
    public Func<UILabel?>? getLabelFromPool;
    public Func<UITexture?>? getUITexturePool;

    // What is at hand is given inside the call. Otherwise the callback tells that it has come, and the caller asks again.
    public Action<List<string>, voidDelegate?>? getAtlases;
    public SpriteHook? getsprite;
    /// <summary>The object that will show the atlas, the atlas's name, the callback, and whether it holds the frames of an effect.</summary>
    public Func<GameObject?, string, voidDelegate?, bool, UIAtlas?>? getAtlas;
    /// <summary>
    /// Puts an icon on the widget: its name, its path, a callback, and whether to decode losslessly. When the bundle must be
    /// loaded first, the hook sets the icon later and then runs the callback; the widget does not ask again.
    /// </summary>
    public Action<UITexture, string, string, voidDelegate?, bool>? getIcon;
    /// <summary>The same for pictures that share a texture made while the game runs.</summary>
    public Action<UITexture, string, string, voidDelegate?, bool>? getDynamic;
    public Func<string, Shader?>? findShader;

    public Action<object>? destroyLuaObj;
    /// <summary>True when the sprite is already waiting for its atlas, which other threads decode.</summary>
    public Func<UISprite, bool>? checkDecodingAtlas;
    /// <summary>A widget of this group of windows has what it needs.</summary>
    public Action<int>? checkWindowOpen;
    /// <summary>A texture from a WebP file: its bytes, what it is for, whether 16 bits a pixel will do, and whether only the device keeps it.</summary>
    public Func<byte[], int, bool, bool, Texture?>? convertWebpTexture;
    public Action<AssetBundle>? delayToUnload;
    public Func<string, string>? getFilePathWithVersion;

    ResCommon() { }

    /// <summary>The pictures of windows may be stored at this part of their size.</summary>
    public float UIWebpScale => CommonConst.UIWebpScale;
    public bool OpenScrollViewTextureAntiAliasing => CommonConst.OpenScrollViewTextureAntiAliasing;

    /// <summary>The game's service makes its object before it comes here, so the defaults are for programs without one.</summary>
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

    /// <summary>How widgets ask <see cref="findShader"/>. Null for a shader that is missing or has ended.</summary>
    internal static Shader? FindShader(string name) => instance.findShader?.Invoke(name).OrNull();

    public static string GetOsType() => m_Platform.Length > 0 ? m_Platform : "android";

    public static void BindResDelegate()
    {
        var (table, loader) = (instance, UILoader.instance);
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
