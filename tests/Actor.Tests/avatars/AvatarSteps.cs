using System.Numerics;
using Client.Actor;
using Client.Toolkit;
using EbonEngine;

namespace Actor.Tests;

/// <summary>Steps that the tests of avatars share. Their scripts find shorthands in "content/scripts/avatars.lua".</summary>
static class AvatarSteps
{
    /// <summary>Opens the window with the sprites "left" and "right", and creates the hero "m".</summary>
    public static ModelData OpenPortraits(this ModelGame game)
    {
        game.Run("require 'avatars'");
        game.StepUntil("left");
        return game.Arrive("m", "hero");
    }

    /// <summary>Shows the hero "m" as the avatar "a" in the left sprite.</summary>
    public static MyAvatar ShowHero(this ModelGame game)
    {
        game.OpenPortraits();
        game.Run("a = show(m, left)");
        return game.Eval<MyAvatar>("a");
    }

    /// <summary>The running cameras of all avatars, in the order of rendering.</summary>
    public static Camera[] Cameras() => [.. Camera.All.Where(static camera => camera.Transform.Parent?.Name == "AvatarObject")];

    public static Vector2 OnScreen(this ModelGame game, string sprite)
    {
        var point = UIHelper.uiCamera!.WorldToScreen(game.Eval<UISprite>(sprite).Transform.Position);
        return new(point.X, point.Y);
    }
}
