namespace Game.Data;

/// <summary>Shape of the line from a technology to one further down. The tree's template contains a line of each shape.</summary>
public enum TechLine
{
    /// <summary>Also used for a line to another column that has no room to turn.</summary>
    Down,

    /// <summary>First down, then to the side, and down again at the end. Used where lines fork.</summary>
    ForkRight, ForkLeft,

    /// <summary>First to the side, then down.</summary>
    CornerRight, CornerLeft,
}

/// <summary>A technology of the alliance, with the lines that lead from it to others in the tree.</summary>
public sealed class AllianceTechData(int group)
{
    public int groupId => group;
    public int curLevel;

    /// <summary>Experience from donations towards the next level.</summary>
    public long curExp;

    /// <summary>When its research ends, in milliseconds.</summary>
    public long timeStamp;

    public bool recommend;

    /// <summary>Whether the technology is unlocked. The server only lists unlocked ones.</summary>
    public bool isActive;

    public CUnionTech techCfg => CH<CUnionTech>.I(TableSet.AllianceTechId(groupId, curLevel))!;

    /// <summary>Row and column in the tree, starting at 1.</summary>
    public int posX => Place(groupId).Row;

    /// <inheritdoc cref="posX"/>
    public int posY => Place(groupId).Column;

    public bool IsResearching => timeStamp > GameTime.Time;

    CUnionTech? Next => CH<CUnionTech>.I(TableSet.AllianceTechId(groupId, curLevel + 1));

    public bool IsMaxLevel => Next == null;

    public float GetExpPercent() => curExp / (float)techCfg.NeedExp;

    public string GetLevelStr(int level) => $"Lv.{(level == 0 ? curLevel : level)}";

    public string GetAddBuffValue() => Written(techCfg.AddBuffPropertyValue);

    /// <summary>What the next level adds; empty at the last.</summary>
    public string GetAddBuffNextValueOffset() =>
        Next is { } next ? "+" + Written(next.AddBuffPropertyValue - techCfg.AddBuffPropertyValue) : "";

    public Dictionary<TechLine, TechLineData> GetLines()
    {
        Dictionary<TechLine, TechLineData> lines = [];
        var targets = CH<CUnionTechList>.I(groupId)!.Connection;
        foreach (int target in targets)
        {
            if (LineTo(target, isOneOfMany: targets.Count != 1) is not { } line) continue;

            int columns = Math.Abs(Place(target).Column - posY);
            lines[line] = new TechLineData { targetGroupId = target, techLineDownType = columns };
        }

        return lines;
    }

    /// <summary>Returns null if no line can reach the target.</summary>
    TechLine? LineTo(int target, bool isOneOfMany)
    {
        var (row, column) = Place(target);
        int rows = Math.Abs(row - posX);
        int columns = Math.Abs(column - posY);
        if (rows != 1 && columns != 1)
        {
            Log.Error($"The alliance's technologies {groupId} and {target} are too far apart to be connected by a line.");
            return null;
        }

        if (columns == 0) return TechLine.Down;

        // A line to another column needs a free place directly above its target or directly below this technology.
        bool hasRoomAboveTarget = !IsTaken(row - 1, column);
        bool hasRoomBelow = !IsTaken(posX + 1, posY);
        if (!hasRoomAboveTarget && !hasRoomBelow) return TechLine.Down;

        // Several lines fork between the rows, except to a target that has another technology directly above it.
        bool forks = isOneOfMany && hasRoomAboveTarget;
        if (column > posY) return forks ? TechLine.ForkRight : TechLine.CornerRight;
        return forks ? TechLine.ForkLeft : TechLine.CornerLeft;
    }

    static bool IsTaken(int row, int column) => CH<CUnionTechList>.RawList().Any(other => Place(other.Id) == (row, column));

    static (int Row, int Column) Place(int group) =>
        CH<CUnionTechList>.I(group)!.Position is [var row, var column, ..] ? (row, column) : default;

    string Written(float value) => PlayerBuffHelper.Written(value, CH<CBuffProperty>.I(techCfg.AddBuffProperty)?.ValueType ?? 0);
}

/// <summary>A line from one group of the alliance's technologies to another.</summary>
public sealed class TechLineData
{
    public int techLineDownType, targetGroupId;
}
