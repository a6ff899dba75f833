namespace Game.Utils;

/// <summary>Vector calculations on the ground. Heights are ignored unless requested.</summary>
public static class Vector3Utils
{
    public static float GetVector3Dis(Vector3 a, Vector3 b, bool isContainY = false) => GetVector3Dir(a, b, isContainY).Length();

    /// <summary>Vector from a to b.</summary>
    public static Vector3 GetVector3Dir(Vector3 a, Vector3 b, bool isContainY = false, bool isNormalized = false)
    {
        var delta = isContainY ? b - a : (b - a) with { Y = 0 };
        return isNormalized ? delta.Unit : delta;
    }

    public static float GetVector3Dot(Vector3 a, Vector3 b, bool isContainY = false) =>
        isContainY ? Vector3.Dot(a, b) : Vector2.Dot(a.XZ, b.XZ);

    public static bool InRange(Vector3 startPos, Vector3 targetPos, float dist) => GetVector3Dis(startPos, targetPos) <= dist;
}
