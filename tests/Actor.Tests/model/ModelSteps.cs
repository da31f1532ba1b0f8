using System.Numerics;
using Client.Actor;
using EbonEngine;

namespace Actor.Tests;

/// <summary>Steps that the tests of the model object share. Their scripts find shorthands in "content/scripts/models.lua".</summary>
static class ModelSteps
{
    public static ModelGame WithModels(this ModelGame game)
    {
        game.WatchClientLog();
        game.Run("require 'models'");
        return game;
    }

    /// <summary>Creates a model at the origin, as the script's global of that name, and waits for its success callback.</summary>
    public static ModelData Arrive(this ModelGame game, string global, string look, bool asStandIn = false)
    {
        game.WithModels().Run($"""
            arrived = false
            {global} = create('{look}', function() arrived = true end, 1, {(asStandIn ? "true" : "false")})
            {global}:SetPosition(0, 0, 0)
            """);
        game.StepUntil("arrived");
        return game.Eval<ModelData>(global);
    }

    public static string[] StepUntilHeard(this ModelGame game, int count = 1)
    {
        game.StepUntil($"#heard >= {count}");
        return game.Heard;
    }

    public static int Logged(this ModelGame game, string text) => game.LogLines.Count(line => line.Contains(text, StringComparison.Ordinal));

    public static SkinnedMeshRenderer Skin(this ModelData model) => model.GetInstance().Renderer!;

    public static void Near(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual} is not {expected}");

    public static void Near(Quaternion expected, Quaternion actual) =>
        Assert.True(MathF.Abs(Quaternion.Dot(expected, actual)) > 0.99999f, $"{actual.ToEuler()} is not {expected.ToEuler()}");
}
