using Shared = Game.Utils.Vector3Utils;

namespace Dizi.Game.Utils;

/// <summary>Calculations with points on the battlefield.</summary>
public static class Vector3Utils
{
    const int CurvePoints = 100;

    public static float GetVector3Dis(Vector3 a, Vector3 b, bool isContainY = false, bool disSquare = false) =>
        disSquare ? Shared.GetVector3Dir(a, b, isContainY).LengthSquared() : Shared.GetVector3Dis(a, b, isContainY);

    public static Vector3 GetVector3Dir(Vector3 a, Vector3 b, bool isContainY = false, bool isNormalized = false) =>
        Shared.GetVector3Dir(a, b, isContainY, isNormalized);

    public static float GetVector3Dot(Vector3 a, Vector3 b, bool isContainY = false) => Shared.GetVector3Dot(a, b, isContainY);

    /// <summary>Returns the angle between two directions on the ground, from 0 to 180 degrees.</summary>
    public static float GetVector2Angle(Vector3 a, Vector3 b) =>
        float.RadiansToDegrees(Math.Abs(MathF.Atan2(a.X * b.Z - a.Z * b.X, GetVector3Dot(a, b))));

    /// <summary>Returns a hundred points of a curve that starts in the direction of the offset. The end point isn't included.</summary>
    public static List<Vector3> BasselLineToos(Vector3 startPos, Vector3 endPos, Vector3 offset)
    {
        return [.. Enumerable.Range(0, CurvePoints).Select(PointAt)];

        Vector3 PointAt(int i)
        {
            float t = (float)i / CurvePoints;
            return startPos + offset * (3 * t * (1 - t) * (1 + t)) + (endPos - startPos) * (t * t * t);
        }
    }
}
