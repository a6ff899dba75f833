using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>Celebrates the first soldier of a kind that reaches a new highest level by merging.</summary>
sealed class MergeCelebration
{
    /// <summary>Seconds after a merge until its celebration is due, so that the merge can be seen on the board first.</summary>
    const float Delay = .8f;

    /// <summary>The soldier to celebrate, and the time of the merge.</summary>
    (int ArmyId, float MergedAt)? due;

    /// <summary>Whether there is a merge to celebrate, and it has been on the board for long enough.</summary>
    public bool IsDue => Clock.Time >= due?.MergedAt + Delay;

    /// <summary>
    /// If several kinds have reached a new highest level, chooses the one with the highest level, or the last of several with that level.
    /// Has no effect during a fight or a guide.
    /// </summary>
    public void Note(MergeInfoNtf notice)
    {
        var (kind, level) = notice.IDList.OrderBy(entry => entry.Value).LastOrDefault();
        if (kind == 0 || level == 0 || SceneBattleManager.I.IsFighting || UIGuid.HaveWakeGuid()) return;

        due = (kind * CArmy.IdsPerKind + level, Clock.Time);
    }

    /// <summary>Returns false if there is nothing to celebrate, or if a guide is shown.</summary>
    public bool Begin()
    {
        if (due is not var (armyId, _) || UIGuid.HaveWakeGuid()) return false;

        WndMgr.Show<UISoldierMaxUpgrade>(new UISoldierMaxUpgrade.CreateData { CurID = armyId, LastID = armyId - 1 });
        due = null;
        return true;
    }
}
