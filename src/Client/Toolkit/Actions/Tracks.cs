namespace Skeln;

/// <summary>The ways that things can fly, by name.</summary>
public static class TrackMgr
{
    static readonly Dictionary<string, TrackInfo> tracks = [];

    public static void Init(string trackListPath)
    {
        foreach (var track in ResourceMgr.LoadResource<TrackAssetList>(trackListPath).Alive?.assets ?? []) tracks[track.Name] = track;
    }

    public static void DeInit() => tracks.Clear();

    public static TrackInfo? GetTrack(string name) => tracks.GetValueOrDefault(name);
}

public sealed class TrackAssetList : DataAsset
{
    public List<TrackInfo> assets = [];
}

/// <summary>A way between any two places: how fast it is gone, and how far it leaves the straight line.</summary>
public sealed class TrackInfo
{
    public string Name = "";

    /// <summary>Over the time, the share of the way.</summary>
    public Curve RouteCurve = new();

    /// <summary>Over the way, the distance from the line along each axis of the world.</summary>
    public Curve XMoveCurve = new(new CurveKey(0, 0)), YMoveCurve = new(new CurveKey(0, 0)), ZMoveCurve = new(new CurveKey(0, 0));

    /// <summary>How far chance may bend the middle of the way.</summary>
    public Vector3 randomOffset;

    public Vector3 RandomBend() => AnyWithin(randomOffset);

    /// <summary>Along each axis up to that far, to either side.</summary>
    internal static Vector3 AnyWithin(Vector3 farthest) => farthest * new Vector3(Chance(), Chance(), Chance());

    /// <param name="time">From 0 to 1.</param>
    /// <param name="bend">Added in the middle, less towards both ends.</param>
    public Vector3 Evaluate(float time, Vector3 start, Vector3 end, Vector3 bend = default)
    {
        float share = Math.Clamp(RouteCurve.At(Math.Clamp(time, 0, 1)), 0, 1);
        var offset = new Vector3(XMoveCurve.At(share), YMoveCurve.At(share), ZMoveCurve.At(share));
        return Vector3.Lerp(start, end, share) + offset + bend * (4 * share * (1 - share));
    }

    static float Chance() => Random.Shared.NextSingle() * 2 - 1;
}
