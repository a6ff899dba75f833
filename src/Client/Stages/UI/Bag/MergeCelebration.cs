using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>Celebrates the first soldier of a level who has come out of a merge.</summary>
sealed class MergeCelebration
{
    /// <summary>Seconds until two soldiers on the board have become one.</summary>
    const float MergeTime = .8f;

    /// <summary>Who is still to be celebrated, and when he has merged.</summary>
    (int ArmyId, float MergedAt)? due;

    /// <summary>The merge has been seen on the board.</summary>
    public bool IsDue => Clock.Time >= due?.MergedAt + MergeTime;

    /// <summary>Of several kinds at a new best level it takes the highest, and among equals the last.</summary>
    public void Note(MergeInfoNtf notice)
    {
        var (kind, level) = notice.IDList.OrderBy(entry => entry.Value).LastOrDefault();
        if (kind == 0 || level == 0 || SceneBattleManager.I.IsFighting || UIGuid.HaveWakeGuid()) return;

        due = (kind * CArmy.IdsPerKind + level, Clock.Time);
    }

    /// <summary>False if nobody is to be celebrated, or the player is reading a guide's words.</summary>
    public bool Begin()
    {
        if (due is not var (armyId, _) || UIGuid.HaveWakeGuid()) return false;

        WndMgr.Show<UISoldierMaxUpgrade>(new UISoldierMaxUpgrade.CreateData { CurID = armyId, LastID = armyId - 1 });
        due = null;
        return true;
    }
}
