using Client.Core;
using Client.Res;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// What nobody has shown for a while is given back, in one walk over the records a second.
public sealed partial class UIResourceManager
{
    /// <summary>Seconds between two walks that nobody forces.</summary>
    public static float AtlasRemoveRepeatrate = 1;

    float mLastTickTime, mBetterListTimeout = 30;
    // Whose time has come, in the order in which they go.
    readonly List<RemoveResInfo> iconList = [], atlList = [], dynamicList = [];

    /// <summary>The layouts of windows by their names, the oldest first.</summary>
    internal readonly OrderedDictionary<string, WindowTemplateInfo> WindowTemplate = [];

    /// <summary>For how many seconds idle buffers of vertices are kept.</summary>
    public float betterListTimeout
    {
        get => mBetterListTimeout;
        set => BetterListVector3.timeOut = BetterListVector2.timeOut = BetterListColor32.timeOut = BetterList<int>.timeOut = mBetterListTimeout = value;
    }

    /// <param name="force">Memory is short, or the scene changes: what nobody shows goes now, however long it has been idle.</param>
    internal void TryUnloadUIResouce(bool force)
    {
        float now = Time.RealNow;
        if (!force && now - mLastTickTime <= AtlasRemoveRepeatrate) return;
        mLastTickTime = now;
        BetterListVector3.AgePools();
        BetterListVector2.AgePools();
        BetterListColor32.AgePools();
        BetterList<int>.AgePools();

        foreach (var record in RemoveResInfoMap.Values)
        {
            if (record.count != 0 || !force && now - record.time < GetResCacheTime(record.resourceType)) continue;
            var due = record.resourceType switch
            {
                ResourceType.Type_DynamicAtlas => dynamicList,
                ResourceType.Type_Atlas => atlList,
                _ => iconList,
            };
            due.Add(record);
        }
        Release(iconList);
        Release(atlList);
        Release(dynamicList);
        ForgetOldTemplate(now);
    }

    void Release(List<RemoveResInfo> due)
    {
        foreach (var record in due)
        {
            RemoveResInfoMap.Remove((record.resourceType, record.name));
            UnusedAssets.Mark(1);
            try { RemoveResData(record.name, record.resourceType); }
            catch (Exception e) { JLog.LogWarning("{0} is not given back as a whole: {1}", record.name, e); }
        }
        due.Clear();
    }

    void RemoveResData(string name, ResourceType sType)
    {
        switch (sType)
        {
            case ResourceType.Type_Atlas:
                ReleaseAtlasData(name, GetAtlasPath(name, false));
                JLog.IfLog("[key:remove atlas] [{0,-30}]time:{1:#0.000}", name, Time.RealNow);
                break;
            case ResourceType.Type_Frame:
                ReleaseAtlasData(name, GetAtlasPath(name, true));
                break;
            case ResourceType.Type_Icon:
                ReleaseIcon(name);
                break;
            case ResourceType.Type_Texture:
                ReleaseIconTexture(name);
                break;
            case ResourceType.Type_DynamicAtlas:
                ReleaseDynamicAtlas(name);
                break;
        }
    }

    /// <summary>One a walk, so that many windows which are closed together are not felt.</summary>
    void ForgetOldTemplate(float now)
    {
        foreach (var (name, template) in WindowTemplate)
        {
            if (now - template.startTime <= template.timeOut) continue;
            WindowTemplate.Remove(name);
            DestroyNow(template.windowObj);
            UnusedAssets.Mark(1);
            return;
        }
    }

    /// <summary>An update may have replaced every file: nothing that was loaded counts any more, shown or not.</summary>
    internal void Reload()
    {
        foreach (var record in RemoveResInfoMap.Values) record.count = 0;
        foreach (var template in WindowTemplate.Values) DestroyNow(template.windowObj);
        WindowTemplate.Clear();
        mdefaultAtlas = null;
        DropDefaultIcon();
        TryUnloadUIResouce(true);
        UILabel.LookForMissingFonts();

        // It may name other defaults.
        JLog.Log("UIResourceManager Reload Setting");
        string settings = $"/misc/{ClientInfo.GetOsType()}/panel_setting.lua";
        byte[]? script = ResService.Instance.ReadFileWithVersion(settings);
        if (script is not null) LuaScriptMgr.Instance.DoFile(ref script, settings);
    }
}
