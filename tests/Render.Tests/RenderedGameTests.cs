/*
 * Builds a small game from text sources, packs it, runs the real program on it as a separate
 * process and judges the result by its output and screenshots. The Lua script carries the test: it
 * prints lines marked "told: " for the probes, resources and callbacks, and saves three pictures
 * at known moments. Play starts the program and returns its log, and Shot finds a picture by its
 * name. One temporary folder holds the sources, the package and what the game writes, and Dispose
 * deletes it.
 */
using System.Diagnostics;
using EbonEngine;
using Packer;

namespace Render.Tests;

/// <summary>The real program with a packed game whose script opens effects and takes screenshots.</summary>
public sealed class RenderedGameTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("effects").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_packed_game_gets_the_shaders_the_probes_and_its_own_lookup_table_mask_and_transition_effect()
    {
        // This tint takes the red away, so the yellow background must come out green in the graded
        // picture.
        Write("bundles/model/auxTexture/commonBytes/lut_bytes.bundle", "lut lut_bytes\n  tint 00ffff");
        // The mask is white with its left half black, which decides the side on which the new
        // scene appears first.
        Write("files/misc/half.picture", "size 8 8\nfill ffffff\nbox 0 0 4 8 000000");
        Write("files/resources/Textures/Dot.picture", "size 4 2\nfill ffffff");
        Write("files/resources/Notes.txt", "hello");
        // The clip carries the block from x = -8 to x = 8 within a second, so at half the progress
        // it stands in the middle of the screen. It does not play by itself: the transition has to
        // move it.
        Write("bundles/effect/transitions.effect", """
            mesh block
              box 2 2 0.1
            material paint Unlit
              color _Color ff00ff
            clip stroke 1
              self
                move 0 -8 0 -1  1 8 0 -1
            object brush
              MeshFilter
                mesh block
              MeshRenderer
                materials paint
              Animation
                clip stroke
                PlayAutomatically no
            """);
        // Each update resumes one coroutine, so a wait of one frame is one yield. An error inside
        // comes out of pcall, is printed and ends the game instead of leaving it running until the
        // time limit. The endless loop at the end keeps the coroutine alive until the wave's
        // callback quits, as resuming a finished one would be an error.
        Write("scripts/main.lua", """
            local function wait(frames) for _ = 1, frames do coroutine.yield() end end
            local function shoot(name) wait(2) EbonEngine.ScreenCapture.CaptureScreenshot(name .. ".png") wait(1) end

            local play = coroutine.wrap(function()
              print("told: stencil " .. tostring(CheckSupportStencil.GetSupportStencilTest()))
              CommonConst.OpenAnimationInstance = true
              print("told: instancing " .. tostring(HardWareQuality.SupportAnimationInstance()))
              local resources = EbonEngine.BuiltinResources
              print("told: resources " .. resources.Load("Textures/Dot").Width .. resources.Load("Notes").Text .. tostring(resources.Load("Missing")))
              print("told: screenshot " .. EbonEngine.ScreenCapture.CaptureScreenshotAsTexture().Width)
              local camera = ImageEffectManager.GetMainCamera()
              camera.Background = Color.New(1, 1, 0, 1)
              local hdr = camera.GameObject:Add("HDRHelper")
              hdr.OpenBloom = false
              shoot "graded"
              hdr.Enabled = false

              -- The last frame was graded; a widget shows it in the middle of the ungraded one.
              local captured = EbonEngine.ScreenCapture.CaptureScreenshotAsTexture()
              local frozen = PentoTools.AddChild(GameUIManager.instance.GameObject):Add("UITexture")
              frozen.mainTexture = captured
              shoot "captured"
              frozen.Enabled = false

              Fadewick.Instance:AddEffect("brush")
              Fadewick.Instance:TransitionMaskFX("J/Transition/Mask", "half.png", "brush")
              -- The effect is still loading when the transition starts.
              repeat wait(1) until Fadewick.Instance:GetEffect("brush"):GetGameobject():Get("Animation")
              camera.Background = Color.New(0, 0, 1, 1)
              for _ = 1, 3 do Fadewick.Instance:SetProgress(0.5) wait(1) end
              shoot "transition"
              Fadewick.Instance:cleanup()

              ImageEffectManager.ScreenDistortionEffect(true, Vector2.New(0.5, 0.5), 0.3, 1, 0.2, 0.05, function()
                print "told: wave ended"
                EbonEngine.Application.Quit()
              end)
              while true do wait(1) end
            end)
            function start() UILoadPanel.Instance:Destroy() end
            function update()
              local ok, problem = pcall(play)
              if not ok then print(problem) EbonEngine.Application.Quit() end
            end
            """);
        Package.Build(Path.Combine(folder, "sources"), Path.Combine(folder, "packed"));

        string log = Play();
        // The last printed line is checked first, with the end of the log as the message, so that
        // a game that stopped early shows why.
        Assert.True(log.Contains("told: wave ended"), log[^Math.Min(log.Length, 2000)..]);
        // The resources line joins three answers: a width of 4, the text "hello" and nil for the
        // missing one.
        Assert.Equal(["stencil true", "instancing true", "resources 4hellonil", "screenshot 1280", "wave ended"],
            log.Split('\n').Where(static line => line.Contains("told: ")).Select(static line => line.Split("told: ")[1].Trim()));
        Assert.Contains("CalStencilValue", log);
        Assert.DoesNotContain("error: ", log);
        Shot("graded").Expect(640, 360, 0, 255, 0);
        // The middle shows the green picture captured earlier, while the area around the widget
        // has the ungraded yellow.
        Shot("captured").Expect(640, 360, 0, 255, 0);
        Shot("captured").Expect(320, 360, 255, 255, 0);
        // At half the progress the left has the new blue background, the middle the magenta block
        // and the right still the old yellow image.
        Shot("transition").Expect(320, 360, 0, 0, 255);
        Shot("transition").Expect(640, 360, 255, 0, 255);
        Shot("transition").Expect(960, 360, 255, 255, 0);
    }

    void Write(string source, string text) => Installation.Put(Path.Combine(folder, "sources"), source, text);

    string Play()
    {
        var start =
            new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "play"), [Path.Combine(folder, "packed/package")]) { RedirectStandardOutput = true };
        // Data and cache go into the temporary folder, away from the user's own, and Shot looks
        // for the pictures there.
        start.Environment["XDG_DATA_HOME"] = start.Environment["XDG_CACHE_HOME"] = folder;
        using var game = Process.Start(start)!;
        // Reading starts before the wait, because a game that fills the output pipe would
        // otherwise block and not exit.
        var output = game.StandardOutput.ReadToEndAsync();
        // After a kill the stream ends too, so the log up to that point is still returned.
        if (!game.WaitForExit(TimeSpan.FromMinutes(3))) game.Kill();
        return output.Result;
    }

    Frame Shot(string name)
    {
        // Single fails if the picture was not written or if two have the same name.
        var image = Image.Decode(File.ReadAllBytes(Directory.GetFiles(folder, name + ".png", SearchOption.AllDirectories).Single()), name);
        return new(image.Width, image.Height, image.Pixels);
    }
}
