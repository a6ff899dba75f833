using System.Numerics;

namespace Platform;

/// <summary>Sees the places, layers and flags of this moment; hits triggers too.</summary>
public static class Physics
{
    public static bool Cast(Ray ray, out Hit hit, float distance = float.PositiveInfinity, int mask = -1) { hit = default; return default; }
    /// <summary>Nearest first.</summary>
    public static void CastAll(Ray ray, List<Hit> into, float distance = float.PositiveInfinity, int mask = -1) { }
}

public readonly record struct Hit(Collider Collider, Vector3 Point, float Distance)
{
    public SceneObject SceneObject => Collider.SceneObject;
}
