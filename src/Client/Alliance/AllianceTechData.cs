namespace Game.Data;

/// <summary>A technology of the alliance, with the lines that lead from it to others in the tree.</summary>
public sealed class AllianceTechData(int group)
{
    /// <summary>Where a line leaves, and how far it goes: the tree's template draws each of them.</summary>
    public const int Right = 1, RightBeside = 2, RightCorner = 3, Left = 4, LeftBeside = 5, LeftCorner = 6, Down = 7;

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

    /// <summary>The lines by the direction in which they leave.</summary>
    public Dictionary<int, TechLineData> GetLines()
    {
        Dictionary<int, TechLineData> lines = [];
        var targets = CH<CUnionTechList>.I(groupId)!.Connection;
        foreach (int target in targets)
        {
            int direction = DirectionTo(target, isOneOfMany: targets.Count != 1);
            if (direction == 0) continue;

            int columns = Math.Abs(Place(target).Column - posY);
            lines[direction] = new TechLineData { targetGroupId = target, techLineDownType = columns };
        }

        return lines;
    }

    /// <summary>0 for one to which no line can lead.</summary>
    int DirectionTo(int target, bool isOneOfMany)
    {
        var (row, column) = Place(target);
        int rows = Math.Abs(row - posX);
        int columns = Math.Abs(column - posY);
        if (rows != 1 && columns != 1)
        {
            Log.Error($"No line can lead from the alliance's technology {groupId} to {target}, which is too far away.");
            return 0;
        }

        if (columns == 0) return Down;

        bool isRight = column > posY;

        // Where nothing stands above the target, the line goes sideways first.
        bool isFreeAboveTarget = !IsTaken(row - 1, column);
        if (isFreeAboveTarget)
        {
            return (isRight, isOneOfMany) switch
            {
                (true, true) => Right,
                (true, false) => RightCorner,
                (false, true) => Left,
                (false, false) => LeftCorner,
            };
        }

        bool isTakenBelow = IsTaken(posX + 1, posY);
        if (isTakenBelow) return Down;
        return isRight ? RightBeside : LeftBeside;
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
