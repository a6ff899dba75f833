namespace Render;

/// <summary>The path of a troop, consisting of two lines that meet at its current position.</summary>
sealed class MarchLine(SceneObject root)
{
    const int MinOwnOnlyLod = 4;

    /// <summary>Minimum distance between two updates of the lines, in units.</summary>
    const float Step = .7f;

    static readonly Dictionary<string, Color> colors = new()
    {
        ["mine"] = Color.Parse("#52773F"), ["ally"] = Color.Parse("#5C9DC4"), ["foe"] = Color.Parse("#CB3A2D"),
        ["drawn"] = Color.White, ["closed"] = Color.Parse("#A99C86"),
    };

    static readonly Dictionary<string, List<GroundBand>> roads = colors.ToDictionary(dye => dye.Key, dye => RoadBandsOf(dye.Value));

    readonly GroundLine ahead = CreateLine(root, "Ahead"), behind = CreateLine(root, "Behind");

    Vector3[] points = [];
    bool isVisibleFromAfar;

    /// <summary>Length of the whole path, in units.</summary>
    float length;

    /// <summary>How far the troop has already marched, in units.</summary>
    float marched;

    /// <param name="whose">Determines the colour.</param>
    /// <param name="isOwn">Whether the path belongs to the player, and is therefore also visible when the camera is high.</param>
    public void Show(IReadOnlyList<Vector3> path, string whose, bool isOwn)
    {
        points = [.. path];
        isVisibleFromAfar = isOwn;
        length = 0;
        for (int i = 1; i < points.Length; i++) length += Vector3.Distance(points[i - 1], points[i]);

        ahead.Bands = roads[whose];
        behind.Bands = [new() { Color = colors[whose], Width = .1f, Least = 2 }];
        marched = 0;
        UpdateLines();
    }

    public void SetMarchedPercent(float share)
    {
        float now = share * length;
        if (now - marched < Step) return;

        marched = now;
        UpdateLines();
    }

    public void OnLodChange(int lod) => root.Alive?.Active = lod < MinOwnOnlyLod || isVisibleFromAfar;

    public void Destroy() => root.Alive?.Destroy();

    /// <summary>Updates both lines: one up to the troop's position, the other from there.</summary>
    void UpdateLines()
    {
        List<float> done = [], rest = [];
        float walked = 0;
        for (int i = 0; i < points.Length; i++)
        {
            float leg = i == 0 ? 0 : Vector3.Distance(points[i - 1], points[i]);
            bool isOnThisLeg = walked < marched && marched < walked + leg;
            if (isOnThisLeg)
            {
                var here = Vector3.Lerp(points[i - 1], points[i], (marched - walked) / leg);
                Add(done, here);
                Add(rest, here);
            }

            walked += leg;
            Add(walked <= marched && marched > 0 ? done : rest, points[i]);
        }

        ahead.Points = [.. rest];
        behind.Points = [.. done];

        static void Add(List<float> line, Vector3 point) => line.AddRange([point.X, point.Z]);
    }

    static GroundLine CreateLine(SceneObject root, string name)
    {
        var line = new SceneObject(name, root).Add<GroundLine>();
        line.SortingOrder = -10;
        return line;
    }

    static List<GroundBand> RoadBandsOf(Color dye) =>
    [
        new() { Color = Color.Parse("#FCF4E1"), Width = .46f, Least = 9 },
        new() { Color = dye, Width = .3f, Least = 6 },
        new() { Color = Color.Parse("#FCF4E1"), Width = .22f, Least = 4.4f, Dash = .14f, Gap = .32f, Speed = .5f },
    ];
}
