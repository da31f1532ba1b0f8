/*
 * Checks that effects attached to a model neither outlive it nor lose their place. The first test
 * repeats a cycle of attaching, waiting some frames, cutting and cleaning up, with one more frame
 * of waiting each time, and then measures how many idle instances are kept. The second moves an
 * effect by script and changes the model's skeleton twice. Instances and callbacks are watched
 * through weak references, so that the watching itself keeps nothing alive.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Client.Fx;
using Client.Start;
using EbonEngine;

namespace Actor.Tests;

/// <summary>Effects on real models while the model is destroyed or the scene changes, at every stage from the request on.</summary>
public sealed class AttachedEffectLifeTests
{
    [Theory]
    [InlineData("m:Destroy()")]
    [InlineData("EbonEngine.GameObject.DestroyNow(m:GetInstanceObj())")]
    [InlineData("SceneLoadHelper.Instance:SwitchScene('nowhere', { 1 }, nil)")]
    public void Nothing_leaks_when_the_model_or_the_scene_is_destroyed_in_any_frame(string cut) => ModelGame.Play(game =>
    {
        var effects = FxManager.Instance;
        // The keys of this table are weak: a callback stays in it only as long as something else
        // still refers to it.
        game.Run("watched = setmetatable({}, { __mode = 'k' }) function watch(f) watched[f] = true return f end");
        bool cutAfterLoad = false;
        // Runs at least twelve rounds and goes on until all three callbacks came before the cut,
        // so that cuts both during and after loading are covered.
        for (int frame = 0; frame < 12 || !cutAfterLoad; frame++)
        {
            game.Arrive("m", "hero");
            game.Run("for type = 0, 2 do attach(m, type, watch(says(type))) end");
            game.Step(frame);
            cutAfterLoad = game.Eval<int>("#heard") == 3;
            game.Run(cut);
            game.Step(30);
            game.StepUntil(() => !effects.Loads.IsAwaited("spark"));
            // Some of the cuts have already destroyed the model, so an error from destroying it
            // again is ignored.
            game.Run("pcall(function() m:Destroy() end)");
            yClientProxy.ImmediateClearCache();
            game.Step();
            game.StepUntil(static () => !LiveObjects.All().Exists(static bundle => bundle is AssetBundle && bundle.Name.Contains("effect/")));

            // A callback may be missing, because the cut can come first, but none may come twice.
            Assert.Distinct(game.Heard);
            Assert.Equal((0, 0), (effects.GetTotalEffectCount(), effects.GetTotalActiveParticleSystemCount()));
            Assert.Empty(GameObject.FindAll<EffectBody>(includeInactive: true));
            game.Run("jit.flush()"); // compiled code may hold a function that it has called
            // In Lua the number that collectgarbage returns counts as true, so the result is that
            // of the second half, evaluated after a full collection.
            Assert.False(game.Eval<bool>("collectgarbage() and next(watched) ~= nil"));
        }
        GC.Collect();
        Assert.DoesNotContain(LiveObjects.All(), static asset => asset is Texture { Name: "glow" });

        // The pool keeps up to a hundred idle instances.
        game.Arrive("m", "hero");
        game.Run("for _ = 1, 300 do attach(m, 1, nil) end");
        var instances = Playing(effects);
        // Well over a hundred must be playing, or the limit checked below would prove nothing.
        Assert.InRange(instances.Count(), 200, 300);
        game.Run("m:Destroy()");
        game.Step(30);
        GC.Collect();
        Assert.InRange(instances.Count(), 0, 100);
    });

    /// <summary>
    /// The table holds its keys weakly. Collecting them in a method of its own keeps the loop
    /// variable out of the test, where it might hold an instance through the collection.
    /// </summary>
    static ConditionalWeakTable<object, object?> Playing(FxManager effects)
    {
        ConditionalWeakTable<object, object?> instances = [];
        foreach (var instance in effects.GetAllParticleInstance().Values) instances.Add(instance, null);
        return instances;
    }

    /// <summary>
    /// Each script continues the line that puts the effect's transform into fx. A null place stands
    /// for the root of the model.
    /// </summary>
    [Theory]
    [InlineData("", "Bip_Prop1", 0, 0)]
    [InlineData("fx.LocalPosition = Vector3.New(0, 2, 0)", "Bip_Prop1", 0, 2)]
    [InlineData("fx:SetParent(EbonEngine.GameObject.Create('Altar').Transform, false)", "Altar", 0, 0)]
    [InlineData("fx:SetParent(m:GetTransform(), false) fx.LocalPosition = Vector3.right", null, 1, 0)]
    public void An_effect_stays_where_a_script_has_moved_it_when_the_model_gets_another_skeleton(string move, string? place, float x, float y) => ModelGame.Play(game =>
    {
        var root = game.Arrive("m", "hero");
        game.Run("fx = attach(m, 1, says('effect'))");
        game.StepUntilHeard();
        game.Run($"fx = fx:GetGameobject().Transform {move}");
        for (int change = 0; change < 2; change++)
        {
            game.Run("m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('changed'))");
            game.StepUntilHeard();
            var effect = game.Eval<Transform>("fx");
            Assert.Equal(place ?? root.GetTransform()!.Name, effect.Parent!.Name);
            // The name alone would also fit a bone of the old skeleton, so the effect must be
            // below the model's present root, unless it was moved to the altar.
            Assert.True(place == "Altar" || effect.IsChildOf(root.GetTransform()!));
            ModelSteps.Near(new Vector3(x, y, 0), effect.LocalPosition);
        }
    });
}
