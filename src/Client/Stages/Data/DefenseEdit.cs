namespace Dizi.Game.Data;

/// <summary>An edit of the arena's defence, which can be undone as a whole.</summary>
/// <param name="known">The defence as it is now; null if the server still has to tell it.</param>
sealed class DefenseEdit(List<long>? known)
{
    List<long>? before = known?.ToList();

    public bool HasChanged { get; private set; }

    /// <summary>The first list shows the defence as it was before, unless that was known; each later one is a change.</summary>
    public void NoteList(List<long> units)
    {
        HasChanged = before != null;
        before ??= [.. units];
    }

    public void NoteMove() => HasChanged = true;

    public void Undo()
    {
        if (before is null)
            D.Error("Undo defense formation edit fail! savedDefensePos = null.");
        else
            MessageMgr.Send(new RevertDefenseFormationReq { Pos = before });
    }
}
