/*
 * Builds a school of skinned fish that circle a rock. Shoal makes one mesh, one swim clip and one
 * material, then gives each fish its own pivot, spine and animators. Two motions combine: an
 * Animation turns the pivot, which carries the fish round, while an Animator bends the spine.
 * FishMesh, AddSpine and Swim must agree on the bones' number, order, spacing and names, which is
 * why they share the two constants.
 */
using System.Numerics;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    /// <summary>
    /// The spine, the clip's tracks and the mesh's weights and bind poses are all sized by this, so
    /// change it only here.
    /// </summary>
    const int SpineBones = 6;
    const float FishLength = 2;

    /// <summary>
    /// Sixty skinned fish around a rock. They share one mesh, clip and material, so they are one instanced draw call although their
    /// poses differ.
    /// </summary>
    static void Shoal()
    {
        // This local hides the static field of the same name that the sprite pictures use.
        Color deep = new(0.10f, 0.34f, 0.45f);
        AddCamera(new(0, 4.5f, -13), new(12, 0, 0), deep).FieldOfView = 50;
        AddSun(new(65, 30, 0), new(1, 0.96f, 0.85f), 0.95f);
        RenderSettings.FogColor = deep;
        RenderSettings.FogStart = 9;
        RenderSettings.FogEnd = 26;
        Add(Mesh.CreatePlane(), Paint("Lit", new(0.80f, 0.74f, 0.58f)), new(0, -0.6f, 0), new(8, 1, 8));
        Add(Mesh.CreateSphere(), Paint("Lit", new(0.42f, 0.40f, 0.46f)), new(0, 0, 0), new(3.4f, 5.2f, 3));
        Add(Mesh.CreateSphere(), Paint("Lit", new(0.48f, 0.44f, 0.48f)), new(1.6f, -0.4f, -0.8f), new(2.4f, 2.2f, 2));

        var fish = FishMesh();
        var scales = Paint("Lit", new(0.98f, 0.55f, 0.30f));
        var moves = new AnimatorController("fish", Swim());
        for (int i = 0; i < 60; i++)
        {
            // Irrational steps spread them evenly without a visible pattern.
            float turn = i * 137.5f, away = 3.2f + i * 0.7321f % 1 * 2.8f, height = 0.5f + i * 0.4142f % 1 * 4.4f;
            // The pivot stands on the vertical axis through the rock, so turning it moves the fish
            // on a circle.
            var round = new GameObject("Round").Transform;
            round.Position = new(0, height, 0);
            round.EulerAngles = new(0, turn, 0);
            AddFish(round, away, 0.5f + i * 0.7f % 1 * 0.25f);
            var path = round.GameObject.Add<Animation>();
            // The clip is made per fish because it starts from that fish's own turn. It ends 360
            // degrees further, which is the same pose, so the loop has no jump. The duration grows
            // with the radius, from 15.4 at 3.2 to nearly 21 at 6, so outer fish do not race.
            path.Clip = new("round", 9 + away * 2, PlayMode.Loop,
                [BoneTrack.Of("", BoneParts.Rotation, 33, at => new(default, Angles.FromEuler(new(0, turn + at * 360, 0))))]);
            path.Play();
        }

        void AddFish(Transform round, float away, float size)
        {
            var body = new GameObject("Fish", round).Transform;
            body.LocalPosition = new(0, 0, -away);
            // The head is at +Z in the mesh. This quarter turn points it along the circle, in the
            // direction in which the pivot carries it.
            body.LocalEulerAngles = new(0, -90, 0);
            body.LocalScale = new(size);
            var skin = body.GameObject.Add<SkinnedMeshRenderer>();
            skin.SharedMesh = fish;
            skin.SharedMaterial = scales;
            // The order matters: the mesh's bone indices and bind poses refer to positions in this
            // array.
            skin.Bones = AddSpine(body);
            var animator = body.GameObject.Add<Animator>();
            animator.Controller = moves;
            animator.CullingMode = AnimationCulling.CullTransforms;
            // The start offset depends on the radius, so the fish do not beat their tails in step.
            animator.Play("swim", 0, away * 3 % 1);
        }
    }

    static Transform[] AddSpine(Transform body)
    {
        var spine = new Transform[SpineBones];
        for (int i = 0; i < SpineBones; i++)
        {
            spine[i] = new GameObject($"{i}", i == 0 ? body : spine[i - 1]).Transform;
            // The first bone sits at the head, 1 before the middle, and each following one 1/3
            // behind its parent. In body space bone i is at 1 - i / 3, which the bind poses in
            // FishMesh undo.
            spine[i].LocalPosition = new(0, 0, i == 0 ? FishLength / 2 : -FishLength / SpineBones);
        }
        return spine;
    }

    /// <summary>A wave that runs from the head, which hardly moves, to the tail.</summary>
    static AnimationClip Swim()
    {
        string path = "";
        var tracks = new BoneTrack[SpineBones];
        for (int i = 0; i < SpineBones; i++)
        {
            // Each bone is a child of the one before, so the paths grow as 0, 0/1, 0/1/2 and must
            // match the names given in AddSpine.
            path += i == 0 ? "0" : $"/{i}";
            // A copy for the lambda: a for loop has a single i, which would read 6 if the lambda
            // ran after the loop.
            int bone = i;
            float swing = 2 + i * 3.2f;
            // The swing rises from 2 degrees at the head to 18 at the last bone, and each bone
            // lags the one before by 0.13 of a cycle, so the wave travels backwards. One whole
            // sine per clip closes the loop.
            tracks[i] = BoneTrack.Of(path, BoneParts.Rotation, 25, at =>
                new(default, Angles.FromEuler(new(0, swing * MathF.Sin((at - bone * 0.13f) * MathF.Tau), 0))));
        }
        return new("swim", 0.8f, PlayMode.Loop, tracks);
    }

    /// <summary>A flattened body that narrows before the tail fin. Each ring of vertices is skinned to its two nearest bones.</summary>
    static Mesh FishMesh()
    {
        const int Rings = 19, Sides = 12;
        float[] heights = [0.02f, 0.2f, 0.31f, 0.38f, 0.41f, 0.41f, 0.39f, 0.36f, 0.32f, 0.27f, 0.22f, 0.17f, 0.13f, 0.1f, 0.09f, 0.16f, 0.27f, 0.36f, 0.3f];
        var positions = new List<Vector3>();
        var bones = new List<Vector2>();
        var weights = new List<Vector2>();
        var triangles = new List<int>();
        // Each ring gets 13 vertices for 12 sides, the last at the same place as the first.
        for (int ring = 0; ring < Rings; ring++)
            for (int side = 0; side <= Sides; side++)
            {
                // From ring 14 on the width stays at 0.02 while the heights grow again, which
                // makes the flat tail fin.
                float along = ring / (Rings - 1f), around = side * MathF.Tau / Sides, width = ring < 14 ? heights[ring] * 0.45f : 0.02f;
                positions.Add(new(MathF.Sin(around) * width, MathF.Cos(around) * heights[ring], FishLength * (0.5f - along)));
                // Blends between the middles of neighbouring bone segments. Halfway along, at is
                // 2.5, so bones 2 and 3 weigh half each. The upper limit of 4.999 keeps the second
                // index at 5, the last bone.
                float at = Math.Clamp(along * SpineBones - 0.5f, 0, SpineBones - 1.001f);
                bones.Add(new((int)at, (int)at + 1));
                weights.Add(new(1 - at % 1, at % 1));
                if (ring == Rings - 1 || side == Sides) continue;
                // The ring behind starts 13 vertices later. Its vertices may not exist yet, but
                // they do by the time the triangles are set.
                int corner = positions.Count - 1, behind = corner + Sides + 1;
                triangles.AddRange([corner, corner + 1, behind + 1, behind + 1, behind, corner]);
            }
        var mesh = new Mesh { Name = "Fish" };
        mesh.SetStream(VertexStream.Position, positions.ToArray());
        mesh.SetStream(VertexStream.BoneIndices, bones.ToArray());
        mesh.SetStream(VertexStream.BoneWeights, weights.ToArray());
        mesh.SetTriangles(triangles.ToArray());
        mesh.RecalculateNormals();
        // The inverse of each bone's rest position, so an unbent spine leaves the mesh as it was
        // built.
        mesh.BindPoses = [.. Enumerable.Range(0, SpineBones).Select(static bone =>
            Matrix4x4.CreateTranslation(0, 0, -FishLength / 2 + bone * FishLength / SpineBones))];
        return mesh;
    }
}
