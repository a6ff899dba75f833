namespace Platform;

/// <summary>
/// A picture on a map, drawn by the nearest <see cref="StandingRenderer"/> above. It follows changes of this object's transform, but not
/// those of the objects above it.
/// </summary>
public sealed class StandingPicture : Component
{
    StandingRenderer? joined;
    float z;

    public Picture? Picture
    {
        get;
        set
        {
            field = value;
            Rejoin();
        }
    }

    public Color Color
    {
        get;
        set
        {
            field = value;
            Rejoin();
        }
    } = Color.White;

    protected override void OnEnable() => Join();

    protected override void OnDisable() => LeaveRenderer();

    internal override void OnMoved() => Rejoin();

    void Rejoin()
    {
        if (!IsRunning) return;

        LeaveRenderer();
        Join();
    }

    void Join()
    {
        if (Picture == null || SceneObject.FindAbove<StandingRenderer>() is not { Page: { } page } renderer) return;

        var matrix = Transform.LocalToWorld;
        var across = matrix.X.AsVector3();
        z = matrix.Translation.Z;
        joined = renderer;
        joined.Add(new Standing(
            X: matrix.Translation.X,
            Z: z,
            Size: across.Length(),
            Turn: MathF.Atan2(-across.Z, across.X),
            Piece: page.IndexOf(Picture!),
            Id: InstanceId,
            Tint: Vertex.Pack(Color)));
    }

    void LeaveRenderer()
    {
        joined?.Remove(z, InstanceId);
        joined = null;
    }
}
