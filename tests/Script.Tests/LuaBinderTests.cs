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
        Assert.Equal(250, pending.Length);
        Assert.Equal(["Protocal", "UIFont", "UploadFile", "ScreenEffectBase", "UILabelSDFExt"], pending[..5].Select(c => c.Name));
        Assert.Equal("Singleton_VideoManager", pending[192].Name);
        var modules = pending.GroupBy(c => c.Module).Select(group => $"{group.Key} {group.Count()}");
        Assert.Equal(
        [
            " 199", "EbonEngine 38", "Video 1", "Diagnostics 1", "CookieManagerSpace 1", "StatManager 1", "Ebon 2", "UIRect 1",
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
        RegisterEverything();
        Assert.Equal(120.0, Run("return HardWareQuality.QualityInfo.New().mCameraClipFar"));
        Assert.Equal(true, Run("return CookieManagerSpace.CookieManager.GetInstance() == Singleton_CookieManagerSpace_CookieManager.Instance"));
        Assert.Equal(0.0, Run("return EbonEngine.Time.Frame"));
        Assert.Equal("test.lua:1: invalid arguments to method: JLog.PerformanceLog", Fail("JLog.PerformanceLog({})"));
        Assert.Equal("test.lua:1: invalid arguments to ctor method: JLog.New", Fail("JLog.New(1)"));
        Assert.Null(Run("return EbonEngine.GameObject.New"));
    }

    void RegisterEverything()
    {
        LuaBinder.BindFirst(lua.L);
        LuaBinder.Bind(lua.L);
        LuaBinder.RegisterAll();
    }

    [Theory]
    [InlineData("UICamera.GetMouse(0).pos = Vector2.New(3, 4) return UICamera.GetMouse(0).pos.y", 4.0)]
    [InlineData("local camera = EbonEngine.GameObject.Create():Add('UICamera') return UICamera.list[UICamera.list.size - 1] == camera", true)]
    [InlineData("return UICamera.list.unknown == nil and BetterList == nil and Singleton == nil", true)]
    [InlineData("local map = MapInstance.GetInstance() map:AllocNewArray(2, 2) "
        + "map:CreateAreaNoInfo({{1, 2}, {3, 4}}, 2, 2) return map.m_area_no_info[1][0]", 3.0)]
    [InlineData("return PentoTools.StripSymbols('[' .. PentoTools.EncodeColor(Color.New(1, 0, 0, 1)) .. ']red[-]')", "red")]
    [InlineData("""
        local texture = EbonEngine.Texture2D.Create(2, 1)
        texture:SetPixels("abcdefgh")
        local widget = EbonEngine.GameObject.Create():Add("UITexture")
        widget.mainTexture = texture
        return widget.mainTexture:GetPixels()
        """, "abcdefgh")]
    public void Objects_arrive_with_their_members_also_when_their_type_is_not_listed(string script, object expected)
    {
        RegisterEverything();
        Assert.Equal(expected, Run(script));
    }

    [Theory]
    [MemberData(nameof(PromisedMembers.Rows), MemberType = typeof(PromisedMembers))]
    public void Scripts_reach_every_member_that_games_rely_on(string className, string functions, string variables, string readOnly)
    {
        RegisterEverything();
        Assert.Equal("", Run($$"""
            local class, missing = {{className}}, ""
            local function check(names, is_there)
              for name in names:gmatch("%S+") do
                if not is_there(name) then missing = missing .. " " .. name end
              end
            end
            -- A variable refuses a coroutine as its value, or takes it; any other name becomes a plain field.
            local function refusal(name)
              local _, message = pcall(function() class[name] = coroutine.create(print) end)
              return rawget(class, name) == nil and tostring(message)
            end
            check("{{functions}}", function(name) return type(class[name]) == "function" end)
            check("{{variables}}", function(name) return refusal(name) and not refusal(name):find("has no variable") end)
            check("{{readOnly}}", refusal)
            return missing
            """));
    }
}
