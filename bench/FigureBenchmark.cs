/*
 * Builds 100 skinned characters that play one looping clip, and times an engine step against a
 * loop that blends the same key frames by hand. Build serves both setups: the hidden one only
 * moves the characters 1,000 units aside, so Culled can run the very code of Visible. Three steps
 * warm the engine up, and the draw call count then proves that the characters are in view or out
 * of it.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>
/// 100 animated characters of 30 bones, against a plain loop over arrays that computes the same poses. Target for visible ones: at most
/// 1.5 times as long, because their bones are transforms that scripts can read and move at any time. Culled ones should cost almost
/// nothing.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class FigureBenchmark
{
    const int Characters = 100, Bones = 30, Frames = 31;

    readonly int[] parents = new int[Bones];
    /// <summary>
    /// Stored frame by frame, so the pose of bone 7 in frame 2 is at 2 * 30 + 7 = 67.
    /// </summary>
    readonly (Vector3 Position, Quaternion Rotation)[] frames = new (Vector3, Quaternion)[Frames * Bones];
    readonly Matrix4x4[] bindPoses = new Matrix4x4[Bones], worldMatrices = new Matrix4x4[Bones], skinMatrices = new Matrix4x4[Characters * Bones];
    readonly float[] times = new float[Characters];
    EbonEngine.Engine engine = null!;
    /// <summary>
    /// The engine reads this as its clock. Only Visible advances it, by a sixtieth of a second
    /// before each step.
    /// </summary>
    double seconds;

    /// <summary>All characters have the same skeleton: a root with limbs of five bones.</summary>
    [GlobalSetup(Targets = [nameof(PlainLoop), nameof(Visible)])]
    public void Setup() => Build(visible: true);
    [GlobalSetup(Target = nameof(Culled))]
    public void SetupHidden() => Build(visible: false);

    void Build(bool visible)
    {
        engine = new(new HiddenWindow(1280, 720), new RecordingDevice(), () => seconds);
        var camera = new GameObject("Camera").Add<Camera>();
        camera.Orthographic = true;
        camera.OrthographicSize = 200;
        camera.Near = -100;
        camera.Far = 100;
        string[] paths = new string[Bones];
        for (int bone = 0; bone < Bones; bone++)
        {
            // Bone 7 hangs from 6, 6 from 5, and 5 from the root, which has the parent -1. A
            // parent always has a lower index than its child, so paths, transforms and world
            // matrices can be filled in one ascending pass.
            parents[bone] = bone % 5 == 0 ? bone == 0 ? -1 : 0 : bone - 1;
            paths[bone] = (bone == 0 ? "" : paths[parents[bone]] + "/") + "Bone" + bone;
            bindPoses[bone] = Matrix4x4.CreateTranslation(-bone, 0, 0);
            // The sine completes one full turn over 30 intervals, so frame 30 repeats frame 0 and
            // the loop closes without a jump. Adding the bone number shifts the phase from bone to
            // bone.
            for (int frame = 0; frame < Frames; frame++)
                frames[frame * Bones + bone] = (new(1, 0, 0), Angles.FromEuler(new(0, 0, 20 * MathF.Sin(frame / 30f * MathF.Tau + bone))));
        }
        var walk = new AnimationClip("walk", 1, PlayMode.Loop, [.. Enumerable.Range(0, Bones).Select(bone => new BoneTrack(paths[bone], BoneParts.All,
            [.. Enumerable.Range(0, Frames).Select(frame => frames[frame * Bones + bone])
                .Select(static pose => new BonePose(pose.Position, pose.Rotation))]))]);
        var mesh = Mesh.CreateCube();
        // A new array is all zeros, so each vertex refers to bone 0, and the weights below give
        // that bone full influence.
        mesh.SetStream(VertexStream.BoneIndices, new Vector2[mesh.VertexCount]);
        mesh.SetStream(VertexStream.BoneWeights, Enumerable.Repeat(new Vector2(1, 0), mesh.VertexCount).ToArray());
        mesh.BindPoses = bindPoses;
        var controller = new AnimatorController("figure", walk);
        var material = new Material(Shader.Find("Lit"));
        for (int i = 0; i < Characters; i++)
        {
            var character = new GameObject("Figure");
            character.Transform.Position = new(i % 10 + (visible ? 0 : 1000), 0, i / 10);
            var bones = new Transform[Bones];
            for (int bone = 0; bone < Bones; bone++)
                bones[bone] = new GameObject("Bone" + bone, bone == 0 ? character.Transform : bones[parents[bone]]).Transform;
            var skin = character.Add<SkinnedMeshRenderer>();
            skin.SharedMesh = mesh;
            skin.Bones = bones;
            skin.SharedMaterial = material;
            var animator = character.Add<Animator>();
            animator.Controller = controller;
            animator.CullingMode = AnimationCulling.CullTransforms;
            animator.Play("walk", 0, i / (float)Characters);
            // The same phase as the animator's, so the plain loop starts from the same spread of
            // poses.
            times[i] = i / (float)Characters;
        }
        for (int i = 0; i < 3; i++) Visible();
        if (engine.Device is RecordingDevice { LastFrame.Count: var draws } && draws != (visible ? 1 : 0))
            throw new InvalidOperationException($"{draws} draw calls.");
    }

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        for (int character = 0; character < Characters; character++)
        {
            times[character] = (times[character] + 1 / 60f) % 1;
            float at = times[character] * (Frames - 1);
            // A time of 0.55 gives 16.5, so frames 16 and 17 are blended half and half. The time
            // stays below 1, so the first frame is at most 29 and the one after it exists.
            int first = (int)at * Bones;
            float part = at - (int)at;
            var root = Matrix4x4.CreateTranslation(character % 10, 0, character / 10);
            for (int bone = 0; bone < Bones; bone++)
            {
                var from = frames[first + bone];
                var to = frames[first + Bones + bone];
                var local = Matrix4x4.CreateFromQuaternion(Quaternion.Lerp(from.Rotation, to.Rotation, part));
                local.Translation = Vector3.Lerp(from.Position, to.Position, part);
                // With row vectors the left matrix applies first: bone to parent, then parent to
                // world. The parent's matrix is already from this pass.
                worldMatrices[bone] = local * (bone == 0 ? root : worldMatrices[parents[bone]]);
                skinMatrices[character * Bones + bone] = bindPoses[bone] * worldMatrices[bone];
            }
        }
    }

    [Benchmark]
    public void Visible()
    {
        seconds += 1 / 60.0;
        engine.Step();
    }

    [Benchmark]
    public void Culled() => Visible();

    [GlobalCleanup]
    public void CleanUp() => engine.Dispose();
}
