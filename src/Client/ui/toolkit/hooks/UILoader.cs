using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The fallback resource provider for programs without the game's resource manager. It finds the toolkit's own shaders, but has no atlases,
/// fonts or icons.
/// </summary>
public sealed class UILoader
{
    readonly record struct SpriteSet(string atlas, string sprite);

    static UILoader? mLoader;

    /// <summary>The engine instance with which the toolkit's shaders are registered.</summary>
    Engine? offeredTo;

    public static UILoader instance
    {
        get
        {
            CreateInstance();
            return mLoader!;
        }
    }

    public static void CreateInstance() => mLoader ??= new UILoader();

    public T? GetResource<T>(string name) where T : class => null;

    public List<T> GetResources<T>(IEnumerable<string> names) where T : class => [.. names.Select(GetResource<T>).OfType<T>()];

    public UIAtlas? GetAtlas(GameObject? owner, string name, voidDelegate? fun, bool frameEffect) => GetResource<UIAtlas>(name);

    public UIAtlas? GetResource_Ex(string name, voidDelegate? fun)
    {
        if (fun is null) return GetResource<UIAtlas>(name);
        fun();
        return null;
    }

    public UIFont? GetFont(string fontName) => GetResource<UIFont>(fontName);

    public UIFont? GetFont_Ex(string name, voidDelegate? fun)
    {
        var font = GetFont(name);
        fun?.Invoke();
        return font;
    }

    public void GetIcon(UITexture t, string name, string iconPath, voidDelegate? fun) { }

    public Shader? FindShader(string shaderName)
    {
        if (!ReferenceEquals(offeredTo, Engine.Current))
        {
            offeredTo = Engine.Current;
            ClientShaders.Offer();
        }
        return Shader.Find(shaderName);
    }

    /// <summary>Parses a list of atlas and sprite names such as "common:coin|common:gem".</summary>
    public void GetSprite(string symbol, ref UIAtlas? atlas, ref List<string> Sprites, UISprite? sprite, voidDelegate? fun)
    {
        if (string.IsNullOrEmpty(symbol)) return;
        var sets = new List<SpriteSet>();
        foreach (string piece in symbol.Split('|'))
        {
            int colon = piece.IndexOf(':');
            if (colon >= 0) sets.Add(new(piece[..colon], piece[(colon + 1)..]));
        }
        Sprites.AddRange(sets.Select(static set => set.sprite));
        if (GetResources<UIAtlas>(sets.Select(static set => set.atlas)) is [var first, ..]) atlas = first;
        fun?.Invoke();
    }
}
