/*
 * Shows character models with crowds, ghosts, afterimages and blinks. Each scene calls GuardStage
 * for shaders, light and camera before it loads a model with GuardTemplate and places clones with
 * AddGuard. DemoModel wraps such a clone and answers the questions that the ghost components ask
 * about a model, from one fixed clip. Movement and blink values are applied by EveryFrame
 * callbacks.
 */
using System.Numerics;
using Client.Actor;
using Client.Core;
using Client.Fx;
using Client.Instances;
using Client.Res;
using EbonEngine;
using Fixtures;
using Packer;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    /// <summary>A crowd of GPU-skinned guards in one draw call, each at its own time in the clip.</summary>
    static void Skinning()
    {
        GuardStage(new(0, 5, -9), new(26, 0, 0));
        var template = GuardTemplate("guard_gpu");
        for (int i = 0; i < 60; i++)
        {
            // Ten guards per row, six rows: i = 37 is column 7, row 3, at x = 7 * 1.2 - 5.4 = 3
            // and z = 3 * 1.5 - 2 = 2.5.
            var player = AddGuard(template, new(i % 10 * 1.2f - 5.4f, 0, i / 10 * 1.5f - 2), 160).Get<SkelvoPlayerBehaviour>()!;
            // Rows alternate between clips 0 and 1, so the template needs at least two clips.
            player.defaultPlayingClipIndex = i / 10 % 2;
        }
    }

    /// <summary>From the back to the front: a row of skill ghosts, a trail of soul copies, a plain trail, and the ghost shader.</summary>
    static void Ghosts()
    {
        GuardStage(new(0, 6.5f, -8.5f), new(36, 0, 0));
        var template = GuardTemplate("guard");

        var caster = new DemoModel(template, AddGuard(template, new(-3, 0, 4.5f), 90), "attack");
        var row = caster.Object.Add<SkillGhost>();
        row.Repeat(2.5f, () =>
        {
            // The clip restarts before the ghosts open, so each round of copies is taken from the
            // beginning of the attack.
            caster.Play();
            row.SetArg(caster, alpha: 0.6f, maxCount: 4, lifeTime: 2, fadeOutTime: 0.6f, intervalTime: 0.1f, intervalDis: 1.5f);
            row.Open();
        });

        foreach (bool isSoul in (bool[])[true, false])
        {
            var runner = Runner(isSoul ? 2 : -0.3f);
            var trail = runner.Object.Add<MotionGhost2>();
            // Arguments are set before Open, which starts the trail with them.
            trail.SetArg(runner, isSoul, isSoul ? new(0.3f, 0.7f, 1, 1) : new(1, 1, 1, 0.8f), sampleInterval: 0.15f, maxCount: 4, delayCloseTime: 1);
            trail.Open();
        }
        Runner(-2.4f).Object.Add<Ghost>();

        DemoModel Runner(float z)
        {
            var runner = new DemoModel(template, AddGuard(template, new(0, 0, z), 90), "run");
            // Runs along x from -4 to 5 at 4 units per second and jumps back every 9 / 4 = 2.25
            // seconds. The heading of 90 degrees faces the runner along that path.
            EveryFrame(() => runner.Object.Transform.Position = new(Time.Now * 4 % 9 - 4, 0, z));
            return runner;
        }
    }

    /// <summary>The afterimage of the user layer, seen from above while the camera drifts.</summary>
    static void Afterimage()
    {
        // Layers are set up before CommonConst.UserLayer is read for the runner below.
        GameLayers.SetNames();
        CommonConst.initLayers();
        HardWareQuality.Init();
        var camera = GuardStage(new(0, 10, 0), new(90, 0, 0));
        camera.Orthographic = true;
        camera.OrthographicSize = 3;
        var template = GuardTemplate("guard");
        var runner = new DemoModel(template, AddGuard(template, Vector3.Zero, 0), "run");
        // The afterimage is taken from this layer, so a runner on another one would leave no
        // trail.
        runner.Object.Layer = CommonConst.UserLayer;
        runner.Object.Transform.EulerAngles = new(0, 100, 0);
        // Tips the model about the world's X axis so that the camera straight above sees its body
        // and not just its head. This follows the heading, because assigning EulerAngles replaces
        // the whole rotation.
        runner.Object.Transform.Rotate(Vector3.UnitX, 60, Space.World);
        EveryFrame(() =>
        {
            // Crosses from x = -4 to 6 in 2.5 seconds and starts over, while the camera sways one
            // unit to either side.
            runner.Object.Transform.Position = new(Time.Now * 4 % 10 - 4, 1, -0.8f);
            camera.Transform.Position = new(MathF.Sin(Time.Now), 10, 0);
        });
        // The component belongs on the camera's object, while the runner is passed in as the
        // model.
        var afterimage = camera.GameObject.Add<MotionGhost>();
        afterimage.SetArg(runner, new(1, 0.9f, 0.7f, 1), sampleTime: 0.12f, textureScale: 2, falloffFactor: 0.97f, closeDelay: 1);
        afterimage.Open();
    }

    /// <summary>From left to right: no blink, a timed blink, a keyframed one, and a timed one on a GPU-skinned model.</summary>
    static void Blinks()
    {
        GuardStage(new(0, 1.6f, -4.2f), new(8, 0, 0));
        // Each name is packed on its own, so the three equal ones yield three templates. The
        // guards stand at x = -1.95, -0.65, 0.65 and 1.95, and the first gets no effect.
        DemoModel[] guards = [.. ((string[])["guard", "guard", "guard", "guard_gpu"]).Select(GuardTemplate)
            .Select(static (template, i) => new DemoModel(template, AddGuard(template, new(i * 1.3f - 1.95f, 0, 0), 170), "stat"))];
        // Frames and values pair up by index, so the lists need equal lengths: the value falls to
        // 0.3 at frame 14 and ends at 1 on frame 30. They are set before Repeat, which creates its
        // first effect at once.
        BlinkObjectCustomFrame.SetCustomeFrameList([0, 10, 14, 18, 30], [3, 3, 0.3f, 3, 1]);
        guards[1].Repeat(1.5f, static () => new BlinkObject(0.5f, 6));
        guards[2].Repeat(1.5f, static () => new BlinkObjectCustomFrame());
        guards[3].Repeat(1.5f, static () => new BlinkObject(0.5f, 6));
    }

    /// <summary>
    /// The order matters: shaders are offered before Shader.Find looks them up, and the old
    /// ShaderManager is dropped before shaders are added, or they would vanish with it.
    /// </summary>
    static Camera GuardStage(Vector3 position, Vector3 euler)
    {
        ClientShaders.Offer();
        ShaderManager.DestroyInstance();
        ModelHierarchyManager.DestroyInstance();
        foreach (string name in (string[])["J/Model/Scene/ToonTransparent", "J/ModelEffect/SoulModel", "J/ModelEffect/Ghost", "J/ModelEffect/MotionGhost"])
            ShaderManager.Instance.AddShader(Shader.Find(name));
        AddSun(new(45, 25, 0), Color.White);
        return AddCamera(position, euler, new(0.13f, 0.16f, 0.2f));
    }

    /// <summary>Packs one of the test models in memory.</summary>
    static GameObject GuardTemplate(string name)
    {
        var graph = new BuildGraph(TestFolders.InRepository("tests/Actor.Tests/content"), TestFolders.InRepository("out/unused"), "");
        // Single throws if no bundle, or more than one, has this name, so a misspelt model fails
        // here and not later as an empty scene.
        var model = ModelFolder.BundlesOf(graph).Single(bundle => bundle.Name == "model/npc/" + name);
        return (GameObject)AssetBundle.Open(model.Make(graph, new BundleLibrary(graph, "", 0)), name).Main!;
    }

    /// <summary>
    /// Clones the template, which stays unmoved and can serve further guards. The heading is a yaw
    /// in degrees.
    /// </summary>
    static GameObject AddGuard(GameObject template, Vector3 position, float heading)
    {
        var guard = template.Clone();
        guard.Transform.Position = position;
        guard.Transform.EulerAngles = new(0, heading, 0);
        return guard;
    }

    /// <summary>
    /// Each call creates its own object, so several steps can run side by side in one scene.
    /// </summary>
    static void EveryFrame(Action step) => new GameObject("Mover").Add<EndOfFrame>().Action = step;

    /// <summary>A minimal model for ghosts and blinks, without a running client.</summary>
    sealed class DemoModel : IGhostModel
    {
        /// <summary>
        /// Kept apart from the visible instance, so that raw copies come from the unposed model.
        /// </summary>
        readonly GameObject template;
        readonly string clip;

        public DemoModel(GameObject template, GameObject instance, string clip)
        {
            this.template = template;
            this.clip = clip;
            Object = instance;
            // Comes last because Play reads both the instance and the clip.
            Play();
        }

        public GameObject Object { get; }
        public float Tilt => 0;

        /// <summary>
        /// Does nothing on a model without an Animator, which lets a GPU-skinned guard use this
        /// class too.
        /// </summary>
        public void Play() => Object.Get<Animator>()?.Play(clip);

        /// <summary>
        /// Returns a new clone on each call, so callers can change their copy without touching the
        /// guard on screen.
        /// </summary>
        public GameObject? GetRawGameObjectCopy(out bool isRealRaw)
        {
            isRealRaw = true;
            return template.Clone();
        }

        public GameObject? GetInstanceObj() => Object;
        public bool HaveChangedFashion() => false;
        public bool GetAllAnimationLoadCompleted() => true;
        public string? GetCurrentAnimationName() => clip;
        /// <summary>
        /// Unlike Play, this and the length query below require an Animator and throw without one.
        /// </summary>
        public float GetCurrentAnimationNormalizedTime() => Object.Get<Animator>()!.CurrentState().NormalizedTime;
        /// <summary>
        /// The name isn't used: a DemoModel plays a single clip, so the current state's length is
        /// the answer.
        /// </summary>
        public float GetAnimateLength(string? anim_name) => Object.Get<Animator>()!.CurrentState().Length;
        public IReadOnlyList<AttachedFX> GetCurrentAnimList() => [];
        public IReadOnlyList<AttachedFX> GetStaticFxList() => [];
        public IReadOnlyList<AttachedFX> GetPlayOnceFxList() => [];

        /// <summary>Starts an effect at once and then at each interval, and shows its values.</summary>
        public void Repeat(float seconds, Func<ModelEffect> start)
        {
            // Both callbacks share this variable: the clock replaces the effect, and the frame
            // step reads whichever is current.
            var effect = start();
            new GameObject("Clock").Add<EndOfFrame>().Repeat(seconds, () => effect = start());
            EveryFrame(() =>
            {
                // Once Step reports the end, the values are emptied, so the model returns to its
                // normal look until the next start.
                if (!effect.Step()) effect.Values.Clear();
                // A GPU-skinned model takes the values through its player. Other models take them
                // as renderer overrides and so need a Renderer on the root object.
                if (Object.Get<SkelvoPlayerBehaviour>()?.Player is { } player) player.SetValues(effect.Values);
                else Object.Get<Renderer>()!.Overrides = effect.Values;
            });
        }
    }
}
