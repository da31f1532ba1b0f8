using Client.Core;
using Client.Res;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// How the toolkit comes to the game's services without knowing them.
public sealed partial class UIResourceManager
{
    void BindHooks()
    {
        var table = ResCommon.instance;
        table.getAtlas = GetAtlas;
        table.checkDecodingAtlas = CheckDecodingAtlas;
        table.getAtlases = (names, fun) => GetAtlases(names, () => AfterDecoding(names, fun), absolutePath: false);
        table.getIcon = GetIcon;
        table.getDynamic = GetDynamic;
        table.pushSpriteIntoCreateContentList = PushSpriteIntoResInitList;
        table.pushTextureIntoCreateContentList = PushTextureIntoResInitList;
        table.pushLabelIntoCreateContentList = PushLabelIntoResInitList;
        table.convertWebpTexture = WebPConvert.ConvertTextureImmediately;
        table.loadTextureFromBytes = SyncResLoader.LoadTextureFromBytes;
        table.loadTextureFromBundle = SyncResLoader.LoadTextureFromBundle;
        table.getbundleInStreamingAsset = OpenFontBundle;
        table.delayToUnload = BundleFiles.DelayToUnload;
        table.getFilePathWithVersion = static path => ResService.Instance.GetFilePathWithVersion(path) ?? "";

        UIHelper.doLuaString = LuaScriptMgr.Instance.DoString;
        UIHelper.callLuaFunction = static (function, arguments) => function.LazyCall(arguments);
        UIHelper.getTransparentVersion = static shader => ShaderManager.Instance.GetTransparentVersion(shader);
        UIHelper.findShader = static name => ShaderManager.Instance.FindShader(name);
        UISprite.ReduceAtlasCountHandler = (sprite, atlas) => ReduceResRefCount(sprite?.GameObject, atlas);
        UITexture.reduceResRefDelegate = ReduceResRefCount;
        UIPanel.processResRequest = ProcessResRequest;
        UIAtlas.DelGetSpriteAtlasMap = GetResObjRefMap;

        BetterListVector3.UsePool = BetterListVector2.UsePool = BetterListColor32.UsePool = BetterList<int>.UsePool = true;
        betterListTimeout = mBetterListTimeout;
    }

    /// <summary>Labels bring the system's own fonts themselves.</summary>
    static AssetBundle? OpenFontBundle(string path)
    {
        if (path.Contains("Font/Arial", StringComparison.Ordinal)) return null;
        var bundle = BundleFiles.OpenBestCopy(path, out var info);
        if (!info.Exist()) JLog.Log("[KeyPath]Read Font bundle error!\t\tres not exist\tres[{0}]", path);
        return bundle;
    }
}
