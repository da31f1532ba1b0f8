using System.Numerics;
using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>
/// 100 animated characters of 30 bones, against a plain loop over arrays that computes the same poses. Culled characters should cost
/// almost nothing.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class FigureBenchmark
{
    const int Figures = 100, Bones = 30, Frames = 31;

    readonly int[] parents = new int[Bones];
    readonly (Vector3 Position, Quaternion Rotation)[] frames = new (Vector3, Quaternion)[Frames * Bones];
    readonly Matrix4x4[] bindPoses = new Matrix4x4[Bones], places = new Matrix4x4[Bones], sent = new Matrix4x4[Figures * Bones];
    readonly float[] times = new float[Figures];
    EbonEngine.Engine engine = null!;
    double seconds;

    /// <summary>All characters have the same skeleton: a root with limbs of five bones.</summary>
    [GlobalSetup(Targets = [nameof(PlainLoop), nameof(SeenFigures)])]
    public void Setup() => Build(seen: true);
    [GlobalSetup(Target = nameof(HiddenFigures))]
    public void SetupHidden() => Build(seen: false);

    void Build(bool seen)
    {
        engine = new(new HiddenWindow(1280, 720), new RecordingDevice(), () => seconds);
        var camera = new GameObject("Camera").Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.Near, camera.Far) = (true, 200, -100, 100);
        string[] paths = new string[Bones];
        for (int bone = 0; bone < Bones; bone++)
        {
            parents[bone] = bone % 5 == 0 ? bone == 0 ? -1 : 0 : bone - 1;
            paths[bone] = (bone == 0 ? "" : paths[parents[bone]] + "/") + "Bone" + bone;
            bindPoses[bone] = Matrix4x4.CreateTranslation(-bone, 0, 0);
            for (int frame = 0; frame < Frames; frame++)
                frames[frame * Bones + bone] = (new(1, 0, 0), Angles.FromEuler(new(0, 0, 20 * MathF.Sin(frame / 30f * MathF.Tau + bone))));
        }
        var walk = new AnimationClip("walk", 1, PlayMode.Loop, [.. Enumerable.Range(0, Bones).Select(bone => new BoneTrack(paths[bone], BoneParts.All,
            [.. Enumerable.Range(0, Frames).Select(frame => frames[frame * Bones + bone]).Select(static pose => new BonePose(pose.Position, pose.Rotation))]))]);
        var mesh = Mesh.CreateCube();
        mesh.SetStream(VertexStream.BoneIndices, new Vector2[mesh.VertexCount]);
        mesh.SetStream(VertexStream.BoneWeights, Enumerable.Repeat(new Vector2(1, 0), mesh.VertexCount).ToArray());
        mesh.BindPoses = bindPoses;
        var (controller, material) = (new AnimatorController("figure", walk), new Material(Shader.Find("Lit")));
        for (int i = 0; i < Figures; i++)
        {
            var figure = new GameObject("Figure");
            figure.Transform.Position = new(i % 10 + (seen ? 0 : 1000), 0, i / 10);
            var bones = new Transform[Bones];
            for (int bone = 0; bone < Bones; bone++) bones[bone] = new GameObject("Bone" + bone, bone == 0 ? figure.Transform : bones[parents[bone]]).Transform;
            var skin = figure.Add<SkinnedMeshRenderer>();
            (skin.SharedMesh, skin.Bones, skin.SharedMaterial) = (mesh, bones, material);
            var animator = figure.Add<Animator>();
            (animator.Controller, animator.CullingMode) = (controller, AnimationCulling.CullTransforms);
            animator.Play("walk", 0, i / (float)Figures);
            times[i] = i / (float)Figures;
        }
        for (int i = 0; i < 3; i++) SeenFigures();
        if (engine.Device is RecordingDevice { LastFrame.Count: var draws } && draws != (seen ? 1 : 0)) throw new InvalidOperationException($"{draws} draw calls.");
    }

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        for (int figure = 0; figure < Figures; figure++)
        {
            times[figure] = (times[figure] + 1 / 60f) % 1;
            float at = times[figure] * (Frames - 1);
            int first = (int)at * Bones;
            float part = at - (int)at;
            var root = Matrix4x4.CreateTranslation(figure % 10, 0, figure / 10);
            for (int bone = 0; bone < Bones; bone++)
            {
                var (from, to) = (frames[first + bone], frames[first + Bones + bone]);
                var place = Matrix4x4.CreateFromQuaternion(Quaternion.Lerp(from.Rotation, to.Rotation, part));
                place.Translation = Vector3.Lerp(from.Position, to.Position, part);
                places[bone] = place * (bone == 0 ? root : places[parents[bone]]);
                sent[figure * Bones + bone] = bindPoses[bone] * places[bone];
            }
        }
    }

    [Benchmark]
    public void SeenFigures()
    {
        seconds += 1 / 60.0;
        engine.Step();
    }

    [Benchmark]
    public void HiddenFigures() => SeenFigures();

    [GlobalCleanup]
    public void CleanUp() => engine.Dispose();
}
