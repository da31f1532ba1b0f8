using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>
/// One flower: a quad with a mesh of its own, in which the shader finds how far the flower is bent. Channel 1 holds the
/// weight, size and phase of each corner's sway, and the x of channel 2 is 1 plus the bend.
/// </summary>
/// <param name="realForces">The current bend; at rest it is 0 or less.</param>
sealed class FlowersInfo(GameObject go, Mesh goMesh, float realForces)
{
    const float NoTarget = float.MinValue;
    /// <summary>Change of the bend per frame.</summary>
    const float RiseStep = 0.4f, DecayStep = 0.04f;
    /// <summary>Channel 2 at rest. "flower.shader" reads only its x, and no tangents.</summary>
    static readonly Vector2 upright = new(1, 161);

    /// <summary>The bend to reach.</summary>
    public float targetForce = NoTarget;

    public static Mesh CreateGrassMesh(float width, float height)
    {
        // The flower is the lower left part of its texture.
        const float UvMin = 0.01f, UvMax = 0.1875f;
        float half = width / 2;
        Vector4 foot = new(0, 0.93f, 1.01f, 0), tipTangent = new(1, 0.77f, 60.5f, 0);
        Vector4 tip = new(1, GameRandom.Between(0.8f, 1.2f) * 0.2f * height / 2.5f, GameRandom.Between(0.8f, 1.2f) * 90, 0);

        var mesh = new Mesh { Name = "ScriptedMesh" };
        mesh.SetStream<Vector3>(VertexStream.Position, [new(-half, 0, 0), new(half, 0, 0), new(half, height, 0), new(-half, height, 0)]);
        mesh.SetStream<Vector2>(VertexStream.Uv0, [new(UvMin, UvMin), new(UvMax, UvMin), new(UvMax, UvMax), new(UvMin, UvMax)]);
        mesh.SetStream(VertexStream.Uv1, [foot, foot, tip, tip]);
        mesh.SetStream(VertexStream.Uv2, [upright, upright, upright, upright]);
        mesh.SetStream(VertexStream.Tangent, [foot, foot, tipTangent, tipTangent]);
        mesh.SetTriangles([0, 2, 1, 0, 3, 2]);
        mesh.RecalculateNormals();
        return mesh;
    }

    /// <summary>Bends quickly towards the target, then straightens slowly. Only channel 2 is uploaded again.</summary>
    public void Update()
    {
        if (realForces < targetForce)
        {
            realForces += RiseStep;
            if (realForces > targetForce) targetForce = NoTarget;
        }
        else if (realForces > 0) realForces -= DecayStep;
        else return;

        var bent = upright with { X = 1 + realForces };
        goMesh.ChangeStream(VertexStream.Uv2, first: 2, [bent, bent]);
    }

    public void Destroy()
    {
        EngineObject.DestroyNow(go);
        EngineObject.DestroyNow(goMesh);
    }
}
