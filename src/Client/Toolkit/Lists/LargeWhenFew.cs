namespace Skeln.UI;

/// <summary>
/// Beside a list that fills its parent. Where a wide screen has room a few cards stand there larger, with fewer of them in a row, so that
/// the page of a player who has just begun isn't half empty.
/// </summary>
public sealed class LargeWhenFew : Component
{
    /// <summary>The height of a row, and of the title above a group, at their usual size.</summary>
    public float Row, Title;

    /// <summary>The breadth of a row of as many as stand there at most; 0 when that is the list's own.</summary>
    public float Breadth;

    /// <summary>The breadth of a card with its gap, where the list may be too narrow for as many as stand in a row at most.</summary>
    public float Card;

    /// <summary>How many times their usual size rows and cards reach at most.</summary>
    public float Most = 2;

    float scale = 1;
    int lastInRow;
    Vector2 lastRoom;

    /// <summary>Makes the rows of a list that has one in each so large that they fill it.</summary>
    public void FitRows(int count)
    {
        var room = Measure();
        float usualHeight = Math.Max(1, count) * Row;
        float wanted = Screen.IsWide ? Math.Clamp(room.Y / usualHeight, 1, Most) : 1;
        Scale(wanted, room);
    }

    /// <summary>Makes the cards so large that these groups of them fill the list, and says how many stand in a row.</summary>
    /// <param name="most">The number that stand in a row at their usual size.</param>
    public int Fit(int most, params ReadOnlySpan<int> groups)
    {
        var room = Measure();
        if (!Screen.IsWide) return FitUsual(most, room);

        int fitting = Card > 0 ? Math.Clamp((int)(room.X / Card), 1, most) : most;
        float breadth = Card > 0 ? fitting * Card : Breadth;

        // As many as fit fill the row at this scale, and fewer are that much larger.
        float scaleOfAll = breadth > 0 ? room.X / breadth : 1;
        int fewest = FewestInRow(fitting, scaleOfAll, room, groups);

        // While they are in sight none grows when another goes: the next click would hit the wrong one.
        bool areInSight = room == lastRoom;
        lastInRow = areInSight ? Math.Clamp(lastInRow, fewest, fitting) : fewest;
        lastRoom = room;
        Scale(scaleOfAll * fitting / lastInRow, room);
        return lastInRow;
    }

    /// <summary>The height of a group, as <see cref="Fit"/> has made its cards.</summary>
    public float HeightOf(int count) => scale * (Title + Row * ((count + lastInRow - 1) / lastInRow));

    /// <summary>Leaves the list a part of its room. Others have the rest, and <see cref="Fit"/> has counted their groups too.</summary>
    public void Take(float top, float height)
    {
        float width = SceneObject.Parent!.RectTransform.Rect.Width;
        RectTransform.Place(new() { At = TextAlign.TopLeft, Offset = new(0, top), Width = width / scale, Height = height / scale });
    }

    protected override void OnDisable() => lastRoom = default;

    int FitUsual(int most, Vector2 room)
    {
        lastInRow = most;
        lastRoom = default;
        Scale(1, room);
        return most;
    }

    Vector2 Measure()
    {
        var parent = SceneObject.Parent!.RectTransform;
        if (Screen.IsWide) parent.LayoutNow();
        return parent.Rect.Size;
    }

    /// <summary>How few can stand in a row while all groups still fit, and no card gets too large.</summary>
    /// <param name="usual">The scale at which as many as possible fill a row.</param>
    int FewestInRow(int most, float usual, Vector2 room, ReadOnlySpan<int> groups)
    {
        int inRow = most;
        while (inRow > 1)
        {
            int fewer = inRow - 1;
            bool isSmallEnough = usual * most <= Most * fewer;
            bool allFit = usual * HeightOfAll(groups, fewer, most) <= room.Y;
            if (!isSmallEnough || !allFit) break;

            inRow = fewer;
        }

        return inRow;
    }

    /// <summary>How high all groups are when fewer, larger cards fill the same breadth as <paramref name="most"/> did.</summary>
    float HeightOfAll(ReadOnlySpan<int> groups, int inRow, int most)
    {
        int rows = 0;
        foreach (int count in groups) rows += (count + inRow - 1) / inRow;
        return (rows * Row + groups.Length * Title) * most / inRow;
    }

    void Scale(float wanted, Vector2 room)
    {
        scale = wanted;
        Transform.LocalScale = new(scale);
        if (scale == 1)
            RectTransform.Place(default);
        else
            Take(0, room.Y);
    }
}
