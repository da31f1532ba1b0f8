/*
 * Fills the delegates through which toolkit widgets ask for atlases, icons, fonts, shaders and Lua
 * calls. Widgets that report through the push hooks gather in newWidgets until ProcessResRequest
 * hands them over as one group. Fonts go another way: OpenFontBundle answers at once, with null if
 * need be, and a download that it starts ends in LookForMissingFonts.
 */
using Client.Core;
using Client.Res;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Binds the hooks through which the toolkit reaches the game without depending on it.
public sealed partial class UIResourceManager
{
    /// <summary>
    /// Needs atlases, icons and references to be set already: a method group such as icons.GetIcon
    /// binds the object of this moment, and replacing it later would leave the hook on the old one.
    /// The lambdas look it up at each call.
    /// </summary>
    void BindHooks()
    {
        var table = ResCommon.instance;
        table.getAtlas = atlases.GetAtlas;
        table.checkDecodingAtlas = atlases.CheckDecodingAtlas;
        // Two waits in a row: GetAtlases calls back first, and only then does AfterDecoding
        // receive the names and the caller's fun.
        table.getAtlases = (names, fun) => GetAtlases(names, () => atlases.AfterDecoding(names, fun));
        table.getIcon = icons.GetIcon;
        // Not the GetDynamic for scripts, which begins a new load: the widget has begun this one itself.
        table.getDynamic = (widget, name, path, fun, lossless) => dynamicIcons.GetDynamic(widget, widget.IconCall, name, path, fun, lossless);
        table.pushSpriteIntoCreateContentList = PushSpriteIntoResInitList;
        table.pushTextureIntoCreateContentList = PushTextureIntoResInitList;
        table.pushLabelIntoCreateContentList = PushLabelIntoResInitList;
        table.loadTextureFromBytes = SyncResLoader.LoadTextureFromBytes;
        table.loadTextureFromBundle = SyncResLoader.LoadTextureFromBundle;
        table.getbundleInStreamingAsset = OpenFontBundle;
        table.delayToUnload = BundleFiles.DelayToUnload;
        table.getFilePathWithVersion = static path => ResService.Instance.GetFilePathWithVersion(path) ?? "";

        UIHelper.doLuaString = LuaScriptMgr.Instance.DoString;
        UIHelper.callLuaFunction = static (function, arguments) => function.LazyCall(arguments);
        UIHelper.getTransparentVersion = static shader => ShaderManager.Instance.GetTransparentVersion(shader);
        UIHelper.findShader = static name => ShaderManager.Instance.FindShader(name);
        UISprite.ReduceAtlasCountHandler = (widget, atlas) => references.ReduceResRefCount(widget?.GameObject, atlas);
        UITexture.reduceResRefDelegate = references.ReduceResRefCount;
        UITexture.addResRefDelegate = icons.AddReference;
        UIPanel.processResRequest = ProcessResRequest;
        UIAtlas.DelGetSpriteAtlasMap = GetResObjRefMap;

        // The switch is static, so each list type has its own. Of the generic BetterList only the
        // int version is switched here.
        BetterListVector3.UsePool = BetterListVector2.UsePool = BetterListColor32.UsePool = BetterList<int>.UsePool = true;
        betterListTimeout = mBetterListTimeout;   // the setter passes it to the pools
    }

    /// <summary>
    /// These look up newWidgets at each call. A hook bound straight to newWidgets.Add would go on
    /// filling the first group after ProcessResRequest has swapped it.
    /// </summary>
    void PushSpriteIntoResInitList(UISprite sp) => newWidgets.Add(sp);
    void PushTextureIntoResInitList(UITexture tex) => newWidgets.Add(tex);
    void PushLabelIntoResInitList(UILabel lb) => newWidgets.Add(lb);

    /// <summary>Hot: the panels call this in every frame, after all widgets have made their requests.</summary>
    void ProcessResRequest()
    {
        if (newWidgets.IsEmpty) return;
        var widgets = newWidgets;
        // Swapped before the work starts, so that widgets which report during initialisation join
        // the next group and do not alter the one in use.
        newWidgets = new();
        if (UIHelper.openWindowSyn) widgets.LoadAndInitialise(NewBundleGroup(), icons);
        else widgets.Initialise();
    }

    /// <summary>The system font has no bundle.</summary>
    static AssetBundle? OpenFontBundle(string path)
    {
        // Case matters: "UI/Font/Arial" ends here, while "UI/font/arial" is looked up as a bundle.
        if (path.Contains("Font/Arial", StringComparison.Ordinal)) return null;
        var bundle = BundleFiles.OpenBestCopy(path, out var info);
        if (!info.Exist()) JLog.Log("[KeyPath]Read Font bundle error!\t\tres not exist\tres[{0}]", path);
        // The download does not hold up the caller, who gets null now.
        if (bundle is null && UIBundles.MustBeDownloaded(path)) DownloadFont(path);
        return bundle;
    }

    /// <summary>Labels cannot wait for a font. They look for it again.</summary>
    static void DownloadFont(string path) => BundleRequest.Load("Font", path, AssetPRI.DownloadPRI_High, loader =>
    {
        // A null loader means failure. The retry is this same method, so a further failure comes
        // back here.
        if (loader is not null) LookForMissingFonts();
        else ResService.Instance.FailedDownloads.TryRequestLater(path, path, () => DownloadFont(path));
    });

    static void LookForMissingFonts()
    {
        UILabel.LookForMissingFonts();
        // Inactive texts are searched too, or those in hidden windows would still lack the font
        // when shown.
        foreach (var text in GameObject.FindAll<UIRichlabel>(includeInactive: true)) text.LookForMissingFonts();
    }
}
