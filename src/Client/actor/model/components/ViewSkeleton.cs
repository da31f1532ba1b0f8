/*
 * Queues the skeleton in the camera's DebugLines at each late update, because that component
 * clears its lines after drawing them once.
 */
using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>Draws the bones below its object over the main camera's image, while <see cref="CommonConst.EnableStatDebugInfo"/> is on.</summary>
sealed partial class ViewSkeleton : ScriptBehaviour
{
    const float RootSize = 0.1f, JointRadius = 0.02f;

    readonly List<Transform> childNodes = [];

    protected override void OnLateUpdate()
    {
        if (!CommonConst.EnableStatDebugInfo || Camera.Main is not { } camera) return;
        // Filled only while empty, so bones added later are not drawn; destroyed ones stay listed
        // and fail the null check below.
        if (childNodes.Count == 0) GameObject.GetAllInChildren(childNodes);
        var lines = camera.GameObject.GetOrAdd<DebugLines>().Lines;
        foreach (var node in childNodes)
        {
            // The object's own parent is not in the list, so it gets a box and no line.
            if (node == Transform) lines.AddBox(node.Position, new Vector3(RootSize), Color.Green);
            else if (node != null && node.Parent is { } parent)
            {
                lines.Add(node.Position, parent.Position, Color.Green);
                lines.AddSphere(node.Position, JointRadius, Color.Green);
            }
        }
    }
}
