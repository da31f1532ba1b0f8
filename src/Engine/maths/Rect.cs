using System.Numerics;

namespace EbonEngine;

public record struct Rect(float X, float Y, float Width, float Height);

public record struct Ray(Vector3 Origin, Vector3 Direction);
