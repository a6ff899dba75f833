namespace UI;

public sealed class UIDragonNestGuardDamageRankPopUpData : PopupData
{
    public long EntityId;
}

/// <summary>Full damage ranking for a nest's guard.</summary>
[Popup("Map/UIDragonNestGuardRewardDamageRank")]
public sealed class UIDragonNestGuardDamageRankPopUp : DamageRanking
{
    long EntityId => ((UIDragonNestGuardDamageRankPopUpData)Data!).EntityId;

    protected override IReadOnlyList<RankItem> Entries => RankNewMgr.I.GetAllRankItems(RankTypeCcityGuard, EntityId);

    protected override void OnShown()
    {
        if (LMapEntityManager.I.GetEntityInfo(EntityId)?.NpcTroop is not { } troop) return;

        string name = CH<CR8NpcTroopClass>.I(troop.npcTroopID)?.Name ?? "";
        ShowGuard(name, troop.level, troop.power, TableSet.Current.MonsterPower(troop.npcTroopID, troop.level));
    }

    [PopupEvent(TEventType.DragonNestGuardRankUpdate)]
    void OnRankingChanged() => ShowEntries();
}
