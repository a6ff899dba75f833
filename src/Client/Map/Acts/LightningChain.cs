namespace Skeln.Act;

/// <summary>Bends the line beside it into a bolt between two ends, anew in every frame. In a paused game the bolt stands still.</summary>
public sealed class LightningChain : Component
{
    const float FinestDetail = .01f;

    /// <summary>How far the middle may leave the line. Each half may do so by half of that, and so on down to the detail.</summary>
    public float displacement = 15;

    /// <summary>Bends smaller than this are left out.</summary>
    public float detail = 1;

    public SceneObject? start, target;

    /// <summary>The place of an end that has no object.</summary>
    public Vector3 startPosition, targetPosition;

    /// <summary>The bolt aims beside its ends, and finds back to the target in its last leap.</summary>
    public Vector3 startOffset, targetOffset;

    /// <summary>How far both ends are lifted.</summary>
    public float yOffset;

    LineRenderer line = null!;

    protected override void OnCreate() => line = SceneObject.Get<LineRenderer>();

    protected override void OnLateUpdate()
    {
        if (Clock.Scale == 0) return;

        var from = EndOf(start, startPosition);
        var to = EndOf(target, targetPosition);
        List<Vector3> points = [from + startOffset, to + targetOffset];
        for (float reach = displacement; reach >= MathF.Max(detail, FinestDetail); reach /= 2)
        {
            for (int i = points.Count - 1; i > 0; i--)
                points.Insert(i, (points[i - 1] + points[i]) / 2 + TrackInfo.AnyWithin(new(reach / 2)));
        }

        points[^1] = to;
        line.Points = [.. points];
    }

    Vector3 EndOf(SceneObject? end, Vector3 place) => (end.Alive?.Transform.Position ?? place) + new Vector3(0, yOffset, 0);
}
