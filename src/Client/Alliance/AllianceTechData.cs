namespace Game.Data;

/// <summary>How a line leads from a technology to one further down. The tree's template draws each.</summary>
public enum TechLine
{
    /// <summary>Also stands for a line to the side that has no room to turn.</summary>
    Down,

    /// <summary>Down at first, and then to the side: where lines part.</summary>
    ForkRight, ForkLeft,

    /// <summary>To the side at first, and then down.</summary>
    CornerRight, CornerLeft,
}

/// <summary>A technology of the alliance, with the lines that lead from it to others in the tree.</summary>
public sealed class AllianceTechData(int group)
{
    public int groupId => group;
    public int curLevel;

    /// <summary>What was donated for the next level.</summary>
    public long curExp;

    /// <summary>When its research ends, in milliseconds.</summary>
    public long timeStamp;

    public bool recommend;

    /// <summary>Whether the technology is open: the server has told about it.</summary>
    public bool isActive;

    public CUnionTech techCfg => CH<CUnionTech>.I(TableSet.AllianceTechId(groupId, curLevel))!;

    /// <summary>The row of the tree and the column in it, from 1.</summary>
    public int posX => Place(groupId).Row;

    /// <inheritdoc cref="posX"/>
    public int posY => Place(groupId).Column;

    public bool IsResearching => timeStamp > GameTime.Time;

    CUnionTech? Next => CH<CUnionTech>.I(TableSet.AllianceTechId(groupId, curLevel + 1));

    public bool IsFull => Next == null;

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

    /// <summary>Null for one to which no line can lead.</summary>
    TechLine? LineTo(int target, bool isOneOfMany)
    {
        var (row, column) = Place(target);
        int rows = Math.Abs(row - posX);
        int columns = Math.Abs(column - posY);
        if (rows != 1 && columns != 1)
        {
            Log.Error($"No line can lead from the alliance's technology {groupId} to {target}, which is too far away.");
            return null;
        }

        if (columns == 0) return TechLine.Down;

        // A line to the side turns above its target or below this technology.
        bool hasRoomAboveTarget = !IsTaken(row - 1, column);
        bool hasRoomBelow = !IsTaken(posX + 1, posY);
        if (!hasRoomAboveTarget && !hasRoomBelow) return TechLine.Down;

        // Several lines part between the rows, but not where what stands above the target may have its own line down to it.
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
