using System.Text;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Script.Tests;

public sealed class LuaBinderTests : IDisposable
{
    readonly Stage stage = new();
    readonly LuaState lua = new() { OnError = Assert.Fail };

    public LuaBinderTests() => LuaBinder.register_over = false;

    public void Dispose()
    {
        LuaBinder.RegisterAll();
        lua.Dispose();
        stage.Dispose();
    }

    object? Run(string text) => lua.DoString(text) is [var first, ..] ? first : null;

    string Fail(string text)
    {
        lua.DoBytes(Encoding.UTF8.GetBytes(text), "@test.lua", out string? error);
        return Assert.IsType<string>(error).Split('\n')[0];
    }

    [Fact]
    public void The_order_of_registration_is_fixed()
    {
        Assert.Equal(22, LuaClasses.First.Length);
        Assert.All(LuaClasses.First[..7], c => Assert.Equal("EbonEngine", c.Module));
        Assert.Equal(["UIRect", "YDevice"], [LuaClasses.First[7].Name, LuaClasses.First[21].Name]);

        var pending = LuaClasses.Pending;
        Assert.Equal(247, pending.Length);
        Assert.Equal(["Protocal", "UIFont", "UploadFile", "ScreenEffectBase", "UILabelSDFExt"], pending[..5].Select(c => c.Name));
        Assert.Equal("Singleton_VideoManager", pending[195].Name);
        var modules = pending.GroupBy(c => c.Module).Select(group => $"{group.Key} {group.Count()}");
        Assert.Equal(
        [
            " 196", "EbonEngine 38", "Video 1", "Diagnostics 1", "CookieManagerSpace 1", "StatManager 1", "Ebon 2", "UIRect 1",
            "TweenLetters 1", "UIProfiler 1", "WindowMarker 1", "UIResourceManager 1", "HardWareQuality 1", "soundManager 1",
        ], modules);
        Assert.Distinct(LuaClasses.First.Concat(pending).Select(c => (c.Module, c.Name)));
    }

    [Fact]
    public void Five_pending_classes_appear_in_each_frame()
    {
        LuaBinder.BindFirst(lua.L);
        Assert.Equal(true, Run("return JLog ~= nil and EbonEngine.Transform ~= nil"));
        Assert.Equal("android", Run("return YDevice.GetInstance():GetPlatForm()"));
        LuaBinder.Bind(lua.L);
        int place = Array.FindIndex(LuaClasses.Pending, c => c.Name == "CommonConst");
        for (int frame = 1; frame <= 50; frame++)
        {
            Assert.False(LuaBinder.register_over);
            LuaBinder.FrameRegister();
            Assert.Equal(frame * 5 > place, Run("return CommonConst ~= nil"));
        }
        Assert.True(LuaBinder.register_over);
    }

    [Fact]
    public void The_rest_can_be_registered_at_once()
    {
        LuaBinder.Bind(lua.L);
        LuaBinder.FrameRegister();
        LuaBinder.RegisterAll();
        Assert.True(LuaBinder.register_over);
        Run("Util = nil");
        LuaBinder.FrameRegister();
        LuaBinder.RegisterAll();
        Assert.Null(Run("return Util"));
    }

    [Fact]
    public void Scripts_reach_a_class_through_its_module_or_its_outer_class()
    {
        LuaBinder.BindFirst(lua.L);
        LuaBinder.Bind(lua.L);
        LuaBinder.RegisterAll();
        Assert.Equal(120.0, Run("return HardWareQuality.QualityInfo.New().mCameraClipFar"));
        Assert.Equal(true, Run("return CookieManagerSpace.CookieManager.GetInstance() == Singleton_CookieManagerSpace_CookieManager.Instance"));
        Assert.Equal(0.0, Run("return EbonEngine.Time.Frame"));
        Assert.Equal("test.lua:1: invalid arguments to method: JLog.PerformanceLog", Fail("JLog.PerformanceLog({})"));
        Assert.Equal("test.lua:1: invalid arguments to ctor method: JLog.New", Fail("JLog.New(1)"));
        Assert.Null(Run("return EbonEngine.GameObject.New"));
    }
}
