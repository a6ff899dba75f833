namespace Skeln;

/// <summary>Finds the place from which a camera with given angles shows some points as large as a part of the screen allows.</summary>
public sealed class ViewFitting(Camera camera, Quaternion turn)
{
    const float ScreenHeight = 1920;

    /// <summary>The points that must be seen, in the camera's own directions: right, up and forward.</summary>
    readonly List<Vector3> points = [];

    /// <param name="aside">How far it reaches to the right and up, as the camera sees it.</param>
    public void Add(Vector3 point, Vector2 aside = default) =>
        points.Add(AsSeen(point) + new Vector3(aside, 0));

    /// <param name="rims">Left, top, right, bottom: what to keep free, in units of a screen 1920 high.</param>
    /// <param name="middle">Stands in the middle of the screen if there is room for that, not in the middle of the free part.</param>
    /// <param name="atTop">Where there is more height than needed, the rest stays free below.</param>
    public Vector3 Place(Vector4 rims, Vector3? middle = null, bool atTop = false)
    {
        var (from, to) = FreePart(rims);
        var aside = PlacesAlong(axis: 0, from.X, to.X);
        var upward = PlacesAlong(axis: 1, from.Y, to.Y);

        float forward = Math.Min(aside.MostForward, upward.MostForward);
        var (left, right) = aside.At(forward);
        var (low, high) = upward.At(forward);

        float across = (left + right) / 2;
        if (middle is { } point) across = Math.Max(left, Math.Min(right, AsSeen(point).X));
        float up = atTop ? low : (low + high) / 2;
        return Vector3.Transform(new(across, up, forward), turn);
    }

    /// <summary>The lower left and the upper right corner of what the rims leave free, in the view at a distance of 1.</summary>
    (Vector2 From, Vector2 To) FreePart(Vector4 rims)
    {
        var screen = new Vector2(camera.Aspect, 1) * ScreenHeight;
        var view = camera.HalfView;
        var from = (2 * new Vector2(rims.X, rims.W) / screen - Vector2.One) * view;
        var to = (Vector2.One - 2 * new Vector2(rims.Z, rims.Y) / screen) * view;
        return (from, to);
    }

    /// <summary>Turns a point of the world into the camera's own directions.</summary>
    Vector3 AsSeen(Vector3 point) => Vector3.Transform(point, Quaternion.Conjugate(turn));

    /// <summary>The places along one axis from which all points are seen between two borders.</summary>
    Places PlacesAlong(int axis, float from, float to)
    {
        float least = float.MinValue;
        float most = float.MaxValue;
        foreach (var point in points)
        {
            least = Math.Max(least, point[axis] - to * point.Z);
            most = Math.Min(most, point[axis] - from * point.Z);
        }

        return new(least, most, from, to);
    }

    /// <summary>
    /// A camera sees a point at (point - place) / (depth of the point - how far forward the camera is), and that must lie between the
    /// borders. So the range of places shrinks on the way forward.
    /// </summary>
    /// <param name="Least">The first place of a camera that isn't forward at all.</param>
    /// <param name="Most">Its last place.</param>
    readonly record struct Places(float Least, float Most, float From, float To)
    {
        /// <summary>How far forward the camera can be: there a single place is left.</summary>
        public float MostForward => (Most - Least) / (To - From);

        public (float Least, float Most) At(float forward) => (Least + To * forward, Most + From * forward);
    }
}
