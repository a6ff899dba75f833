namespace Dizi.Game.Data;

/// <summary>An edit of the arena's defence, which can be undone as a whole.</summary>
/// <param name="current">The current defence; null if the server hasn't sent it yet.</param>
sealed class DefenseEdit(List<long>? current)
{
    List<long>? before = current?.ToList();

    public bool HasChanged { get; private set; }

    /// <summary>If the defence wasn't known before, the first list is the original one. All other lists count as changes.</summary>
    public void RecordList(List<long> units)
    {
        HasChanged = before != null;
        before ??= [.. units];
    }

    public void RecordMove() => HasChanged = true;

    public void Undo()
    {
        if (before is null)
            D.Error("Undo defense formation edit fail! savedDefensePos = null.");
        else
            MessageMgr.Send(new RevertDefenseFormationReq { Pos = before });
    }
}
