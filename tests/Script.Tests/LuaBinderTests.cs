/*
 * Checks how the class lists reach a Lua state and what scripts then find there. BindFirst makes
 * the early classes available, Bind prepares the pending ones, and FrameRegister or RegisterAll
 * adds those in portions or at once. Progress is kept in static members of LuaBinder, so each test
 * starts by clearing register_over and ends by completing the registration. Most checks on members
 * go through KindOf, a Lua probe that sorts a name into function, variable, read-only, write-only
 * or missing. Two further tests compare the live tables with docs/api.lua.
 */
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
        // Completes what a test left half registered, because the progress is static. It has to
        // come before the Lua state is disposed.
        LuaBinder.RegisterAll();
        lua.Dispose();
        stage.Dispose();
    }

    object? Run(string text) => lua.DoString(text) is [var first, ..] ? first : null;

    /// <summary>
    /// Returns the first line of the error that a script raises and leaves out the trace after it.
    /// The out parameter receives the error, so OnError does not fail the test. A script that
    /// succeeds fails here instead, because a null error is not a string.
    /// </summary>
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
        // Seven engine classes take indexes 0 to 6, so UIRect comes next at 7 and YDevice is the
        // last at 21.
        Assert.Equal(["UIRect", "YDevice"], [LuaClasses.First[7].Name, LuaClasses.First[21].Name]);

        var pending = LuaClasses.Pending;
        Assert.Equal(250, pending.Length);
        Assert.Equal(["Protocal", "UIFont", "UploadFile", "ScreenEffectBase", "UILabelSDFExt"], pending[..5].Select(c => c.Name));
        Assert.Equal("Singleton_VideoManager", pending[192].Name);
        // GroupBy keeps the order in which modules first appear, so the expected list fixes that
        // order as well as the sizes. A class without a module has an empty key, which gives "
        // 199" with a leading space. The sizes add up to the 250 above.
        var modules = pending.GroupBy(c => c.Module).Select(group => $"{group.Key} {group.Count()}");
        Assert.Equal(
        [
            " 199", "EbonEngine 38", "Video 1", "Diagnostics 1", "CookieManagerSpace 1", "StatManager 1", "Ebon 2", "UIRect 1",
            "TweenLetters 1", "UIProfiler 1", "WindowMarker 1", "UIResourceManager 1", "HardWareQuality 1", "soundManager 1",
        ], modules);
        // A short name may occur twice as long as the module differs.
        Assert.Distinct(LuaClasses.First.Concat(pending).Select(c => (c.Module, c.Name)));
    }

    [Fact]
    public void Five_pending_classes_appear_in_each_frame()
    {
        LuaBinder.BindFirst(lua.L);
        // These classes must be there before Bind is called.
        Assert.Equal(true, Run("return JLog ~= nil and EbonEngine.Transform ~= nil"));
        Assert.Equal("android", Run("return YDevice.GetInstance():GetPlatForm()"));
        LuaBinder.Bind(lua.L);
        int place = Array.FindIndex(LuaClasses.Pending, c => c.Name == "CommonConst");
        for (int frame = 1; frame <= 50; frame++)
        {
            Assert.False(LuaBinder.register_over);
            LuaBinder.FrameRegister();
            // After frame n the classes at indexes 0 to 5n - 1 are registered. A class at index 7,
            // for example, is absent after frame 1 (5 > 7 is false) and present after frame 2 (10
            // > 7).
            Assert.Equal(frame * 5 > place, Run("return CommonConst ~= nil"));
        }
        // 50 frames of 5 cover the 250 pending classes, so the flag turns true with the last frame
        // and not before it.
        Assert.True(LuaBinder.register_over);
    }

    [Fact]
    public void The_rest_can_be_registered_at_once()
    {
        LuaBinder.Bind(lua.L);
        LuaBinder.FrameRegister();
        LuaBinder.RegisterAll();
        Assert.True(LuaBinder.register_over);
        Assert.Equal(true, Run("return Util ~= nil"));
        // Removing a class by hand shows that later calls do nothing: if either registered again,
        // Util would return.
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
        // Both paths must give the same object to Lua, or the comparison would be false.
        Assert.Equal(true, Run("return CookieManagerSpace.CookieManager.GetInstance() == Singleton_CookieManagerSpace_CookieManager.Instance"));
        Assert.Equal(0.0, Run("return EbonEngine.Time.Frame"));
        // A call that fits no overload reports the Lua types it got, with its own wording for
        // constructors.
        Assert.Equal("test.lua:1: invalid arguments to method: JLog.PerformanceLog: got (table)", Fail("JLog.PerformanceLog({})"));
        Assert.Equal("test.lua:1: invalid arguments to ctor method: JLog.New: got (number)", Fail("JLog.New(1)"));
        // GameObject offers no New to scripts, which create one through Create as the cases below
        // do.
        Assert.Null(Run("return EbonEngine.GameObject.New"));
    }

    void RegisterEverything()
    {
        LuaBinder.BindFirst(lua.L);
        LuaBinder.Bind(lua.L);
        LuaBinder.RegisterAll();
    }

    /// <summary>
    /// Arrays made from Lua tables are indexed from 0: {{1, 2}, {3, 4}} read at [1][0] gives 3. The
    /// tween case sets to = 30 and expects 75, so from must start at 45. The texture has 2 x 1
    /// pixels of 4 bytes, which is exactly the 8 characters given. BetterList has no global of its
    /// own, yet the list in UICamera still offers size and indexing.
    /// </summary>
    [Theory]
    [InlineData("UICamera.GetMouse(0).pos = Vector2.New(3, 4) return UICamera.GetMouse(0).pos.y", 4.0)]
    [InlineData("local camera = EbonEngine.GameObject.Create():Add('UICamera') return UICamera.list[UICamera.list.size - 1] == camera", true)]
    [InlineData("return UICamera.list.unknown == nil and BetterList == nil and Singleton == nil", true)]
    [InlineData("local map = MapInstance.GetInstance() map:AllocNewArray(2, 2) "
        + "map:CreateAreaNoInfo({{1, 2}, {3, 4}}, 2, 2) return map.m_area_no_info[1][0]", 3.0)]
    [InlineData("local map = MapInstance.GetInstance() map:CreateZoneInfo({{0, 2}, {4, 8}}, 2, 2) return map:GetZoneInfo(1, 0, true)", 4.0)]
    [InlineData("local tween = EbonEngine.GameObject.Create():Add('TweenFOV') tween.to = 30 return tween.from + tween.to", 75.0)]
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

    /// <summary>
    /// The rows hold names separated by spaces. Each name is probed on the class itself, so
    /// inherited members count too.
    /// </summary>
    [Theory]
    [MemberData(nameof(PromisedMembers.Rows), MemberType = typeof(PromisedMembers))]
    public void Scripts_reach_every_member_that_games_rely_on(string className, string functions, string variables, string readOnly)
    {
        RegisterEverything();
        Assert.All(Names(functions), name => Assert.Equal("function", KindOf(className, name)));
        Assert.All(Names(variables), name => Assert.Equal("variable", KindOf(className, name)));
        Assert.All(Names(readOnly), name => Assert.Equal("read-only", KindOf(className, name)));

        static string[] Names(string list) => list.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    /// <summary>
    /// Tests the probe itself, so that a member that is absent or has no getter cannot pass as a
    /// variable in the larger theory.
    /// </summary>
    [Theory]
    [InlineData("UILabel", "unknown", "missing")]
    [InlineData("UIWidget", "mainTexture", "missing")]
    [InlineData("HDRHelper", "OpenAlpha", "write-only")]
    public void The_member_check_notices_hidden_and_unreadable_members(string className, string name, string kind)
    {
        RegisterEverything();
        Assert.Equal(kind, KindOf(className, name));
    }

    /// <summary>
    /// Plants a unique table under the name in the root class, then reads the name from the class.
    /// Getting that table back means that no getter was found on the way. A getter that raises an
    /// error still counts as readable, because pcall then yields the message. The write offers a
    /// coroutine: "has no variable" means there is no setter, and another refusal means there is
    /// one. OpenAlpha of HDRHelper reads as the planted table but its setter refuses the coroutine,
    /// so it is write-only.
    /// </summary>
    object? KindOf(string className, string name) => Run($$"""
        local class, name = {{className}}, "{{name}}"
        -- A static variable may hold nil. Only a name without a getter is looked up as far as the root class.
        local unreadable = {}
        rawset(System.Object, name, unreadable)
        local _, value = pcall(function() return class[name] end)
        if type(value) == "function" then return "function" end

        -- No setter takes a coroutine, so nothing changes.
        local _, refusal = pcall(function() class[name] = coroutine.create(print) end)
        local settable = refusal and not refusal:find("has no variable")
        if value == unreadable then return settable and "write-only" or "missing" end
        return settable and "variable" or "read-only"
        """);

    [Fact]
    public void Every_listed_class_is_found_under_its_name_and_tells_its_type()
    {
        RegisterEverything();
        var paths = LuaClasses.First.Concat(LuaClasses.Pending).Select(c => c.Module is null ? c.Name : $"{c.Module}.{c.Name}");
        // rawget ignores inherited entries, so each class must hold its own GetClassType. Protocal
        // is the one exception. A path that does not resolve raises an error and fails the test.
        Assert.Equal(["Protocal"], paths.Where(path => Run($"return rawget({path}, 'GetClassType')") is null));
    }

    [Fact]
    public void The_list_of_what_scripts_can_use_is_up_to_date()
    {
        string written = File.ReadAllText(TestFolders.InRepository("docs/api.lua"));
        // The file must match the generator's text exactly, so a change to what scripts can use
        // needs a new run of the tool. Assert.True is used for the sake of its message, which
        // names that tool.
        Assert.True(written == ApiList.ScriptApi.Write(TestFolders.InRepository(".")), "docs/api.lua is out of date: run tools/api");
    }

    [Fact]
    public void Scripts_have_every_function_of_the_list()
    {
        RegisterEverything();
        lua.SetGlobal("list", File.ReadAllText(TestFolders.InRepository("docs/api.lua")));
        // The list runs with an empty table as its environment, so its globals land in that table
        // and leave the real ones alone. The two trees are then walked together, and a name is
        // reported with its path when the Lua types differ. An empty result means that nothing is
        // missing.
        Assert.Equal("", Run("""
            local listed, missing = {}, {}
            setfenv(assert(loadstring(list)), listed)()
            listed.Cookies = nil -- made by the cookie manager
            local function compare(path, members, class)
              for name, member in pairs(members) do
                local found = class[name]
                if type(found) ~= type(member) then missing[#missing + 1] = path .. name
                elseif type(member) == "table" then compare(path .. name .. ".", member, found) end
              end
            end
            compare("", listed, _G)
            return table.concat(missing, " ")
            """));
    }

    [Fact]
    public void A_script_reads_the_states_of_both_animation_players()
    {
        RegisterEverything();
        var walk = new AnimationClip("walk", 2, PlayMode.Loop, []);
        new GameObject("Animator").Add<Animator>().Controller = new("moves", walk);
        new GameObject("Animation").Add<Animation>().AddClip(walk);
        stage.Step();
        // The length comes from the clip of 2 seconds, while the other player finds its state
        // under the clip's name.
        Assert.Equal(2.0, Run("return EbonEngine.GameObject.Find('Animator'):Get('Animator'):CurrentState(0).Length"));
        Assert.Equal("walk", Run("return EbonEngine.GameObject.Find('Animation'):Get('Animation'):GetState('walk').Name"));
    }

    [Theory]
    [InlineData("UITable", "Reposition", "function")]
    [InlineData("UIPopupList", "AddItem", "function")]
    [InlineData("UIKeyBinding", "keyCode", "variable")]
    [InlineData("UI2DSprite", "sprite2D", "variable")]
    [InlineData("ActiveAnimation", "Finish", "function")]
    [InlineData("PropertyReference", "target", "variable")]
    [InlineData("UICenterOnChild", "Recenter", "function")]
    public void Scripts_reach_the_stock_components(string className, string name, string kind)
    {
        RegisterEverything();
        Assert.Equal(kind, KindOf(className, name));
    }
}
