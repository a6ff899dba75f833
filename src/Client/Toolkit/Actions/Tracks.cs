namespace Skeln;

/// <summary>The named tracks, for effects that fly across the map and for <see cref="TrackAction"/>.</summary>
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

/// <summary>The file that holds all tracks.</summary>
public sealed class TrackAssetList : DataAsset
{
    public List<TrackInfo> assets = [];
}

/// <summary>The shape of a flight between any two points: its pace and its deviation from the straight line.</summary>
public sealed class TrackInfo
{
    public string Name = "";

    /// <summary>Maps the elapsed share of the time to the covered share of the distance.</summary>
    public Curve RouteCurve = new();

    /// <summary>Map the covered share of the distance to the deviation from the straight line, along each world axis.</summary>
    public Curve XMoveCurve = Flat, YMoveCurve = Flat, ZMoveCurve = Flat;

    /// <summary>Maximum random change of each curve's keys, up or down. Keys without a value stay unchanged.</summary>
    public List<float> frameRandomOffsetX = [], frameRandomOffsetY = [], frameRandomOffsetZ = [];

    static Curve Flat => new(new(0, 0), new(1, 0));

    /// <summary>Returns a random offset of at most the given size along each axis, in either direction.</summary>
    internal static Vector3 RandomWithin(Vector3 maxOffset) => maxOffset * new Vector3(Chance(), Chance(), Chance());

    /// <summary>Returns a copy with random changes to the deviation, but the same pace.</summary>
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
