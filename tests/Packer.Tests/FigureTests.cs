/*
 * Packs a two-legged skeleton together with the lines of one test, then poses or inspects what the
 * engine loads from the bundle. Pack writes the source, packs it and opens a stage before loading,
 * while Dispose releases both the stage and the folder. Poses are checked in world space after
 * sampling a clip on a clone of the figure. The last test expects packing itself to fail.
 */
using System.Numerics;
using EbonEngine;

namespace Packer.Tests;

/// <summary>Limbs that reach and step, mirrored bodies, and bones that are turned at rest.</summary>
public sealed class FigureTests : IDisposable
{
    /// <summary>
    /// Positions are absolute, not relative to the parent. The left shin lies 0.05 forward, which
    /// gives that knee a direction to bend in; the right leg is straight, which the error cases
    /// use. The text fills 11 lines, so lines added by a test start at 12.
    /// </summary>
    const string Bones = """
        skeleton bones
          hips 0 1 0
            seat 0 1.5 0 turn -90 0 0
            thigh_l -0.2 1 0
              shin_l -0.2 0.5 0.05
                foot_l -0.2 0 0
            thigh_r 0.2 1 0
              shin_r 0.2 0.5 0
                foot_r 0.2 0 0
        object figure
          skeleton bones

        """;
    const string Swaying = "  hips\n    move 0 0 -0.2 0  0.5 0.1 -0.3 0\n    turn 0 10 20 0  0.5 -5 -20 8\n";

    readonly PackingFolder folder = new();
    /// <summary>
    /// Stays null when packing throws, as in the error cases, hence the conditional call in
    /// Dispose.
    /// </summary>
    Stage? stage;

    public void Dispose()
    {
        stage?.Dispose();
        folder.Dispose();
    }

    AssetBundle Pack(string lines)
    {
        folder.Write("bundles/figure.bundle", Bones + lines);
        folder.Pack();
        stage = new Stage();
        return AssetBundle.Open(folder.Packed("assetbundle/android/figure.ebon3d"), "figure");
    }

    static void Near(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual} is not at {expected}");

    [Fact]
    public void A_stepping_foot_stands_still_on_the_ground_while_the_figure_advances_and_then_swings_forward()
    {
        // The hips sway and turn here so that the foot can only stand still if the limb makes up
        // for them.
        var bundle = Pack($"clip walk 1 loop on bones\n  foot_l\n    steps 1.6 0.5 0.2 0.2\n{Swaying}");
        var figure = bundle.Load<GameObject>("figure")!.Clone();
        var foot = figure.Transform.Find("hips/thigh_l/shin_l/foot_l")!;

        for (float time = 0.2f; time < 0.7f; time += 0.02f)
        {
            // The foot stands for 0.5 of the clip, from 0.2 to 0.7. Halfway, at 0.45, the figure
            // has advanced 1.6 * 0.45 = 0.72 and is level with the foot.
            Near(new(-0.2f, 0, 0.72f), FootAt(time));
            Near(Vector3.UnitY, foot.Up);
        }
        // Midway through the swing the foot is lifted by 0.2 and has covered half of the 1.6
        // stride; at 1.2 it lands a full stride on, at 0.72 + 1.6 = 2.32.
        Near(new(-0.2f, 0.2f, 1.52f), FootAt(0.95f));
        Near(new(-0.2f, 0, 2.32f), FootAt(1.2f));

        Vector3 FootAt(float time)
        {
            figure.Transform.Position = new(0, 0, 1.6f * time);
            // The clip time wraps while the position goes on, so 1.2 samples the pose of 0.2
            // further ahead.
            bundle.Load<AnimationClip>("walk")!.Sample(figure, time % 1);
            return foot.Position;
        }
    }

    /// <summary>
    /// The goal is an offset from the foot's rest position. The leg is about 1.005 long and hangs
    /// from height 1, so a goal at 5 is reached only up to about 2, within the tolerance of Near.
    /// In reach, the knee must stick out forward; stretched, it must not.
    /// </summary>
    [Theory]
    [InlineData(0.3f, 0.3f)]
    [InlineData(5, 2)]
    public void A_limb_bends_as_it_does_at_rest_and_stretches_towards_a_goal_out_of_reach(float wanted, float reached)
    {
        var bundle = Pack($"clip kick 1 on bones\n  foot_l\n    reach 0 0 {wanted:F1} 0\n    turn 0 0 90 0");
        var figure = bundle.Load<GameObject>("figure")!.Clone();
        bundle.Load<AnimationClip>("kick")!.Sample(figure, 0);
        var foot = figure.Transform.Find("hips/thigh_l/shin_l/foot_l")!;
        Near(new(-0.2f, reached, 0), foot.Position);
        Near(Vector3.UnitX, foot.Forward);
        Assert.Equal(reached == wanted, foot.Parent!.Position.Z > 0.3f);
    }

    [Fact]
    public void A_mirrored_body_follows_the_mirrored_bone_and_a_rest_rotation_does_not_move_the_body()
    {
        var bundle = Pack("mesh body on bones\n  tube 0.1 0.1 0.2 1 0  0.2 0.5 0 sides 3 rings 1 mirrored follows thigh_r\n  box 1 1 1 follows seat");
        var mesh = bundle.Load<Mesh>("body")!;
        // Bones are numbered in the order of the skeleton's lines, from hips at 0. The mirrored
        // tube directly follows its 8-vertex source, and the box comes after both.
        const int Seat = 1, LeftThigh = 2, RightThigh = 5, TubeVertices = 8;
        var bones = mesh.GetStream<Vector4>(VertexStream.BoneIndices);
        Assert.Equal([RightThigh, LeftThigh, Seat], [bones[0].X, bones[TubeVertices].X, bones[2 * TubeVertices].X]);
        Near(mesh.Vertices[0] * new Vector3(-1, 1, 1), mesh.Vertices[TubeVertices]);

        var seat = bundle.Load<GameObject>("figure")!.Clone().Transform.Find("hips/seat")!;
        Near(Vector3.UnitY, seat.Forward);
        // The bind pose must cancel the seat's rest rotation as well as its position, or this
        // point would move.
        Near(new(1, 2, 3), Vector3.Transform(new Vector3(1, 2, 3), mesh.BindPoses[Seat] * seat.LocalToWorld));
    }

    /// <summary>
    /// The numbers count from 12, the first added line: the bone's line is blamed for a wrong limb,
    /// but the steps line for a wrong share of standing.
    /// </summary>
    [Theory]
    [InlineData("clip c 1 on bones\n  foot_r\n    reach 0 0 0 0", "13: 'shin_r' must be a little bent at rest")]
    [InlineData("clip c 1 on bones\n  thigh_l\n    reach 0 0 0 0", "13: 'thigh_l' needs two bones above it")]
    [InlineData("clip c 1 on bones\n  foot_l\n    steps 1 1 0.1 0", "14: a foot stands for a part of the clip")]
    [InlineData("clip c 1 on bones\n  foot_l\n    reach 0 0 0 0\n    move 0 0 0 0", "13: only a bone can reach or step")]
    [InlineData("clip c 1 on bones\n  shin_l\n    turn 0 9 0 0\n  foot_l\n    reach 0 0 0 0", "15: 'shin_l' is turned by the limb")]
    [InlineData("skeleton s\n  a 0 0 0 turn 9 0 0\n    b 0 1 0\nobject o\n  skeleton s", "13: only a bone that carries no others")]
    public void An_error_is_reported_with_its_line(string lines, string message) =>
        Assert.Contains(message, Assert.Throws<SourceError>(() => Pack(lines)).Message);
}
