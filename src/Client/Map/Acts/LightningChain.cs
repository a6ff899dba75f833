namespace Skeln.Act;

/// <summary>Turns the object's line into a lightning bolt with a new random shape each frame. Stops while the game is paused.</summary>
public sealed class LightningChain : Component
{
    const float MinDetail = .01f;

    /// <summary>Twice the maximum offset of the middle on each axis. Halved for each subdivision, down to <see cref="detail"/>.</summary>
    public float displacement = 15;

    /// <summary>The subdivision ends when the displacement is smaller than this.</summary>
    public float detail = 1;

    public SceneObject? start, target;

    /// <summary>Positions of the ends that aren't attached to an object.</summary>
    public Vector3 startPosition, targetPosition;

    /// <summary>Offsets from the ends. The last point of the bolt ignores its offset.</summary>
    public Vector3 startOffset, targetOffset;

    /// <summary>Height of both ends above their positions.</summary>
    public float yOffset;

    LineRenderer line = null!;

    protected override void OnCreate() => line = SceneObject.Get<LineRenderer>();

    protected override void OnLateUpdate()
    {
        if (Clock.Scale == 0) return;

        var from = EndOf(start, startPosition);
        var to = EndOf(target, targetPosition);
        List<Vector3> points = [from + startOffset, to + targetOffset];
        for (float amplitude = displacement; amplitude >= MathF.Max(detail, MinDetail); amplitude /= 2)
        {
            for (int i = points.Count - 1; i > 0; i--)
                points.Insert(i, (points[i - 1] + points[i]) / 2 + TrackInfo.RandomWithin(new(amplitude / 2)));
        }

        points[^1] = to;
        line.Points = [.. points];
    }

    Vector3 EndOf(SceneObject? end, Vector3 place) => (end.Alive?.Transform.Position ?? place) + new Vector3(0, yOffset, 0);
}
