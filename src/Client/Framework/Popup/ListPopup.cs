namespace DeepUI;

/// <summary>
/// A window around one list. At each opening it shows what is known and asks for news; the handler of the answer calls
/// <see cref="ShowEntries"/>. An empty list says so.
/// </summary>
/// <param name="list">The path of the list; one of rows or a carousel.</param>
/// <param name="emptyNote">The path of what stands in its place while there is nothing in it.</param>
public abstract class ListPopup<TEntry>(string list, string emptyNote) : HistoricPopup
{
    /// <summary>All that is known, in the order of the rows.</summary>
    protected abstract IReadOnlyList<TEntry> Entries { get; }

    /// <param name="place">Counts from 1.</param>
    protected abstract void Fill(SceneObject row, TEntry entry, int place);

    /// <summary>Asks the server for the newest entries.</summary>
    protected virtual void Ask() { }

    /// <param name="fromStart">Otherwise it stays where the player has scrolled to.</param>
    protected void ShowEntries(bool fromStart = false)
    {
        var entries = Entries;
        sceneObject.Child(emptyNote).Active = entries is [];
        sceneObject.Get<IRowList>(list).SetRows(entries.Count, (row, index) => Fill(row, entries[index], index + 1), fromStart);
    }

    protected override void OnPreShown()
    {
        ShowEntries(fromStart: true);
        Ask();
    }
}
