namespace Skeln.UI;

/// <summary>A list whose rows are filled by index.</summary>
public interface IRowList
{
    /// <summary>Makes the next fill return to the start, even if it would normally keep the position.</summary>
    bool ResetsOnNextFill { set; }

    /// <summary>Sets the number of rows and fills them again, either now or when they come into view.</summary>
    /// <param name="fill">Gets a row and its index, starting at 0.</param>
    /// <param name="resetPos">Whether to return to the start instead of keeping the position.</param>
    void SetRows(int count, Action<SceneObject, int> fill, bool resetPos = true);
}

public static class RowListExtensions
{
    /// <summary>Shows a row for each item.</summary>
    public static void SetRows<T>(this IRowList list, IReadOnlyList<T> items, Action<SceneObject, T> fill, bool resetPos = true) =>
        list.SetRows(items.Count, (row, index) => fill(row, items[index]), resetPos);
}
