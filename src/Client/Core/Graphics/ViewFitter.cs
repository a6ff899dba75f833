namespace Skeln;

/// <summary>Finds the position from which a camera shows a set of points as large as possible within part of the screen.</summary>
public sealed class ViewFitter(Camera camera, Quaternion turn)
{
    const float ScreenHeight = 1920;

    /// <summary>Points that must be visible, in camera space: right, up and forward.</summary>
    readonly List<Vector3> points = [];

    /// <param name="aside">Offset from the point in camera space, to the right and up.</param>
    public void Add(Vector3 point, Vector2 aside = default) =>
        points.Add(ToCameraSpace(point) + new Vector3(aside, 0));

    /// <param name="rims">Margins to keep free: left, top, right and bottom, in units of a screen that is 1920 high.</param>
    /// <param name="middle">A point to centre horizontally on the whole screen if possible; null centres between the margins.</param>
    /// <param name="atTop">Whether to leave any spare height at the bottom.</param>
    public Vector3 Place(Vector4 rims, Vector3? middle = null, bool atTop = false)
    {
        var (from, to) = FreeArea(rims);
        var aside = PositionsAlong(axis: 0, from.X, to.X);
        var upward = PositionsAlong(axis: 1, from.Y, to.Y);

        float forward = Math.Min(aside.MaxForward, upward.MaxForward);
        var (left, right) = aside.At(forward);
        var (low, high) = upward.At(forward);

        float across = (left + right) / 2;
        if (middle is { } point) across = Math.Max(left, Math.Min(right, ToCameraSpace(point).X));
        float up = atTop ? low : (low + high) / 2;
        return Vector3.Transform(new(across, up, forward), turn);
    }

    /// <summary>Returns the lower left and the upper right corner of the area inside the margins, in the view at distance 1.</summary>
    (Vector2 From, Vector2 To) FreeArea(Vector4 rims)
    {
        var screen = new Vector2(camera.Aspect, 1) * ScreenHeight;
        var view = camera.HalfView;
        var from = (2 * new Vector2(rims.X, rims.W) / screen - Vector2.One) * view;
        var to = (Vector2.One - 2 * new Vector2(rims.Z, rims.Y) / screen) * view;
        return (from, to);
    }

    /// <summary>Converts a point from world space to camera space.</summary>
    Vector3 ToCameraSpace(Vector3 point) => Vector3.Transform(point, Quaternion.Conjugate(turn));

    /// <summary>Returns the camera positions along one axis from which all points are between the two borders.</summary>
    Places PositionsAlong(int axis, float from, float to)
    {
        float min = float.MinValue;
        float max = float.MaxValue;
        foreach (var point in points)
        {
            min = Math.Max(min, point[axis] - to * point.Z);
            max = Math.Min(max, point[axis] - from * point.Z);
        }

        return new(min, max, from, to);
    }

    /// <summary>
    /// A camera sees a point at (point - camera position) / (depth of the point - depth of the camera), which must be between the borders.
    /// So the range of valid positions shrinks as the camera moves forward.
    /// </summary>
    /// <param name="Min">First valid position for a camera at depth 0.</param>
    /// <param name="Max">Last valid position for a camera at depth 0.</param>
    readonly record struct Places(float Min, float Max, float From, float To)
    {
        /// <summary>How far forward the camera can move until only one valid position is left.</summary>
        public float MaxForward => (Max - Min) / (To - From);

        public (float Least, float Most) At(float forward) => (Min + To * forward, Max + From * forward);
    }
}
