namespace UI;

/// <summary>Position in the technology tree, as a row and a slot within it.</summary>
public readonly record struct TechPosition(int Row, int Slot);

/// <summary>Sides of a slot at which a connector can leave it.</summary>
public enum TechSide { Up, Previous, Down, Next }

/// <summary>The parts of all connectors that pass through a slot of the tree, below its technology.</summary>
public sealed class TechLineCorner : Component
{
    /// <summary>The dark and the lit line for each side.</summary>
    public SceneObject[] line_0 = [], line_1 = [], line_2 = [], line_3 = [];

    /// <param name="sides">Sides to connect. A single side doesn't connect anything.</param>
    /// <param name="preWhite">Whether the previous slot is lit, which also lights the line from there.</param>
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

    /// <summary>
    /// Connector from a technology to one that depends on it. It runs horizontally below the first, then down to the second.
    /// </summary>
    /// <param name="startTechID">Row id of the required level.</param>
    public readonly record struct LineDrawPoint(TechPosition startPoint, TechPosition endPoint, int startTechID)
    {
        /// <summary>Whether the player has the required level.</summary>
        public bool CanWhite() => TechPanel.isActiveById(startTechID);

        /// <summary>Sides of a slot that this connector joins; empty if it doesn't pass through the slot.</summary>
        public TechSide[] GetLineCorner(TechPosition pos)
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
