using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>Celebrates the first soldier of a kind that reaches a new highest level by merging.</summary>
sealed class MergeCelebration
{
    /// <summary>Seconds that a merge takes on the board.</summary>
    const float MergeTime = .8f;

    /// <summary>The soldier to celebrate, and the time of the merge.</summary>
    (int ArmyId, float MergedAt)? due;

    /// <summary>Whether the merge has been shown on the board.</summary>
    public bool IsDue => Clock.Time >= due?.MergedAt + MergeTime;

    /// <summary>
    /// If several kinds have reached a new highest level, chooses the one with the highest, or the last of them if they are equal.
    /// </summary>
    public void Note(MergeInfoNtf notice)
    {
        var (kind, level) = notice.IDList.OrderBy(entry => entry.Value).LastOrDefault();
        if (kind == 0 || level == 0 || SceneBattleManager.I.IsFighting || UIGuid.HaveWakeGuid()) return;

        due = (kind * CArmy.IdsPerKind + level, Clock.Time);
    }

    /// <summary>Returns false if there is nothing to celebrate, or if the player is reading what a guide says.</summary>
    public bool Begin()
    {
        if (due is not var (armyId, _) || UIGuid.HaveWakeGuid()) return false;

        WndMgr.Show<UISoldierMaxUpgrade>(new UISoldierMaxUpgrade.CreateData { CurID = armyId, LastID = armyId - 1 });
        due = null;
        return true;
    }
}
