namespace Skeln.Map;

/// <summary>The visible borders of all alliances. New ones are drawn gradually, a few per frame.</summary>
sealed class TerritoryLines
{
    /// <summary>Limited to keep the frame rate smooth.</summary>
    const int LinesPerFrame = 6;

    readonly Dictionary<long, Color> groupColorDict = [];
    readonly Dictionary<string, TerritoryLine> lines = [];
    readonly Queue<TerritoryBorder> toDraw = [];
    readonly List<string> toRemove = [];

    /// <summary>Names of all visible borders.</summary>
    public IReadOnlyCollection<string> Names => lines.Keys;

    /// <summary>Whether the visible borders match those that were last requested.</summary>
    public bool IsComplete => toDraw.Count == 0 && toRemove.Count == 0;

    public bool HasColor(long alliance) => groupColorDict.ContainsKey(alliance);

    /// <summary>Sets the colour of an alliance's borders. Visible ones only change with the next call of <see cref="Show"/>.</summary>
    public void SetColor(long alliance, Color color) => groupColorDict[alliance] = color;

    /// <summary>Replaces all borders with these. Those that haven't changed aren't drawn again.</summary>
    public void Show(List<TerritoryBorder> borders)
    {
        HashSet<string> names = [];
        foreach (var border in borders)
        {
            names.Add(border.Name);
            bool isDrawn = lines.GetValueOrDefault(border.Name)?.Shows(border, ColorOf(border)) == true;
            if (!isDrawn) toDraw.Enqueue(border);
        }

        toRemove.AddRange(lines.Keys.Where(name => !names.Contains(name)));
    }

    /// <summary>Draws the next borders. Old ones without a replacement are only removed once all new ones have been drawn.</summary>
    public void DrawNext(SceneObject? parent)
    {
        for (int i = 0; i < LinesPerFrame && toDraw.TryDequeue(out var border); i++)
        {
            if (lines.Remove(border.Name, out var before)) before.Destroy();
            lines[border.Name] = TerritoryLine.Border(parent, border, ColorOf(border));
        }

        if (toDraw.Count > 0) return;

        foreach (string name in toRemove)
            if (lines.Remove(name, out var line)) line.Destroy();
        toRemove.Clear();
    }

    /// <summary>Removes all borders. The alliances keep their colours.</summary>
    public void Clear()
    {
        toDraw.Clear();
        toRemove.Clear();
        foreach (var line in lines.Values) line.Destroy();
        lines.Clear();
    }

    Color ColorOf(TerritoryBorder border) =>
        border.Status == TerritoryStatus.CutOff || border.Alliance < 1
            ? TerritoryLine.Unowned
            : groupColorDict.GetValueOrDefault(border.Alliance, TerritoryLine.Unknown);
}
