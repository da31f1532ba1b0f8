/*
 * Drives the engine classes from Lua source and checks the outcome through C# objects or values
 * that the script returns. The constructor binds the class tables into a fresh Lua state, on top
 * of a stage that hosts the scene. Run puts the alias E in front of a snippet and hands back its
 * first result. Globals such as lamp or fire outlive a snippet, so a later Run in the same test
 * can go on using them. Tests that expect an error call DoBytes instead, because OnError turns an
 * unexpected one into a failed test.
 */
using Client.Script;
using EbonEngine;
using Scripting;

namespace Script.Tests;

public sealed class EngineClassesTests : IDisposable
{
    readonly Stage stage = new();
    readonly LuaState lua = new() { OnError = error => Assert.Fail(error) };

    public EngineClassesTests()
    {
        // The flag is static, so a finished registration from an earlier test would still be
        // marked as done. It is cleared before the new state is bound.
        LuaBinder.register_over = false;
        LuaBinder.BindFirst(lua.L);
        LuaBinder.Bind(lua.L);
        LuaBinder.RegisterAll();
    }

    public void Dispose()
    {
        lua.Dispose();
        stage.Dispose();
    }

    /// <summary>
    /// DoString may give null or an empty array, and the list pattern turns both into null. The
    /// prefix ends without a line break, so line numbers in the snippet stay as written.
    /// </summary>
    object? Run(string text) => lua.DoString("local E = EbonEngine " + text) is [var first, ..] ? first : null;

    [Fact]
    public void A_script_builds_a_scene_and_destroys_it()
    {
        Run("""
            post = E.GameObject.Create("post")
            lamp = E.GameObject.Create("lamp", post.Transform)
            lamp.Transform.LocalPosition = Vector3.New(0, 2, 0)
            post.Transform:Rotate(Vector3.New(0, 0, 90))
            lamp:Add("Light").Intensity = 3
            """);
        var lamp = GameObject.Find("post/lamp")!;
        // The lamp sits at (0, 2, 0) under a parent turned by 90 degrees about Z, which takes (x,
        // y) to (-y, x). Its world X is therefore -2.
        Assert.Equal(-2, lamp.Transform.Position.X, 0.001f);
        Assert.Equal(3, lamp.Get<Light>()!.Intensity);
        Assert.Equal("lamp", Run("return post.Transform.Children[0].Name"));
        // Lua numbers come back as doubles, hence 1.0 for a count.
        Assert.Equal(1.0, Run("return post:GetAllInChildren(E.Light.GetClassType()).Count"));
        Run("lamp:DestroyNow()");
        Assert.Null(Run("return E.GameObject.Find('lamp')"));
    }

    [Fact]
    public void A_script_starts_and_stops_a_fire_effect()
    {
        Run("""
            fire = E.GameObject.Create("fire"):Add("ParticleSystem")
            fire.EmissionRate, fire.StartSize, fire.StartLifetime = 40, 0.5, 2
            fire:Play()
            """);
        // 40 particles a second for 0.51 seconds make 20.4, and 21 are expected. The lifetime of 2
        // seconds keeps any from expiring within this step.
        stage.Step(1, 0.51);
        Assert.Equal(21.0, Run("return fire.ParticleCount"));
        Assert.Equal(0.0, Run("fire:Stop(false) fire:Clear() return fire.ParticleCount"));
        Assert.Equal(false, Run("return fire.Playing"));
    }

    [Fact]
    public void A_script_sets_material_properties_by_name()
    {
        Run("""
            local box = E.GameObject.Create("box")
            box:Add("MeshFilter").Mesh = E.Mesh.CreateCube()
            local material = E.Material.Create(nil)
            material:Set("_Color", Color.New(1, 0, 0))
            material.Keywords:Add("NIGHT")
            box:Add("MeshRenderer").SharedMaterials = { material }
            E.Shader.Globals:Set("_Warmth", 0.5)
            """);
        var material = GameObject.Find("box")!.Get<MeshRenderer>()!.SharedMaterials[0]!;
        Assert.Equal(new Color(1, 0, 0), material.Color);
        Assert.True(material.Keywords.Contains("NIGHT"));
        Assert.Equal(0.5f, Shader.Globals.GetFloat("_Warmth"));
    }

    [Theory]
    [InlineData("E.Time.Delta = 5", "class Time has no variable Delta that can be set")]
    [InlineData("E.Texture.White:Resize(4, 4, 4, false)", "White is everybody's texture and stays as it is.")]
    [InlineData("return Vector3.New(1, 2, 3) + 5", "attempt to use a number value as a vector")]
    [InlineData("local d = Vector3.Distance(Vector3.New(), nil)", "attempt to use a nil value as a vector")]
    [InlineData("E.GameObject.Create(1LL)", "bad argument #1 to 'GameObject.Create' (string expected, got cdata)")]
    public void An_error_message_uses_the_names_that_the_script_used(string text, string told)
    {
        // The leading @ makes Lua show the chunk name as a file name, so messages start with
        // "game.lua:1: ". What follows the first line break is dropped before comparing.
        lua.DoBytes(System.Text.Encoding.UTF8.GetBytes("local E = EbonEngine " + text), "@game.lua", out string? error);
        Assert.Equal("game.lua:1: " + told, error!.Split('\n')[0]);
    }

    [Fact]
    public void Nil_clears_a_material_texture()
    {
        // The texture is set first, so the null read afterwards shows that nil removed it.
        Run("material = E.Material.Create(nil) material:Set('_MainTex', E.Texture.White) material:Set('_MainTex', nil)");
        Assert.Null(Run("return material:GetTexture('_MainTex')"));
    }

    [Fact]
    public void Exiting_from_a_script_quits_like_the_window_close_button()
    {
        lua.DoBytes("os.exit() after = true"u8, "@game.lua", out string? error);
        stage.Step(2);
        // os.exit raises an error that stops the script at that point, which is why the global
        // after is still nil below. The frames stepped before let the window reach its closed
        // state.
        Assert.Equal("game.lua:1: os.exit: the game ends", error!.Split('\n')[0]);
        Assert.True(stage.Window.Closed && Run("return after") is null);
    }

    [Fact]
    public void A_raycast_returns_its_hit_to_a_script()
    {
        object? hit = Run("""
            local wall = E.GameObject.Create("wall")
            wall.Transform.Position = Vector3.New(0, 0, 5)
            wall:Add("BoxCollider").Size = Vector3.New(2, 2, 2)
            local found, hit = E.Physics.Raycast(Ray.New(Vector3.New(), Vector3.New(0, 0, 1)), nil)
            return found and hit.GameObject.Name .. " " .. hit.Distance
            """);
        // The wall is centred at z = 5 and is 2 deep, so a ray from the origin meets its near face
        // at 5 - 1 = 4. A miss would return false, since the concatenation binds tighter than
        // "and".
        Assert.Equal("wall 4", hit);
    }
}
