/*
 * Runs Lua against the bound toolkit classes and checks what comes back. The constructor binds the
 * scripts, places a button in the middle of the screen and stores it in a Lua global that the
 * later scripts use. One test drives input from C# and reads the notes that Lua handlers left; the
 * other runs self-contained scripts that judge themselves and return a boolean. xUnit creates the
 * class anew for each case, so the globals and the screen start fresh.
 */
using Client.Script;
using Client.Toolbox;
using Client.Toolkit;

namespace Toolkit.Tests;

/// <summary>Touches and tools as a script uses them.</summary>
public sealed class ScriptAccessTests : IDisposable
{
    readonly TouchScreen screen = new();

    public ScriptAccessTests()
    {
        screen.BindScripts();
        screen.Area("button", 0, 0);
        // Both names are Lua globals, not locals, because the tests run further chunks that could
        // not see a local of this one.
        screen.Scripts.Run("button = EbonEngine.GameObject.Find('UI Root/button') heard = {}");
    }

    public void Dispose()
    {
        // These callbacks are static and outlive the screen, so a handler left here would reach
        // into the next test. They are cleared before the screen goes.
        UICamera.filter = UICamera.TouchCallback = null;
        screen.Dispose();
    }

    [Fact]
    public void A_script_listens_to_the_events_of_an_object()
    {
        // The click handler captures the local listener, which keeps it usable after the chunk has
        // ended.
        screen.Scripts.Run("""
            local listener = UIEventListener.Get(button)
            listener.on_click = function(go) hear('click', go.Name, listener.WindowSize.x) end
            UICamera.TouchCallback = function(place) hear('touch', place.x, place.y) end
            """);
        screen.Tap(0, 0);
        screen.MouseTo(5, 0);
        // The tap yields two touch notes, one for the press and one for the release, and then the
        // click. The place is in screen pixels, so the middle that Tap calls 0, 0 is 640, 360 on a
        // screen of 1280 x 720. Moving the mouse adds no note.
        Assert.Equal(["touch,640,360", "touch,640,360", "click,button,1280"], screen.Scripts.Heard);
        screen.Scripts.Run("UIEventListener.Get(button):Clear()");
        screen.Tap(0, 0);
        // This relies on the earlier read of Heard having taken its notes away, since the first
        // click would match here otherwise.
        Assert.DoesNotContain(screen.Scripts.Heard, note => note.StartsWith("click"));
    }

    /// <summary>
    /// A script must return the boolean true as its first value; a number or string, though true to
    /// Lua, fails the comparison, and so does no result. Several cases check that a value is
    /// changed on its way in: a fillAmount of 2 reads back as 1, the text 'a12' under validation 1
    /// leaves '12', an angle of 270 becomes -90, and the caption 'A' gives 97, the code of the
    /// small letter. The four backslashes pass through C# and Lua and end as one. Cases that change
    /// a static member put the old value back or leave it at a plain one.
    /// </summary>
    [Theory]
    [InlineData("return UIHelper.openWindowSyn and UIHelper.ForceOpenFrameCount == 25 and UIHelper.New() ~= nil and UIHelper.is_open_hook == nil")]
    [InlineData("local before = UIHelper.openInterceptChar UIHelper.openInterceptChar = true local on = UIHelper.openInterceptChar "
        + "UIHelper.openInterceptChar = before return before == false and on")]
    [InlineData("return PentoTools.CalculateNextDepth(button) == 1 and PentoTools.GetHierarchy(button) == 'UI Root\\\\button'")]
    [InlineData("return PentoTools.AddChildComp('UIProgressBar', button).value == 1")]
    [InlineData("return PentoTools.KeyToCaption(44) == ',' and PentoTools.CaptionToKey(',') == 44 and PentoTools.CaptionToKey('A') == 97")]
    [InlineData("for i = 0, PentoTools.keys.Length - 1 do if PentoTools.keys[i] == PentoTools.CaptionToKey(',') then return true end end")]
    [InlineData("local speed, way = Vector3.New(1, 0, 0) way, speed = PentoMath.SpringDampen(speed, 9, 0.1) return way.x > 0 and speed.x < 1")]
    [InlineData("return PentoMath.WrapAngle(270) == -90 and PentoMath.GetPivotOffset(4).x == 0.5")]
    [InlineData("return UIRoot.list.Count == 1 and UIRoot.ActiveMainRoot.activeHeight == 720 and UIRoot.ActiveMainRoot.constraint == 3")]
    [InlineData("local bar = button:Add('UISlider') bar.value = 0.5 bar.ValueChangeEvent = function(value) changed = value end "
        + "bar.value = 0.25 return changed == 0.25")]
    [InlineData("local bar = button:Add('UISlider') bar.onDragFinished = UIProgressBar.OnDragFinished(function() end) "
        + "return type(bar.onDragFinished) == 'function'")]
    [InlineData("local input = button:Add('UIInput') input.validation = 1 input.text = 'a12' return input.value == '12'")]
    [InlineData("UICamera.selectedObject = button local selected = UICamera.selectedObject.Name button.Active = false "
        + "return selected == 'button' and UICamera.selectedObject == nil and UICamera.currentScheme == 0")]
    [InlineData("local debugs = UIHelper.debugCamera UIHelper.debugCamera = false Util.SetUICameraDebug(true) "
        + "return debugs == false and Util.GetChildUIButton(button, 'button') == nil and Util.GetLastTouchPosition().x == UIHelper.GetLastTouchPosition().x")]
    [InlineData("local b = button:Add('ExUIButton') b:BindClickEvent(function() end) local bound = b.ClickEvent "
        + "b:ClearAllEvent() return bound ~= nil and b.ClickEvent == nil and b.isReaponseClose")]
    [InlineData("local s = UISprite.Create('icon', button, 'shapes', 'coin') s.Gray = true s.resLoadCallback = function() end "
        + "return s.AtlasName == 'shapes' and s.spriteName == 'coin' and s.isValid == false and s.material == nil")]
    [InlineData("local s = UISprite.Create(button) s.type = 1 s.centerType = 0 s.fillAmount = 2 s.depth = 3 "
        + "return s.fillAmount == 1 and s.minWidth == 2 and s.Name == 'Sprite'")]
    [InlineData("local t = UITexture.Create('face', button, 'Dynamic/faces') t:SetSize(20, 30) t.ShaderName = 'none' "
        + "return t.isDynamic and t.TextureName == 'face' and t.height == 30 and t.mainTexture == nil")]
    [InlineData("local l = UILine.Create(button) l:Add(Vector3.New(5, 5, 0)) l.lineWidth = 3 return l.lineWidth == 3 and l.posList.Count == 3")]
    [InlineData("local p = UIPolygon.Create(button, {Vector2.New(0, 0), Vector2.New(5, 5), Vector2.New(0, 5)}) p:EnableCollider() return p.width == 10")]
    [InlineData("local p = UIPolygon2.Create('shape', button, {Vector2.New(0, 0), Vector2.New(0, 5), Vector2.New(5, 5), Vector2.New(5, 0)}) "
        + "p:SetRes('shapes', 'coin') return p.height == 10")]
    [InlineData("local f = UIExFrameASprite.CreateFrameEffect('spark', button, 'sparks', 2) f.playStyle = 0 f:Stop() f:Play() "
        + "return f.spriteCount == 2 and f.SpriteName == '001' and f.mSprites.Count == 2")]
    [InlineData("local d = UIDepthHelper.Begin(button, true) d:SetRefreshDrawCall(false) d:SetEnable(true) "
        + "return d.isRefreshDrawCall == false and d.material == nil")]
    [InlineData("local s = button:Add('SkeletonAnimation') s.renderQueue = 3010 s:UpdateMaterialProp() "
        + "return s.renderQueue == 3010 and Ebon.SkeletonRenderer ~= nil")]
    [InlineData("local a = button:Add('UIAtlas') a:UseAsDefaultAtlas('coin') "
        + "return a.spriteList.Count == 0 and a:GetSprite('gem') == nil and UISpriteData.New().name == 'Sprite'")]
    public void Scripts_reach_the_tools(string script) => Assert.Equal(true, LuaScriptMgr.Instance.DoString(script)?[0]);
}
