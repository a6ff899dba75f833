namespace Skeln.UI;

/// <summary>A list that has its rows filled by their index. Most kinds make only those in view.</summary>
public interface IRowList
{
    /// <summary>Set when its window opens anew: the next filling begins at the start, even one that would keep the place.</summary>
    bool BeginsAnew { set; }

    /// <summary>Gives the list its count and fills the rows in view anew.</summary>
    /// <param name="fill">Gets a row and its index, from 0.</param>
    /// <param name="resetPos">Begins at the start again; otherwise the list stays where it is.</param>
    void SetRows(int count, Action<SceneObject, int> fill, bool resetPos = true);
}

public static class RowListExtensions
{
    /// <summary>A row for each item. Those that come into view later are filled then.</summary>
    public static void SetRows<T>(this IRowList list, IReadOnlyList<T> items, Action<SceneObject, T> fill, bool resetPos = true) =>
        list.SetRows(items.Count, (row, index) => fill(row, items[index]), resetPos);
}
