namespace DeepUI;

/// <summary>
/// A window that shows one list. Each time it opens, it shows the entries it has and requests new ones; the handler of the answer must call
/// <see cref="ShowEntries"/>. If the list is empty, a note is shown instead.
/// </summary>
/// <param name="list">Path of the list: rows, cards or a carousel.</param>
/// <param name="emptyNote">Path of the note shown while the list is empty.</param>
public abstract class ListPopup<TEntry>(string list, string emptyNote) : HistoricPopup
{
    /// <summary>All known entries, in the order of the rows.</summary>
    protected abstract IReadOnlyList<TEntry> Entries { get; }

    /// <param name="place">Position in the list, starting at 1.</param>
    protected abstract void Fill(SceneObject row, TEntry entry, int place);

    /// <summary>Override this to request the latest entries from the server.</summary>
    protected virtual void Ask() { }

    /// <param name="fromStart">Whether to scroll to the start instead of keeping the player's position.</param>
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
