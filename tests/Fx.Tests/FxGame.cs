/*
 * Runs an installed client for tests of effects, from packed bundles up to Lua scripts. The effect
 * sources are packed once for all instances; the constructor puts the result into a new game,
 * opens it, binds Lua and runs the prelude that test scripts call. Tests then alternate between
 * Run, which executes Lua, and Step, which moves the client on by whole frames, and judge the
 * outcome by Heard, DrawnQuads or the objects. Loads take an uncertain number of frames, so Load
 * and Settle step until they have ended. Dispose must follow each test, as it resets static
 * settings and reports script errors.
 */
using System.Diagnostics;
using Client.Core;
using Client.Fx;
using Client.Res;
using Client.Script;
using EbonEngine;
using Packer;

namespace Fx.Tests;

/// <summary>
/// An installed client with effects that the packer has made, and an open Lua state. Scripts start a scene effect with "play(name,
/// type, settings)" and record events with "hear(text)". A frame takes 1/32 s.
/// </summary>
sealed class FxGame : IDisposable
{
    /// <summary>
    /// Many expected numbers in the tests rest on these values. A spark's burst gives 10 quads at
    /// time 0 and its children emit nothing, so 210 drawn quads mean 21 sparks; its lifetime of 0.5
    /// s is 16 frames.
    /// </summary>
    const string Sources = """
        webp dot
          size 129 129
          fill ffffff
        webp streak_clamp
          size 130 1
          fill ffffff80
        texture noise
          size 4 4
          fill 808080
        material ember J/Particles/Additive
          texture _MainTex dot
          texture _MaskTex streak_clamp
        material plain J/Particles/Additive
          texture _MainTex dot

        object spark
          ParticleSystem
            materials ember
            loop no
            rate 0
            lifetime 0.5 0.5
            bursts 0 10
          object fine_gj
            ParticleSystem
              loop no
              rate 0
              lifetime 0.25 0.25
          object mid_zj
            ParticleSystem
              loop no
              rate 0
              lifetime 0.25 0.25

        clip swell 2
          heat
            scale 0 1 1 1  1 3 3 3
        object ring
          scale 2 2 2
          Animation
            clip swell
          object heat
            ParticleSystem
              materials plain
              loop no
              duration 0.5
              sizeOverLife 0 1  1 0

        clip shut 1
          lid
            scale 0 1 1 1
        clip open 1
          lid
            scale 0 4 4 4
        controller hinge shut open
        object casket
          Animator
            controller hinge
          object lid
            ParticleSystem
              materials plain

        object fire
          turn -90 0 0
          ParticleSystem
            materials plain
          object smoke
            ParticleSystem
              materials plain

        object link
          LineRenderer
            materials plain
        object bolt
          LineRenderer
            materials plain
          ChainLightingFx
        object fan
          EffectNWayMotion
            WayChild jet
          object jet
            turn 0 10 0
            ParticleSystem
              materials plain
              loop no
        object pulse
          EffectControlParameters
            QiangDu 0 0  1 32
          ParticleSystem
            materials plain
          object later
            ParticleSystem
              materials plain
        """;

    const string DirectSources = """
        material grain J/Particles/AlphaBlended
          texture _MainTex noise
        object glint
          ParticleSystem
            materials grain
        """;

    /// <summary>
    /// One build info is shared by all calls of play, so it is reset first, or the settings of the
    /// last effect would leak into the next. The settings are copied last and can thus override the
    /// name and type.
    /// </summary>
    const string Prelude = """
        heard = {}
        function hear(text) heard[#heard + 1] = tostring(text) end
        PlayOnceDestroy, PlayOnceHide, PlayLoop, None = 0, 1, 2, 3
        DontDestroyOnLoad, DestroyOnLoad, UI = 0, 1, 2
        HideHighLevel, HideMiddleLevel, NotHide = 0, 1, 2
        effects = FxManager.GetInstance()
        function play(name, type, settings)
          local info = SceneFx.mSceneBuildInfo
          info:Reset()
          info.fxName, info.fxType = name, type
          for field, value in pairs(settings or {}) do info[field] = value end
          local fx = CSceneFxManager.GetInstance():CreateSceneFx()
          fx:Create(info)
          return fx
        end
        function hearing(text) return function() hear(text) end end
        """;

    static readonly Dictionary<string, byte[]> package =
        Pack(("bundles/effect/all.effect", Sources), ("bundles/effect/EtcEffect/glint.effect", DirectSources));

    readonly PackedGame game;
    readonly List<string> scriptErrors = [];

    /// <summary>
    /// An explicit static constructor makes the runtime initialize the package exactly at the first
    /// use of the class, not at some earlier moment of its choice.
    /// </summary>
    static FxGame() { }

    public FxGame()
    {
        game = new();
        CommonConst.initLayers();
        ClientShaders.Offer();
        new GameObject("Camera") { Tag = "MainCamera" }.Add<Camera>().Transform.Position = new(0, 0, -20);
        TexDecoder.Instance.Start();
        foreach (var (path, bytes) in package) game.Online.Pack(path, bytes);
        Reopen();
        // Script errors that reach this handler are only collected; Dispose makes the test fail
        // with them.
        LuaScriptMgr.Instance.lua.OnError = scriptErrors.Add;
        // The flag is static and outlives a game, so it is cleared before the bindings are made
        // again.
        LuaBinder.register_over = false;
        LuaBinder.BindFirst(LuaScriptMgr.Instance.lua.L);
        LuaBinder.Bind(LuaScriptMgr.Instance.lua.L);
        LuaBinder.RegisterAll();
        // The prelude calls FxManager as soon as it runs, so it must come after the bindings.
        Run(Prelude);
    }

    public FxManager Manager => FxManager.Instance;
    public Stage Stage => game.Client.Stage;
    public OnlineGame Online => game.Online;
    public string[] Log => game.Client.LogLines;
    /// <summary>What scripts have recorded since the last read.</summary>
    public string Heard => (string)Run("local all = heard heard = {} return table.concat(all, ' ')")!;
    public int DrawnQuads => Stage.Draws.Sum(static draw => draw.Call.QuadCount);

    /// <summary>The bundles and lists that the packer makes of sources, by their paths in the package.</summary>
    public static Dictionary<string, byte[]> Pack(params (string File, string Text)[] sources)
    {
        string folder = Directory.CreateTempSubdirectory("effects").FullName, packed = folder + "/output/package";
        try
        {
            foreach (var (file, text) in sources.Append(("scripts/main.lua", ""))) Installation.Put(folder + "/sources", file, text);
            Package.Build(folder + "/sources", folder + "/output");
            // The bytes are read into the dictionary here, before the finally block deletes the
            // folder. The keys are what follows the package folder's path, so they start with a
            // separator.
            return Directory.EnumerateFiles(packed, "*", SearchOption.AllDirectories).Select(file => file[packed.Length..])
                .Where(static path => path.Contains("/effect") || path.EndsWith("model_shader.json"))
                .ToDictionary(static path => path, path => File.ReadAllBytes(packed + path));
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    /// <summary>Replaces a file of the package.</summary>
    public void Put(string path, byte[] content)
    {
        game.Online.Pack(path, content);
        Reopen();
    }

    public void Restore(string path) => Put(path, package[path]);

    /// <summary>Takes a file out of the package: only the server has it.</summary>
    public void LeaveOut(string path)
    {
        Online.Remove(path);
        Online.Offer(path, package[path]);
        Reopen();
    }

    /// <summary>
    /// Each method that changes the package ends with this, so that the manager's dependency config
    /// matches the new files.
    /// </summary>
    void Reopen()
    {
        game.Open();
        Manager.ReadEffectDependencyConfig();
    }

    public object? Run(string script) => LuaScriptMgr.Instance.DoString(script)?.FirstOrDefault();
    /// <summary>
    /// A derived type passes too, while nil or an unrelated type fails the test.
    /// </summary>
    public T Get<T>(string expression) => Assert.IsType<T>(Run("return " + expression), exactMatch: false);
    public GameObject ObjectOf(string effect) => Get<GameObject>(effect + ":GetGameobject()");
    public static Transform[] Below(string root) => [.. GameObject.Find(root)!.Transform.Children];

    /// <summary>Loads templates.</summary>
    public void Load(params string[] effects)
    {
        foreach (string effect in effects) Run($"effects:PreLoadCommonFxTemplate('{effect}', nil, DestroyOnLoad)");
        Settle(effects);
    }

    /// <summary>Steps until the loads of these effects have ended.</summary>
    public void Settle(params string[] effects) => StepUntil(() => !effects.Any(Manager.Loads.IsAwaited));

    /// <summary>Called in each frame where the client steps its models.</summary>
    public Action? StepModels { get; set; }

    public void Step(int frames = 1)
    {
        for (; frames > 0; frames--)
        {
            // The order within a frame is fixed: models first, then effects, pools and decoded
            // textures, and last the client's own step.
            StepModels?.Invoke();
            Manager.OnUpdate(Time.Delta);
            PoolManager.Instance.OnUpdate();
            TexDecoder.Instance.OnUpdate();
            game.Step();
        }
    }

    public void StepUntil(Func<bool> happened)
    {
        // The condition is tested before the first step, so a thing that has already happened
        // costs no frame. The pause of 1 ms after each step gives background work real time to
        // finish; the number of frames can therefore vary from run to run.
        for (var clock = Stopwatch.StartNew(); !happened(); Thread.Sleep(1))
        {
            Assert.True(clock.Elapsed.TotalSeconds < 60, "it does not happen");
            Step();
        }
    }

    public void Dispose()
    {
        // These settings are static, so a value that one test has changed would otherwise reach
        // the next.
        DebugSwitches.HideAllEffects = false;
        FxManager.mIsOnlyChangeSceneRelease = false;
        HardWareQuality.GetQualityInfo().mParticleBalanceCount = 60;
        game.Dispose();
        // The check comes last, since a failed assertion throws and would leave the game open.
        Assert.True(scriptErrors.Count == 0, string.Join("\n", scriptErrors));
    }
}
