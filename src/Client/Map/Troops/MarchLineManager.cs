namespace Render;

/// <summary>The ways of the troops on the map: chevrons ahead, a thin track behind.</summary>
public sealed class MarchLineManager : SessionIns<MarchLineManager>
{
    /// <summary>Of the line that shows a march before it is sent.</summary>
    public const long Preview = 0;

    static readonly Dictionary<string, Color> dyes = new()
    {
        ["mine"] = Color.Parse("#52773F"), ["ally"] = Color.Parse("#5C9DC4"), ["leader"] = Color.Parse("#80548F"), ["foe"] = Color.Parse("#CB3A2D"),
        ["other"] = Color.Parse("#A99C86"),
    };

    readonly Dictionary<long, GroundLine> lines = [];
    SceneObject? root;

    public int Count => lines.Count;

    public void Init()
    {
        root = new SceneObject("MarchLines");
        root.KeepOnLoad();
    }

    /// <summary>Shows the way of a troop, in place of the one before.</summary>
    public void Show(long id, IReadOnlyList<Vector3> way, string owner)
    {
        if (root == null) return;

        if (!lines.TryGetValue(id, out var line))
        {
            line = new SceneObject($"{id}", root).Add<GroundLine>();
            line.SortingOrder = -10;
            lines[id] = line;
        }

        line.Bands = BandsOf(dyes[owner]);
        line.Points = [.. way.SelectMany(point => (float[])[point.X, point.Z])];
    }

    public void Remove(long id)
    {
        if (lines.Remove(id, out var line)) line.Alive?.SceneObject.Destroy();
    }

    protected override void OnSessionEnd() => root.Alive?.Destroy();

    static List<GroundBand> BandsOf(Color dye) =>
    [
        new() { Color = Color.Parse("#FCF4E1"), Width = .46f, Least = 9 },
        new() { Color = dye, Width = .3f, Least = 6 },
        new() { Color = Color.Parse("#FCF4E1"), Width = .09f, Least = 1.6f, Dash = .7f, Gap = .7f },
    ];
}
