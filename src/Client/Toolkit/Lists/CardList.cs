namespace Skeln.UI;

/// <summary>
/// A list that creates all of its rows, so that the surrounding layout can also place them side by side, as cards. Meant for a few dozen
/// rows at most.
/// </summary>
public sealed class CardList : Component, ITemplateAware, IRowList
{
    /// <summary>Prototype of the rows, inside the layout.</summary>
    public SceneObject item;

    readonly List<SceneObject> rows = [];

    public bool ResetsOnNextFill { private get; set; }

    public void SetRows(int count, Action<SceneObject, int> fill, bool resetPos = true)
    {
        while (rows.Count < count) rows.Add(item.Clone(item.Parent));
        foreach (var (index, row) in rows.Index())
        {
            row.Active = index < count;
            if (row.Active) fill(row, index);
        }

        if (resetPos || ResetsOnNextFill) SceneObject.Get<ScrollArea>().Normalized = Vector2.UnitY;
        ResetsOnNextFill = false;
    }

    /// <summary>Jumps to a row, or as near to it as the end of the list allows. An invalid index returns to the start.</summary>
    public void ScrollToRow(int index)
    {
        var area = SceneObject.Get<ScrollArea>();
        area.Stop();
        area.Normalized = Vector2.UnitY;
        if (index < 0 || index >= rows.Count) return;

        var row = rows[index].RectTransform;
        var content = area.Content;
        float beyond = content.Size.Y - SceneObject.RectTransform.Size.Y;
        float above = content.Rect.Max.Y - row.LocalPosition.Y - row.Rect.Max.Y;
        if (beyond > 0) area.Normalized = new(0, 1 - Math.Min(1, above / beyond));
    }

    void ITemplateAware.OnTemplateBuilt() => item.Alive?.Active = false;
}
