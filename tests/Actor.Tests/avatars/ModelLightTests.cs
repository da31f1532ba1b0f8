/*
 * Exercises the ModelLight singleton inside a running game: scripts steer it through "light", and
 * the tests read back what it publishes as global shader values, keywords and its camera's state.
 * The helpers read the shader globals anew on each use, so a value has to be kept in a local to be
 * compared over time. A change to the model or light is checked after a further frame, while map
 * and material copies are also checked right after the script.
 */
using System.Numerics;
using Client.Actor;
using EbonEngine;
using static Actor.Tests.ModelSteps;

namespace Actor.Tests;

public class ModelLightTests
{
    static Matrix4x4 ToMap => Shader.Globals.GetMatrix("_GlobalUIModelLightTrans");
    static Texture? Map => Shader.Globals.GetTexture("_GlobalUIModelDepthTex");
    /// <summary>
    /// Filters by prefix, so keywords set by other parts of the game do not disturb the
    /// comparisons.
    /// </summary>
    static string[] Keywords => [.. Shader.GlobalKeywords.Where(static word => word.StartsWith("_JMODEL", StringComparison.Ordinal))];

    [Fact]
    public void The_light_follows_its_model_while_it_has_a_shadow_to_draw() => ModelGame.Play(static game =>
    {
        var model = game.OpenPortraits();
        var camera = ModelLight.instance.Get<Camera>()!;
        Assert.Equal((default(Matrix4x4), 1, false), (ToMap, Map!.Width, camera.Enabled));
        Near(Vector3.UnitZ, Shader.Globals.GetVector("_JLightDir").AsVector3());

        game.Run(
            "light:Enable() light:SetForward(1, 0, 0) light.color, light.Intensity = RED, 2 light:SetMainRoleTsf(m:GetTransform()) m:SetPosition(5, 0, 0)");
        game.Step();
        Assert.Equal(("UIShadowMap", 1024, true), (Map!.Name, Map.Width, camera.Enabled));
        Assert.Equal(["_JMODELSHADOW"], Keywords);
        // The intensity multiplies alpha as well: red (1, 0, 0, 1) times 2 is (2, 0, 0, 2).
        Assert.Equal(new Color(2, 0, 0, 2), Shader.Globals.GetColor("_JLightColor"));
        Near(-Vector3.UnitX, Shader.Globals.GetVector("_JLightDir").AsVector3());
        // The camera stands 3 behind the model along the light's forward and 2 above it: (5, 0, 0)
        // becomes (2, 2, 0), and later (9, 0, 0) becomes (6, 2, 0).
        Near(new Vector3(2, 2, 0), camera.Transform.Position);
        Near(new Vector3(0.5f, 0.25f, 0), Vector3.Transform(new(5, 0, 0), ToMap) with { Z = 0 });

        var published = ToMap;
        game.Run("light.shadow = false m:SetPosition(9, 0, 0)");
        game.Step();
        Assert.Equal(["_JMODELSHADOW_OFF"], Keywords);
        Assert.Equal((published, false), (ToMap, camera.Enabled));
        // With the shadow on but the model's object inactive, the camera runs while the matrix
        // keeps its last value. Following resumes in the first frame after the object is active
        // again.
        model.GetInstanceObj()!.Active = false;
        game.Run("light.shadow = true");
        game.Step();
        Assert.Equal((published, true), (ToMap, camera.Enabled));
        model.GetInstanceObj()!.Active = true;
        game.Step();
        Near(new Vector3(6, 2, 0), camera.Transform.Position);

        game.Run("light:Disable() light:Enable()");
        game.Step();
        Assert.Empty(Keywords);
    });

    [Fact]
    public void Shadow_maps_and_material_copies_are_freed_when_replaced() => ModelGame.Play(static game =>
    {
        var skin = game.OpenPortraits().Skin();
        static int Copies() => LiveObjects.All().OfType<Material>().Count(static material => material.Shader.Name == "Hidden/J/DepthCapture");

        game.Run("light:Enable()");
        var first = Map;
        game.Run("light.mapLevel = 1024");
        Assert.Same(first, Map);
        game.Run("light.mapLevel = 256");
        // The local still refers to the old map, so comparing equal to null means that the engine
        // object was destroyed.
        Assert.True(first == null);
        Assert.Equal(256, Map!.Width);

        game.Arrive("slime", "slime");
        game.Run("light:AddGameObject(slime:GetInstanceObj()) slime:Destroy(false)");
        game.Step();
        game.Run("for i = 1, 5 do light:AddGameObject(m:GetInstanceObj()) end");
        // Five additions of one object leave one copy for each of its materials, and those of the
        // destroyed slime no longer count.
        Assert.Equal(skin.SharedMaterials.Length, Copies());
        game.Run("light:RemoveGameObjectFromShadow(m:GetInstanceObj())");
        Assert.Equal(0, Copies());
        game.Run("light:AddGameObject(m:GetInstanceObj()) light:Clear() light:TryDestroyRenderTexture()");
        Assert.Equal((0, false), (Copies(), ModelLight.instance.Get<Camera>()!.Enabled));
    });
}
