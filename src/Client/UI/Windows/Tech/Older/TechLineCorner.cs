namespace UI;

/// <summary>A place in the tree of technologies: its row, and the slot in it.</summary>
public readonly record struct TechPlace(int Row, int Slot);

/// <summary>The sides of a slot that a connector can leave by.</summary>
public enum TechSide { Up, Previous, Down, Next }

/// <summary>What lies under a technology of the tree: the pieces of all connectors that pass through its slot.</summary>
public sealed class TechLineCorner : Component
{
    /// <summary>The dark arm and the lit one of each side.</summary>
    public SceneObject[] line_0 = [], line_1 = [], line_2 = [], line_3 = [];

    /// <param name="sides">The joined sides; a single one joins nothing.</param>
    /// <param name="preWhite">The slot before is lit, and so is what comes from there.</param>
    public void InitData(IReadOnlyCollection<TechSide> sides, bool white, bool preWhite, bool nextWhite)
    {
        Show(line_0, TechSide.Up, white);
        Show(line_1, TechSide.Previous, white || preWhite);
        Show(line_2, TechSide.Down, white);
        Show(line_3, TechSide.Next, white || nextWhite);

        void Show(SceneObject[] arm, TechSide side, bool isLit)
        {
            bool isJoined = sides.Count > 1 && sides.Contains(side);
            arm[0].Active = isJoined && !isLit;
            arm[1].Active = isJoined && isLit;
        }
    }

    /// <summary>A connector from a technology to one that builds on it: across under the first, then down to the second.</summary>
    /// <param name="startTechID">The row of the level that is needed.</param>
    public readonly record struct LineDrawPoint(TechPlace startPoint, TechPlace endPoint, int startTechID)
    {
        /// <summary>The player has the level that is needed.</summary>
        public bool CanWhite() => TechPanel.isActiveById(startTechID);

        /// <summary>The sides of a slot that this connector joins; none if it passes elsewhere.</summary>
        public TechSide[] GetLineCorner(TechPlace pos)
        {
            var (start, end) = (startPoint, endPoint);
            if (pos.Row < start.Row || pos.Row >= end.Row) return [];

            bool goesStraightDown = pos.Row > start.Row || start.Slot == end.Slot;
            if (goesStraightDown) return pos.Slot == end.Slot ? [TechSide.Up, TechSide.Down] : [];

            var (onward, backward) = end.Slot > start.Slot ? (TechSide.Next, TechSide.Previous) : (TechSide.Previous, TechSide.Next);
            if (pos.Slot == start.Slot) return [TechSide.Up, onward];
            if (pos.Slot == end.Slot) return [backward, TechSide.Down];

            bool isBetween = pos.Slot > Math.Min(start.Slot, end.Slot) && pos.Slot < Math.Max(start.Slot, end.Slot);
            return isBetween ? [backward, onward] : [];
        }
    }
}
