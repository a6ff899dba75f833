using System.Buffers;

namespace Platform;

/// <summary>Calculates the sizes of children in a row, column or grid. Positions are measured from the top-left corner.</summary>
readonly ref struct Flow : IDisposable
{
    readonly LayoutGroup group;
    readonly Cell[] rented;
    readonly Span<Cell> cells;

    public Flow(RectTransform node, LayoutGroup group)
    {
        this.group = group;
        rented = ArrayPool<Cell>.Shared.Rent(node.SceneObject.Children.Count);
        int count = 0;
        foreach (var child in node.SceneObject.ChildSpan)
            if (Layout.InContent(child) is { } below) rented[count++] = new Cell { Node = below };
        cells = rented.AsSpan(0, count);
    }

    public bool IsEmpty => cells.IsEmpty;

    /// <summary>The axis along which the children are arranged.</summary>
    int MainAxis => group.Kind == LayoutKind.Columns ? Axis.X : Axis.Y;

    public float PreferredWidth()
    {
        ApplyPreferred(Axis.X);
        if (group.Kind != LayoutKind.Grid) return Extent(Axis.X);

        int columns = group.Columns > 0 ? group.Columns : cells.Length;
        return columns * Largest(cells, Axis.X) + (columns - 1) * group.Gap.X;
    }

    public float PreferredHeight(float width)
    {
        if (group.Kind == LayoutKind.Grid) return SetGrid(width);

        ArrangeAxis(Axis.X, width);
        ApplyPreferred(Axis.Y);
        return Extent(Axis.Y);
    }

    public void Arrange(Vector2 size)
    {
        if (IsEmpty) return;

        var room = size - group.Pad.Total;
        var origin = new Vector2(group.Pad.X, group.Pad.Y);
        if (group.Kind == LayoutKind.Grid)
        {
            origin.Y += Math.Max(0, room.Y - SetGrid(room.X)) * group.Lead.Y;
        }
        else
        {
            ArrangeAxis(Axis.X, room.X);
            ArrangeAxis(Axis.Y, room.Y);
        }

        foreach (var cell in cells) cell.Node.Drive(origin + cell.Corner, cell.Size);
    }

    public void Dispose()
    {
        cells.Clear();
        ArrayPool<Cell>.Shared.Return(rented);
    }

    /// <summary>Sets each child to its preferred length.</summary>
    void ApplyPreferred(int axis)
    {
        foreach (ref var cell in cells) cell.Size[axis] = Layout.PreferredLengthOf(cell.Node, axis, cell.Size.X);
    }

    /// <summary>The length that the children take up: along the main axis their sum with all gaps, otherwise that of the largest.</summary>
    float Extent(int axis)
    {
        if (axis != MainAxis) return Largest(cells, axis);

        float sum = (cells.Length - 1) * group.Gap[axis];
        foreach (var cell in cells) sum += cell.Size[axis];
        return sum;
    }

    /// <summary>Sets the final lengths and positions of the children on one axis.</summary>
    void ArrangeAxis(int axis, float room)
    {
        ApplyPreferred(axis);
        if (axis == MainAxis)
        {
            Share(axis, room);
            LineUp(axis, room);
            return;
        }

        foreach (ref var cell in cells)
        {
            if (Layout.Weight(cell.Node, axis) > 0)
                cell.Size[axis] = room + Layout.RuleOf(cell.Node, axis).Value;
            else if (axis == Axis.X && CanShrink(cell))
                cell.Size.X = Math.Max(Math.Min(cell.Size.X, room), Layout.Least(cell.Node, axis));

            cell.Corner[axis] = (room - cell.Size[axis]) * group.Lead[axis];
        }
    }

    /// <summary>Distributes the remaining space. If there isn't enough, the children become narrower.</summary>
    void Share(int axis, float room)
    {
        float weights = 0;
        foreach (ref var cell in cells)
        {
            cell.Weight = Layout.Weight(cell.Node, axis);
            weights += cell.Weight;
            if (cell.Weight > 0) cell.Size[axis] = Layout.Least(cell.Node, axis);
        }

        float free = room - Extent(axis);
        if (free < 0 && axis == Axis.X) Shrink(-free);
        foreach (ref var cell in cells)
        {
            if (cell.Weight == 0) continue;

            float share = Math.Max(0, free) * cell.Weight / weights + Layout.RuleOf(cell.Node, axis).Value;
            cell.Size[axis] = Math.Max(0, cell.Size[axis] + share);
        }
    }

    // Reduces the widest cell to the width of the next one, then both together, and so on.
    void Shrink(float excess)
    {
        while (excess > Typesetter.Tolerance)
        {
            var (widest, count, next) = FindWidest();
            if (widest <= 0) return;

            float target = Math.Max(next, widest - excess / count);
            if (target == widest) return;

            foreach (ref var cell in cells)
            {
                if (cell.Size.X != widest || !CanShrink(cell)) continue;
                cell.Size.X = Math.Max(target, Layout.Least(cell.Node, Axis.X));
                excess -= widest - cell.Size.X;
            }
        }
    }

    /// <summary>
    /// The largest width among the cells that can shrink, the number of cells with that width, and the next smaller width.
    /// </summary>
    (float Widest, int Count, float Next) FindWidest()
    {
        float widest = 0;
        int count = 0;
        float next = 0;
        foreach (var cell in cells)
        {
            if (!CanShrink(cell)) continue;

            if (cell.Size.X > widest)
            {
                next = widest;
                widest = cell.Size.X;
                count = 1;
            }
            else if (cell.Size.X == widest)
            {
                count++;
            }
            else
            {
                next = Math.Max(next, cell.Size.X);
            }
        }

        return (widest, count, next);
    }

    void LineUp(int axis, float room)
    {
        float free = room - Extent(axis);
        float gap = group.Gap[axis];
        if (group.Spread && cells.Length > 1)
        {
            gap += free / (cells.Length - 1);
            free = 0;
        }

        float pen = free * group.Lead[axis];
        foreach (ref var cell in cells)
        {
            cell.Corner[axis] = pen;
            pen += cell.Size[axis] + gap;
        }
    }

    /// <summary>All columns have the same width, and each row has the height of its tallest cell. Returns the total height.</summary>
    float SetGrid(float room)
    {
        var (columns, width) = SetColumns(room);
        ApplyPreferred(Axis.Y);

        float gap = group.Spread && columns > 1 ? (room - columns * width) / (columns - 1) : group.Gap.X;
        float top = 0;
        for (int first = 0; first < cells.Length; first += columns)
        {
            var row = cells.Slice(first, Math.Min(columns, cells.Length - first));
            float height = Largest(row, Axis.Y);
            int filled = group.Align == null ? columns : row.Length;
            float left = (room - filled * width - (filled - 1) * gap) * group.Lead.X;
            SetRow(row, new(left, top), new(width, height), gap);
            top += height + group.Gap.Y;
        }

        return top - group.Gap.Y;
    }

    /// <summary>Sets the widths of a grid's cells. Returns the number of columns and their width.</summary>
    (int Count, float Width) SetColumns(float room)
    {
        ApplyPreferred(Axis.X);
        float width = Largest(cells, Axis.X);
        float gap = group.Gap.X;
        int columns = group.Columns > 0
            ? group.Columns
            : (int)Math.Clamp((room + gap + Typesetter.Tolerance) / Math.Max(1, width + gap), 1, 1000);

        // If any child fills its column, all columns share the available width.
        foreach (var cell in cells)
            if (Layout.Weight(cell.Node, Axis.X) > 0) width = (room - (columns - 1) * gap) / columns;
        foreach (ref var cell in cells)
            if (Layout.Weight(cell.Node, Axis.X) > 0) cell.Size.X = width;
        return (columns, width);
    }

    /// <summary>Centres the cells of one row, each in a space of the given size.</summary>
    static void SetRow(Span<Cell> row, Vector2 start, Vector2 size, float gap)
    {
        for (int i = 0; i < row.Length; i++)
        {
            ref var cell = ref row[i];
            if (Layout.Weight(cell.Node, Axis.Y) > 0) cell.Size.Y = size.Y;

            var corner = start with { X = start.X + i * (size.X + gap) };
            cell.Corner = corner + (size - cell.Size) / 2;
        }
    }

    static bool CanShrink(in Cell cell) =>
        Layout.RuleOf(cell.Node, Axis.X).Rule == Sizing.Fit && cell.Size.X > Layout.Least(cell.Node, Axis.X);

    static float Largest(ReadOnlySpan<Cell> cells, int axis)
    {
        float largest = 0;
        foreach (var cell in cells) largest = Math.Max(largest, cell.Size[axis]);
        return largest;
    }

    struct Cell
    {
        public RectTransform Node;
        public Vector2 Corner, Size;
        public float Weight;
    }
}
