/// <summary>Points on Bézier curves, from A at t = 0 to the last point at t = 1. Other values extrapolate the curve.</summary>
public static class Bezier
{
    public static Vector3 BezierCurve(Vector3 a, Vector3 b, float t) => Vector3.Lerp(a, b, t);

    public static Vector3 BezierCurve(Vector3 a, Vector3 b, Vector3 c, float t) =>
        BezierCurve(BezierCurve(a, b, t), BezierCurve(b, c, t), t);

    public static Vector3 BezierCurve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        BezierCurve(BezierCurve(a, b, c, t), BezierCurve(b, c, d, t), t);
}
