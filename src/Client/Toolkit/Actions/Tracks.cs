namespace Skeln;

/// <summary>The ways that things can fly, by name.</summary>
public static class TrackMgr
{
    static readonly Dictionary<string, TrackInfo> tracks = [];

    public static void Init(string trackListPath)
    {
        foreach (var track in ResourceMgr.LoadResource<TrackAssetList>(trackListPath).Alive?.assets ?? [])
            tracks[track.Name] = track;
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

    /// <summary>How much of the way is behind it, by the share of the time.</summary>
    public Curve RouteCurve = new();

    /// <summary>The distance from the line along each axis of the world, by the share of the way.</summary>
    public Curve XMoveCurve = Flat, YMoveCurve = Flat, ZMoveCurve = Flat;

    /// <summary>How far chance may move each key of these curves, up or down. A key without a number stays.</summary>
    public List<float> frameRandomOffsetX = [], frameRandomOffsetY = [], frameRandomOffsetZ = [];

    static Curve Flat => new(new(0, 0), new(1, 0));

    /// <summary>Along each axis up to that far, to either side.</summary>
    internal static Vector3 AnyWithin(Vector3 farthest) => farthest * new Vector3(Chance(), Chance(), Chance());

    /// <summary>The same way as chance bends it, each time another.</summary>
    public TrackInfo GetRandomTrack() => new()
    {
        Name = Name,
        RouteCurve = RouteCurve,
        XMoveCurve = AddRandomOffsetToKeyFrame(XMoveCurve, frameRandomOffsetX),
        YMoveCurve = AddRandomOffsetToKeyFrame(YMoveCurve, frameRandomOffsetY),
        ZMoveCurve = AddRandomOffsetToKeyFrame(ZMoveCurve, frameRandomOffsetZ),
    };

    /// <param name="time">From 0 to 1.</param>
    public Vector3 Evaluate(float time, Vector3 start, Vector3 end)
    {
        float share = Math.Clamp(RouteCurve.At(Math.Clamp(time, 0, 1)), 0, 1);
        return Vector3.Lerp(start, end, share) + new Vector3(XMoveCurve.At(share), YMoveCurve.At(share), ZMoveCurve.At(share));
    }

    static Curve AddRandomOffsetToKeyFrame(Curve curve, List<float> offsets) => new(
        [.. curve.Keys.ToArray().Select((key, i) => key with { Value = key.Value + offsets.ElementAtOrDefault(i) * Chance() })]);

    static float Chance() => Random.Shared.NextSingle() * 2 - 1;
}
