/*
 * Plays each ordered pair of a table of Lua actions on a character and checks that nothing of the
 * ended ones is left behind. For a pair, Overlap starts the second action while the first is
 * running, and Remaining builds a fresh reference character. Both wait in Finish and end in
 * Describe, which turns the character into sorted lines of text and destroys it. The test compares
 * the two texts and lists the differing lines through Difference. The runs share one game and its
 * Lua globals, such as m, horse and lost, so they must follow one another.
 */
using System.Diagnostics;
using System.Text;
using Client.Actor;
using Client.Start;
using EbonEngine;

namespace Actor.Tests;

/// <summary>
/// Pairs of actions on one character, the second in the middle of the first, beside another character of the same look. Afterwards
/// the character must be drawn like a new one that has had only what should remain.
/// </summary>
public class ActionPairTests
{
    /// <summary>
    /// These are Lua expressions that are pasted into the scripts below, not C# colours.
    /// </summary>
    const string Red = "Color.New(1, 0, 0, 1)", Green = "Color.New(0, 1, 0, 1)";

    /// <summary>
    /// The Kind of the two clothes changes. Besides keeping them from being paired, it excludes
    /// them for the knight and puts them first in Remaining.
    /// </summary>
    const string Look = "look";

    /// <param name="Remains">It leaves something behind, which the new character must get too.</param>
    /// <param name="Kind">Of two actions of one kind the second refuses or replaces the first by design, so they are not paired.</param>
    /// <param name="Early">It needs no real object: done to the stand-in, it counts for the character.</param>
    sealed record Act(string Name, string Start, string End = "", bool CallsBack = false, bool Remains = false, string? Kind = null, bool Early = false);

    /// <summary>
    /// Start and End are Lua, run with the character in the global m. An entry that calls back must
    /// pass its own Name to says, because Finish compares the words heard with the names. End runs
    /// only after the callbacks have come, and also for entries that remain.
    /// </summary>
    static readonly Act[] acts =
    [
        new("flash", $"m:OpenFlashEffect({Red}, {Green}, 1)", "m:CloseFlashEffect()"),
        new("blink", "m:SetBlinkEffect(0.6, 4)"),
        new("keyed blink", "BlinkObjectCustomFrame.SetCustomeFrameList({ 4, 16 }, { 3, 3 }) m:SetBlinkEffectUseCustomFrame()"),
        new("rim light", $"m:SetBlinkEffectRimLight(0.6, 2, Color.black, {Green})"),
        new("fade", "m:SetFadeOutEffect(1, 0, 0.6, says('fade'))", CallsBack: true),
        new("wave", "m:SetWaveFadeEffect(0.2, 5, 0.6, says('wave'))", CallsBack: true),
        new("dissolve", "m:SetDynamicDissloveEffect(0.06, 0, 1, Vector4.New(), DISSOLVE, says('dissolve'))", CallsBack: true, Remains: true),
        new("colour", $"m:ChangeMaterialColor('_Color', {Red})", Remains: true),
        new("value", "m:ChangeMaterialFloat('_intensity', 2)", Remains: true),
        new("alpha", "m:ChangeMaterialAlpha(0.4)", Remains: true),
        new("shader", "m:ChangeMaterialShader(ShaderManager.GetInstance():FindShader 'J/Character/UILit')", Remains: true),
        new("tiling", "m:ChangeMaterialTextureArg('_MainTex', Vector2.New(3, 3), Vector2.zero)", Remains: true),
        new("outline", $"m:ConstantHighLightOn({Red})", "m:ConstantHighLightOff()", Kind: "outline"),
        new("lasting outline", $"m:ConstantHighLightOn({Green})", Remains: true, Kind: "outline"),
        new("motion ghost", $"m:OpenMotionGhost(false, {Red}, 0.04, 3, 0.2)", "m:CloseMotionGhost()"),
        new("skill ghost", "m:OpenSkillGhost(0.5, 3, 1.2, 0.2, 0.2, 1)"),
        new("hat", "m:ChangeElement(clothes('hat', 'hero_hat', 'hero_red'), says('hat'))", CallsBack: true, Remains: true, Kind: Look),
        new("skeleton", "m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('skeleton'))", CallsBack: true, Remains: true, Kind: Look),
        new("mount", "assert(m:BindMount(horse, Vector3.New(0, 0.5, 0)))", "m:UnBindMount() horse:SetPosition(500, 0, 0)", Remains: true),
        new("hidden", "m:SetHideObject(true)", "m:SetHideObject(false)", Early: true),
        new("aura", "attach(m, 1, says('aura'))", CallsBack: true, Remains: true, Early: true),
        new("torch", "assert(m:AttachObject(onBone('Bip_Prop1', Vector3.up), EbonEngine.GameObject.Create('torch')))", Remains: true),
        new("portrait", "avatar = AvatarManager.GetInstance():CreateAvatar(m, 99, 99, 1, false) avatar:SetOpenSelfShadow(true, 0, Vector3.zero, Vector3.zero)",
            "avatar:Destroy(true) m:SetPosition(0, 0, 0)", Remains: true),
        new("ground shadow", "m:OpenCircleShadow(true)", Remains: true, Early: true),
        new("trail", "m:OpenWeaponTrail()", "m:CloseWeaponTrail()"),
        new("size", "m:SetScale(1.5)", Remains: true, Early: true),
        new("run", "m:SetAnimation('run', LOOP, 1, 0)", Remains: true, Kind: "animation", Early: true),
        new("pause", "m:PauseAnimation()", Remains: true, Kind: "animation", Early: true),
        new("attack", "m:RegisterAnimCallback('attack', says('attack'), 1, 0.6) m:SetAnimation('attack', ONCE, 0, 0)",
            "m:SetAnimation('stat', LOOP, 0, 0)", CallsBack: true, Kind: "animation"),
        new("turn", "m:SmoothDir(170)", Remains: true, Early: true),
    ];

    /// <summary>The knight has two skins and a rigid sword. Its parts cannot be changed.</summary>
    [Theory]
    [InlineData("hero", false)]
    [InlineData("knight", false)]
    [InlineData("hero", true)]
    [InlineData("knight", true)]
    public void An_action_leaves_the_other_one_alone(string look, bool onStandIn) => ModelGame.Play(game =>
    {
        var acts = Array.FindAll(ActionPairTests.acts, act => onStandIn ? act.Early : look == "hero" || act.Kind != Look);
        game.Arrive("keeper", "hero");
        game.Arrive("horse", "horse");
        // At x = 500 both are beyond the limit of 100 in Describe, so their draws never enter a
        // description. The mount's End sends the horse back there for the same reason.
        game.Run("keeper:SetPosition(500, 0, 0) horse:SetPosition(500, 0, 0)");
        var faults = new StringBuilder();
        int count = 0;
        foreach (var first in acts)
        {
            foreach (var second in acts)
            {
                // Both orders of a pair are visited. The null check comes first because two
                // actions without a kind would otherwise count as being of one kind.
                if (first == second || first.Kind is not null && first.Kind == second.Kind) continue;
                string seen = Overlap(game, look, onStandIn, first, second), expected = Remaining(game, look, first, second);
                if (seen == expected) continue;
                count++;
                faults.Append($"\n== {second.Name} during {first.Name}").Append(Difference(expected, seen));
            }
        }
        Assert.True(count == 0, $"{count} faults: {faults}");
    });

    /// <summary>Starts the second action in the middle of the first, and describes the character when both are over.</summary>
    static string Overlap(ModelGame game, string look, bool onStandIn, Act first, Act second)
    {
        game.Arrive("m", look, onStandIn);
        game.Run(first.Start);
        game.Step(6);
        game.Run(second.Start);
        if (onStandIn)
        {
            game.Step(6);
            // The flag is a Lua global that survives from the pair before. Without the reset it
            // could still be true, and the wait below would end before the real object is there.
            game.Run("arrived = false m:UseBackNormalRes(function() arrived = true end)");
            game.StepUntil("arrived");
        }
        Finish(game, first, second);
        return Describe(game);
    }

    /// <summary>Describes a new character that wears what remains, and then gets everything else that remains.</summary>
    static string Remaining(ModelGame game, string look, params Act[] done)
    {
        game.Arrive("m", look);
        // True sorts before false in descending order, so clothes come first, and the sort is
        // stable, so the rest keep their order. For colour and then hat, the hat is put on first
        // and the colour is applied to the changed look. Each action is finished before the next
        // one starts.
        foreach (var act in done.Where(static act => act.Remains).OrderByDescending(static act => act.Kind == Look))
        {
            game.Run(act.Start);
            Finish(game, act);
        }
        return Describe(game);
    }

    /// <summary>Waits for the callbacks, each of which must come exactly once, and for what goes on after them.</summary>
    static void Finish(ModelGame game, params Act[] acts)
    {
        string[] callbacks = [.. acts.Where(static act => act.CallsBack).Select(static act => act.Name).Order()];
        var patience = Stopwatch.StartNew();
        // At least 40 frames are played. After that the loop goes on only while callbacks are
        // missing and less than two seconds have passed since the start of the wait, so a lost
        // callback cannot hang the test.
        for (int frame = 0; frame < 40 || game.Eval<int>("#heard") < callbacks.Length && patience.Elapsed.TotalSeconds < 2; frame++)
        {
            game.Step();
            if (frame >= 40) Thread.Sleep(1);
        }
        foreach (var act in acts)
            if (act.End.Length > 0) game.Run(act.End);
        // The extra frames let the End scripts take effect and give a repeated callback time to
        // show: "fade fade" differs from "fade".
        game.Step(20);
        game.Run("lost = lost or ''");
        string heard = string.Join(' ', game.Heard.Order()), expected = string.Join(' ', callbacks);
        // The mismatch is kept in Lua instead of failing here, and Describe adds it to its text.
        // It is appended because Remaining may finish two actions before it describes the
        // character. The line break makes it a line of its own for Difference.
        if (heard != expected) game.Run($"lost = lost .. '\\nheard {heard} instead of {expected}'");
    }

    /// <summary>What is drawn, how the character stands, and what hangs on it. Then destroys it.</summary>
    static string Describe(ModelGame game)
    {
        // Sorting makes the text independent of the order of drawing. As a set it also merges
        // equal lines, so two identical draws count as one.
        var lines = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var draw in game.Draws)
        {
            if (draw.Mesh.VertexCount == 0 || draw.Places.Span[0].Translation.X > 100) continue;
            var (material, overrides) = (draw.Material, draw.Call.Overrides);
            var text = new StringBuilder($"{draw.Mesh.VertexCount} vertices by {draw.Call.Shader.Name}");
            // A value set for the single draw wins over that of the material, so the text holds
            // what the shader receives.
            foreach (string name in (string[])["_Color", "_intensity", "_RimColor", "_Disslove"])
                if (material.Has(name)) text.Append($" {name} {(overrides?.Has(name) == true ? overrides.GetVector(name) : material.GetVector(name))}");
            lines.Add(text.Append($" {material.MainTexture?.Name} {material.MainTextureScale}").ToString());
        }
        var model = game.Eval<ModelData>("m");
        var root = model.GetTransform()!;
        // Rounding hides tiny differences in size and direction, such as those left by a smooth
        // turn.
        lines.Add($"stands on layer {root.GameObject.Layer} below {root.Parent?.Name} in size {root.LocalScale:F2}, looks along {root.Forward:F1} and plays "
            + $"{model.GetCurrentAnimationName()} at speed {root.GameObject.Get<Animator>()!.Speed}");
        // Inactive parts are listed too, so something that was only switched off and not removed
        // is noticed.
        foreach (var part in root.GameObject.GetAllInChildren<Transform>(includeInactive: true))
            if (part.Name.Contains("spark") || part.Name.Contains("torch") || part.Name.Contains("Shadow"))
                lines.Add($"carries {part.Name} on {(part.Parent == root ? "the ground" : part.Parent!.Name)}, active: {part.GameObject.Active}");
        lines.Add(game.Eval<string>("lost"));
        // Clearing lost keeps a callback fault from being reported again for the next character.
        game.Run("lost = '' m:Destroy()");
        // The next hat is loaded from its bundles again.
        game.Step(2, delta: 200);
        yClientProxy.ImmediateClearCache();
        game.Step(2);
        return string.Join('\n', lines);
    }

    /// <summary>
    /// Lines only in the expected text get a minus, lines only in the seen text a plus. From "a, b"
    /// and "a, c", one to a line, it makes "- b" and "+ c".
    /// </summary>
    static string Difference(string expected, string seen)
    {
        string[] wanted = expected.Split('\n'), found = seen.Split('\n');
        return string.Concat(wanted.Except(found).Select(static line => "\n   - " + line)) + string.Concat(found.Except(wanted).Select(static line => "\n   + " + line));
    }
}
