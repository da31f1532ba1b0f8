/*
 * Runs short Lua scripts against the C# classes registered with the script engine and checks what
 * comes back. The constructor registers the bindings afresh for each case, since xUnit makes a new
 * instance per case. The one theory runs the script, expects true as its first result, and then
 * looks at the log and at a static scale for side effects. Dispose undoes the changes to static
 * state.
 */
using Client.Core;
using Client.Script;
using Client.Toolbox;
using EbonEngine;

namespace Core.Tests;

/// <summary>The core services as a script calls them.</summary>
public sealed class ScriptAccessTests : IDisposable
{
    readonly Installation client = new();
    readonly LuaScriptMgr scripts = LuaScriptMgr.Instance;

    public ScriptAccessTests()
    {
        // The cookie manager outlives a test, so it is dropped before and after each one;
        // otherwise a store made by an earlier case would still be there.
        CookieManager.DestroyInstance();
        LuaBinder.register_over = false;
        LuaBinder.BindFirst(scripts.GetL());
        LuaBinder.Bind(scripts.GetL());
        LuaBinder.RegisterAll();
    }

    public void Dispose()
    {
        // One script sets this static to 0.5 through LuaUIWebpScale, which would carry over into
        // later tests.
        CommonConst.UIWebpScale = CommonConst.GlobalWebpScale;
        CookieManager.DestroyInstance();
        scripts.Destroy();
        client.Dispose();
    }

    [Theory]
    [InlineData("""JLog.Log("{0} is {1}", "a", 2) return true""")]
    [InlineData("""CommonConst.MaxAvatarCount = 7 CommonConst.LuaUIWebpScale = 0.5 return CommonConst.MaxAvatarCount == 7""")]
    [InlineData("""return CommonConst.DefaultLayer == nil and Util.InitEncryptKey == nil""")]
    [InlineData("""
        local o = EbonEngine.GameObject.Create("o") Util.SetTransformPos(o.Transform, 1, 2, 3)
        local x, y, z = Util.GetTransformPos(o.Transform, 0, 0, 0)
        return x == 1 and y == 2 and z == 3
        """)]
    [InlineData("""local hit, x = Util.PhysicRaycast(0, 0, 0, 0, 0, 1, 5, -1, 0, 0, 0) return hit == 0 and x == 0""")]
    [InlineData("""
        return Util.IsFunExist("FastBloom") and Util.IsMemExist(Util.GetClassType(), "GetChild")
        and Util.MD5Buffer("") == "d41d8cd98f00b204e9800998ecf8427e"
        """)]
    [InlineData("""
        local q = HardWareQuality.QualityInfo.New() q.mPlayerCount = 3 HardWareQuality.SetLowQualityInfo(q)
        return HardWareQuality.GetQualityInfo().mPlayerCount == 3
        """)]
    [InlineData("""local s = CSSleepManager.GetInstance() s:RegisterLuaFun(function() end, function() end) return s.IsWakeUp and not s.canCheck""")]
    [InlineData("""return SmoothModule.GetInstance():GetSmoothLevel() == 0""")]
    [InlineData("""local stores = CookieManagerSpace.CookieManager stores.m_state = stores.m_state return type(stores.m_state) == "userdata" """)]
    [InlineData("""
        local store = CookieManagerSpace.CookieManager.sharedCookieManager()
        store:CreateCookie("Common", nil)
        Cookies.common.x = 5
        store:WriteSingleCookie("common", nil, nil)
        Cookies.common.x = 6
        return store:CreateCookie("common", nil) and Cookies.common.x == 5
        """)]
    public void Scripts_reach_the_core_services(string script)
    {
        // A script that returns nothing, or a value other than true, fails here.
        Assert.Equal(true, scripts.DoString(script)?[0]);
        // Checked in both directions: the JLog script must write its formatted line, and no other
        // script may.
        Assert.Equal(script.StartsWith("JLog"), client.LogLines.Contains("a is 2"));
        Assert.Equal(script.Contains("Scale") ? 0.5f : CommonConst.GlobalWebpScale, CommonConst.UIWebpScale);
    }
}
