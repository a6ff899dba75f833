namespace Skeln.UI;

/// <summary>
/// Placed on a list that fills its parent. If there are only a few cards, a wide screen shows them larger, with fewer in a row, so that a
/// new player's page isn't half empty.
/// </summary>
public sealed class LargeWhenFew : Component
{
    /// <summary>Height of a row, and of the title above a group, at normal size.</summary>
    public float Row, Title;

    /// <summary>Width of a row with the maximum number of cards; 0 if that is the width of the list.</summary>
    public float Breadth;

    /// <summary>Width of a card with its gap. Needed if the list may be too narrow for the maximum number of cards per row.</summary>
    public float Card;

    /// <summary>Maximum scale of the rows in a single column, and of cards when there are fewer in a row than usual.</summary>
    public float Most = 2;

    float scale = 1;
    int lastPerRow;
    Vector2 lastSize;

    /// <summary>On a wide screen, enlarges the rows of a single-column list to fill it, up to the maximum scale.</summary>
    public void FitRows(int count)
    {
        var room = Measure();
        float usualHeight = Math.Max(1, count) * Row;
        float targetScale = Screen.IsWide ? Math.Clamp(room.Y / usualHeight, 1, Most) : 1;
        Scale(targetScale, room);
    }

    /// <summary>
    /// On a wide screen, makes the cards fill the width, with fewer in a row if these groups are small. Returns the number per row.
    /// </summary>
    /// <param name="maxPerRow">Number of cards per row at normal size.</param>
    public int Fit(int maxPerRow, params ReadOnlySpan<int> groups)
    {
        var room = Measure();
        if (!Screen.IsWide) return FitDefault(maxPerRow, room);

        int fitting = Card > 0 ? Math.Clamp((int)(room.X / Card), 1, maxPerRow) : maxPerRow;
        float breadth = Card > 0 ? fitting * Card : Breadth;

        // At this scale, the maximum number of cards fills a row. With fewer cards per row, they are scaled up accordingly.
        float scaleOfAll = breadth > 0 ? room.X / breadth : 1;
        int fewest = MinPerRow(fitting, scaleOfAll, room, groups);

        // While the cards are visible, they must not grow when one disappears, or the next click might hit the wrong one.
        bool areInSight = room == lastSize;
        lastPerRow = areInSight ? Math.Clamp(lastPerRow, fewest, fitting) : fewest;
        lastSize = room;
        Scale(scaleOfAll * fitting / lastPerRow, room);
        return lastPerRow;
    }

    /// <summary>Returns the height of a group, with the cards as large as <see cref="Fit"/> has made them.</summary>
    public float HeightOf(int count) => scale * (Title + Row * ((count + lastPerRow - 1) / lastPerRow));

    /// <summary>Limits the list to a part of its space. The rest is for other lists, whose groups <see cref="Fit"/> has included.</summary>
    public void Take(float top, float height)
    {
        float width = SceneObject.Parent!.RectTransform.Rect.Width;
        RectTransform.Place(new() { At = TextAlign.TopLeft, Offset = new(0, top), Width = width / scale, Height = height / scale });
    }

    protected override void OnDisable() => lastSize = default;

    int FitDefault(int maxPerRow, Vector2 room)
    {
        lastPerRow = maxPerRow;
        lastSize = default;
        Scale(1, room);
        return maxPerRow;
    }

    Vector2 Measure()
    {
        var parent = SceneObject.Parent!.RectTransform;
        if (Screen.IsWide) parent.LayoutNow();
        return parent.Rect.Size;
    }

    /// <summary>Returns the smallest number of cards per row with which all groups still fit and no card gets too large.</summary>
    /// <param name="usual">Scale at which the maximum number of cards fills a row.</param>
    int MinPerRow(int maxPerRow, float usual, Vector2 room, ReadOnlySpan<int> groups)
    {
        int inRow = maxPerRow;
        while (inRow > 1)
        {
            int fewer = inRow - 1;
            bool isSmallEnough = usual * maxPerRow <= Most * fewer;
            bool allFit = usual * TotalHeight(groups, fewer, maxPerRow) <= room.Y;
            if (!isSmallEnough || !allFit) break;

            inRow = fewer;
        }

        return inRow;
    }

    /// <summary>Returns the height of all groups if fewer, larger cards fill the same width as <paramref name="maxPerRow"/> did.</summary>
    float TotalHeight(ReadOnlySpan<int> groups, int inRow, int maxPerRow)
    {
        int rows = 0;
        foreach (int count in groups) rows += (count + inRow - 1) / inRow;
        return (rows * Row + groups.Length * Title) * maxPerRow / inRow;
    }

    void Scale(float targetScale, Vector2 room)
    {
        scale = targetScale;
        Transform.LocalScale = new(scale);
        if (scale == 1)
            RectTransform.Place(default);
        else
            Take(0, room.Y);
    }
}
