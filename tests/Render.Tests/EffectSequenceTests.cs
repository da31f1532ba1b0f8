/*
 * Runs the camera effects together, in random sequences and without their shaders. All tests draw
 * on one table of switches that opens or closes an effect by name. The sequence test applies
 * random steps to a camera while State follows what should remain, then replays just that
 * remainder on a new camera and demands an identical frame. The other tests check that running
 * effects allocate no memory per frame, and that missing or refused shaders leave the image intact
 * and the log quiet.
 */
using System.Numerics;
using Client.Render;
using EbonEngine;

namespace Render.Tests;

/// <summary>Invariants of all effects in combination.</summary>
public sealed class EffectSequenceTests
{
    /// <summary>Opens or closes one effect. The variant chooses parameters; none depends on the time once it has settled.</summary>
    delegate void Switch(GameObject camera, bool open, int variant);

    /// <summary>
    /// The names are used again in the lists of State, in its Set method and in the exceptions of
    /// the shader test, so a renamed entry must be changed there too. Seeds choose effects by their
    /// index here, so adding or removing an entry changes the sequences behind the seeds.
    /// </summary>
    static readonly Dictionary<string, Switch> effects = new()
    {
        ["gray"] = static (_, open, _) => ImageEffectManager.GrayScreenEffect(open),
        ["blur"] = static (_, open, _) => ImageEffectManager.BlurScreenEffect(open),
        ["motion blur"] = static (_, open, variant) => ImageEffectManager.MotionBlurScreenEffect(open, 2 + variant, 0.3f, 2 + variant, 1000, 0.02f, null),
        ["bloom"] = static (_, open, variant) => ImageEffectManager.BloomEffect(open, variant, variant, 0.4f, 1, 1, 1 + variant),
        ["shock wave"] = static (_, open, _) => ImageEffectManager.ScreenDistortionEffect(open, new(0.5f), 0.2f, 0.1f, 0.3f, 0.02f, null),
        ["grid wave"] = static (_, open, _) => ImageEffectManager.ScreenDistortionEffect2(open, new(0.5f), 0.2f, 0.2f, 0.3f, 0.02f, null),
        ["screen wave"] = static (_, open, variant) => ImageEffectManager.ScreenWaveEffect(open, 1 + variant, new(0.5f), 20, 0, 4, 1),
        ["haze"] = static (_, open, variant) =>
            ImageEffectManager.MaskScreenDistortionEffect(open, 0, 0.05f, 0, 1000, variant == 1, "clouds", 2 + variant, 1 + variant),
        ["scene bloom"] = static (camera, open, _) => camera.GetOrAdd<SceneBloomOptimized>().Enabled = open,
        ["hdr"] = static (camera, open, _) => camera.GetOrAdd<HDRHelper>().Enabled = open,
        ["grading"] = static (camera, open, _) => camera.GetOrAdd<LutMapping>().Enabled = open,
        ["fog"] = static (camera, open, _) =>
        {
            camera.GetOrAdd<DepthHelper>().Enabled = open;
            camera.GetOrAdd<DepthFog>().Enabled = open;
        },
    };

    /// <summary>The log shows a line that comes in every frame once, and then again in the tenth.</summary>
    const int FramesToRecur = 11;

    /// <summary>The state that a sequence has reached, and the way to reach it directly.</summary>
    sealed class State
    {
        /// <summary>
        /// Clearing takes these off the camera, so they lose their place and join at the end when
        /// opened again. The remaining effects stay open where they are.
        /// </summary>
        static readonly string[] removedByClear = ["gray", "blur", "motion blur", "bloom", "shock wave"];
        /// <summary>
        /// Their switches use GetOrAdd, so even closing one that was never opened creates the
        /// component and fixes its place. Example: close scene bloom, open gray, open scene bloom;
        /// the order is scene bloom, then gray.
        /// </summary>
        static readonly string[] addedAlsoToClose = ["scene bloom", "hdr", "grading", "fog"];

        /// <summary>Effects act in the order of their components, command buffers in the order in which they were enabled.</summary>
        readonly List<string> order = [];
        /// <summary>
        /// Maps each open effect to the variant of its latest opening, which is the one to replay.
        /// </summary>
        readonly Dictionary<string, int> open = [];

        public void Set(string name, bool opens, int variant)
        {
            // The pattern covers both names before && applies. These two follow the order of
            // enabling, so one that is not open gives up its old place: after opening hdr and
            // grading, then closing and opening hdr, the order is grading, hdr. Opening one that
            // is already open does not move it.
            if (name is "hdr" or "grading" && !open.ContainsKey(name)) order.Remove(name);
            if (!order.Contains(name) && (opens || addedAlsoToClose.Contains(name))) order.Add(name);
            if (opens) open[name] = variant;
            else open.Remove(name);
        }

        public void Clear()
        {
            order.RemoveAll(removedByClear.Contains);
            foreach (string name in removedByClear) open.Remove(name);
        }

        public void ApplyTo(GameObject camera)
        {
            // Closed effects keep their place in the order but are skipped, so a replay consists
            // of openings only.
            foreach (string name in order.Where(open.ContainsKey)) effects[name](camera, true, open[name]);
        }
    }

    [Fact]
    public void Any_sequence_of_effects_shadows_and_resizes_renders_the_same_frame_as_a_fresh_camera()
    {
        using var stage = new EffectStage();
        using var scene = new ShadowedScene(stage);
        // The haze acts only where an object lies on this layer; without the box it would have
        // nothing to distort.
        stage.AddBox(new(1, 1, 1, 0.5f), 1, 1, 2, 2, z: -3).Layer = Client.Core.CommonConst.AirWallLayer;
        string[] names = [.. effects.Keys];

        for (int seed = 0; seed < 1000; seed++)
        {
            // The seed fixes the whole sequence, so a failure can be repeated from the seed and
            // steps in the message.
            var random = new Random(seed);
            var state = new State();
            var steps = new List<string>();
            bool shadows = false;
            scene.NewCamera();
            for (int i = random.Next(3, 12); i > 0; i--)
            {
                switch (random.Next(12))
                {
                    case 0:
                        // The window belongs to the stage and keeps its size for the fresh camera,
                        // so State need not record it.
                        stage.Window.Resize(random.Next(24, 49), random.Next(16, 33));
                        stage.Run(1);
                        stage.Host.Get<DepthHelper>()?.Init();   // its textures are not resized automatically
                        steps.Add("resize");
                        break;
                    case 1 or 2:
                        scene.SetShadows(shadows = random.Next(4) > 0);
                        steps.Add($"shadows {shadows}");
                        break;
                    case 3:
                        ImageEffectManager.clearEffect();
                        state.Clear();
                        steps.Add("clear");
                        break;
                    default:
                        string name = names[random.Next(names.Length)];
                        bool opens = random.Next(3) > 0;
                        int variant = random.Next(2);
                        effects[name](stage.Host, opens, variant);
                        state.Set(name, opens, variant);
                        steps.Add($"{name} {opens} {variant}");
                        break;
                }
                // A frame follows only about one step in three, so several changes also pile up
                // with no frame between them.
                if (random.Next(3) > 0) continue;
                stage.Run(1);
                steps.Add("frame");
            }
            // Three frames let the effects settle. The fresh camera gets the same number before
            // the comparison.
            var reached = stage.Step(3);

            scene.NewCamera();
            // Checked before the effects are applied again: replacing the camera must have
            // returned whatever its effects had borrowed.
            Assert.Equal(0, RenderTexture.BorrowedCount);
            state.ApplyTo(stage.Host);
            scene.SetShadows(shadows);
            // No tolerance here: both ways must lead to exactly the same image.
            Assert.True(stage.Step(3).Difference(reached) == 0, $"Seed {seed}: {string.Join(", ", steps)}");
            stage.Device.Passes.Clear();
        }
    }

    [Fact]
    public void All_effects_together_allocate_nothing_per_frame()
    {
        using var stage = new EffectStage();
        using var scene = new ShadowedScene(stage);
        foreach (var open in effects.Values) open(stage.Host, true, 1);
        ImageEffectManager.FadeInGrayScreenEffect(1000, 1, false);
        ImageEffectManager.ScreenDistortionEffect(true, Vector2.Zero, 0, 1000, 0.3f, 0.02f, null);
        ImageEffectManager.ScreenDistortionEffect2(true, Vector2.Zero, 0, 1000, 0.3f, 0.02f, null);
        stage.Host.Add<BloomEffect>();
        var hdr = stage.Host.Get<HDRHelper>()!;
        hdr.OpenVignette = hdr.OpenChromaticAberration = true;
        var projected = CharacterShadow.CreateProjectShadow();
        projected.SetTarget(scene, Vector3.Zero, 0);
        scene.GetRootObj().Add<FadeOutPlanarReflection>().reflectionMask = -1;
        scene.GetRootObj().Get<Renderer>()!.SharedMaterial = new Material(Shader.Find("J/Scene/MirrorFloor"));
        // The first frames may create textures, fill caches and compile code, so they are run
        // before the measurement.
        stage.Run(20);
        // Leaves only the ten measured frames in the list, so the checks below prove that shadow
        // and reflection were drawn while memory was being counted.
        stage.Device.Passes.Clear();

        // This counter covers the current thread only; allocations made on other threads would not
        // be noticed.
        long before = GC.GetAllocatedBytesForCurrentThread();
        stage.Run(10);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Contains(stage.Device.Passes, static pass => pass.Shader.EndsWith("ProjectorMultiply"));
        Assert.Contains(stage.Device.Passes, static pass => pass.Shader.EndsWith("ReflectionModelWorldPos"));
        projected.SetActive(false);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Without_its_shader_an_effect_leaves_the_image_alone_and_stops_logging(bool refused)
    {
        // Effect shaders have a slash in their names, as in J/ScreenEffect/ScreenWave, while the
        // Unlit shader that draws the gradient has none and remains.
        using var stage = new EffectStage(without: "/");
        if (refused) RegisterRefusedShaders(stage);
        stage.AddGradient();
        var plain = stage.Step();

        foreach (var (name, set) in effects)
            for (int opening = 0; opening < 2; opening++)
            {
                stage.Logged.Clear();
                set(stage.Host, true, 0);
                for (int frame = 0; frame < 3; frame++) Assert.True(stage.Step().Difference(plain) <= 4, name);
                // A missing shader has to be logged at the first opening. The second opening may
                // be silent, and so may refused shaders.
                Assert.True(opening > 0 || refused || stage.Logged.Count > 0, name);

                stage.Logged.Clear();
                // The three frames above have used up the first showing of any repeated line, so
                // the run must be long enough to reach its next one.
                stage.Run(FramesToRecur);
                Assert.Empty(stage.Logged);
                stage.Device.Passes.Clear();
                stage.Step();
                // The one pass left is the gradient itself, so the effect no longer draws; hdr,
                // grading and fog are exempt from this.
                Assert.True(name is "hdr" or "grading" or "fog" || stage.Device.Passes.Count == 1, $"{name} still draws");
                set(stage.Host, false, 0);
            }
    }

    [Fact]
    public void One_missing_shader_is_reported_once_by_the_registry_and_at_most_once_by_its_effect()
    {
        string[] shaders =
        [
            "GrayScreen", "/BlurScreen", "MotionBlur", "FastBloom", "/ScreenDistortionEffect", "ScreenWave", "MaskScreenDistortion", "MaskObj",
            "Uber", "CopyStd", "ScreenEffect/Bloom", "LutMapping", "Fxaa", "BlitCopy", "DepthFog",
        ];
        foreach (string shader in shaders)
        {
            using var stage = new EffectStage(without: shader);
            foreach (var (name, set) in effects)
            {
                stage.Logged.Clear();
                set(stage.Host, true, 0);
                stage.Run(FramesToRecur);
                int misses = stage.Logged.Count(static line => line.StartsWith("cann't find"));
                // With no miss nothing at all may be logged, which covers the effects that do not
                // use the shader. One miss permits two lines: the registry's and one from the
                // effect.
                Assert.True(misses <= 1 && stage.Logged.Count <= 2 * misses, $"{name} without {shader}: {string.Join(" | ", stage.Logged)}");
                set(stage.Host, false, 0);
            }
        }
    }

    /// <summary>
    /// Registers a shader with an invalid vertex part under each name the client's shader texts
    /// declare. The effects then find a shader that cannot be used, a different case from finding
    /// none.
    /// </summary>
    static void RegisterRefusedShaders(EffectStage stage)
    {
        foreach (string name in Client.Core.ClientShaders.Texts.SelectMany(static shader => Shader.NamesIn(shader.Text)))
            Client.Res.ShaderManager.Instance.AddShader(Shader.Parse($"shader \"{name}\"\nvertex\n    nonsense", "broken.shader"));
        // Makes sure that the shaders really were refused; otherwise the test would not cover that
        // case.
        Assert.NotEmpty(stage.TakeErrors());
    }
}
