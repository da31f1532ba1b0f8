using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolbox;

// Scene object helpers that use plain numbers, which are cheaper in Lua than vectors.
public partial class Util
{
    static readonly List<Component> resultList = [];

    /// <summary>Sets the layer of the object and everything below it, active or not.</summary>
    /// <param name="layer">The layer's number: see "Layers" in "packages.md".</param>
    public static void SetObjectAndChildrenLayer(GameObject? target, int layer) => Hierarchy.SetLayer(target, layer);

    /// <summary>The first object of exactly that name, active or not, depth first, beginning with the object itself.</summary>
    /// <param name="includeSelf">Has no effect.</param>
    public static GameObject? GetChild(GameObject? target, string? name, bool includeSelf) => Hierarchy.Find(target, name);

    /// <summary>
    /// Several components in one call: Util.GetControl(window, { "ok", "UIButton", "title", "UILabel" }). Returns an empty array if any is
    /// missing.
    /// </summary>
    /// <param name="pairs">The name of a child, the class of its component, and so on.</param>
    public static Component[] GetControl(GameObject? target, object?[] pairs)
    {
        resultList.Clear();
        for (int i = 0; i + 1 < pairs.Length; i += 2)
        {
            string name = pairs[i]?.ToString() ?? "", type = pairs[i + 1]?.ToString() ?? "";
            var child = GetChild(target, name, false);
            var component = child?.Get(type);
            if (component is null)
            {
                JLog.LogMistake(child is null ? "Can't find Obj:" + name : "Can't find " + type + " int " + name);
                return [];
            }
            resultList.Add(component);
        }
        return [.. resultList];
    }

    /// <summary>In the world.</summary>
    public static void GetTransformPos(Transform t, out float x, out float y, out float z) => Split(t.Position, out x, out y, out z);
    public static void GetTransformLocalPos(Transform t, out float x, out float y, out float z) => Split(t.LocalPosition, out x, out y, out z);
    /// <summary>In the world.</summary>
    public static void GetTransformEulerAngles(Transform t, out float x, out float y, out float z) => Split(t.EulerAngles, out x, out y, out z);
    /// <summary>The direction of the object's +z, of length 1.</summary>
    public static void GetTransformForward(Transform t, out float x, out float y, out float z) => Split(t.Forward, out x, out y, out z);
    public static void GetTransformLocalScale(Transform t, out float x, out float y, out float z) => Split(t.LocalScale, out x, out y, out z);

    /// <summary>In the world.</summary>
    public static void GetTransformRotation(Transform t, out float x, out float y, out float z, out float w)
    {
        var turn = t.Rotation;
        (x, y, z, w) = (turn.X, turn.Y, turn.Z, turn.W);
    }

    /// <summary>In the world.</summary>
    public static void SetTransformPos(Transform t, float x, float y, float z) => t.Position = new(x, y, z);
    public static void SetTransformLocalPos(Transform t, float x, float y, float z) => t.LocalPosition = new(x, y, z);
    public static void SetTransformLocalScale(Transform t, float x, float y, float z) => t.LocalScale = new(x, y, z);
    /// <summary>In the world.</summary>
    public static void SetTransformRotation(Transform t, float x, float y, float z, float w) => t.Rotation = new(x, y, z, w);
    public static void SetTransformLocalRotation(Transform t, float x, float y, float z, float w) => t.LocalRotation = new(x, y, z, w);

    /// <summary>
    /// Returns 1 and the hit point for a hit on the mask's layers; otherwise 0 and (0, 0, 0). Only objects with a collider are hit.
    /// </summary>
    /// <param name="x1">The start of the ray.</param>
    /// <param name="x2">The direction of the ray, not its end.</param>
    /// <param name="layer">A mask: 2 ^ 12 for layer 12 alone, the sum for several.</param>
    public static int PhysicRaycast(float x1, float y1, float z1, float x2, float y2, float z2, float distance, int layer,
        out float px, out float py, out float pz)
    {
        bool hits = Physics.Raycast(new(new(x1, y1, z1), new(x2, y2, z2)), out var hit, distance, layer);
        Split(hits ? hit.Point : default, out px, out py, out pz);
        return hits ? 1 : 0;
    }

    static void Split(Vector3 vector, out float x, out float y, out float z) => (x, y, z) = (vector.X, vector.Y, vector.Z);
}
