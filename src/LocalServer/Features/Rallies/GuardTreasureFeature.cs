using Game.Config;

namespace LocalServer;

/// <summary>Treasures of nest guards. Only a limited number can be opened per day.</summary>
sealed class GuardTreasureFeature(TableSet tables)
{
    const string Treasure = "item_nestguard_treasure";

    public void OnLoggedIn(Player player, LoggedIn _) => Notify(player);

    public void OnCheckingItems(Player player, CheckingItems check)
    {
        int requested = check.Uses.Where(use => IsTreasure(use.CfgID)).Sum(use => use.count);
        if (requested > 0 && player.GuardTreasures.Opened + requested > (int)MetaConfig.Maximum_Use_Of_Guard_Treasure)
            check.Refusal = ErrCodeUseItemDaily;
    }

    public void OnItemUsed(Player player, ItemUsed used)
    {
        if (!IsTreasure(used.ItemId)) return;

        player.GuardTreasures.Opened += used.Count;
        player.Schedule(new GuardTreasuresRenewed(), player.EndOfDay);
        Notify(player);
    }

    public void OnRenewed(Player player, GuardTreasuresRenewed _) => Notify(player);

    bool IsTreasure(int itemId) => tables.Get<CItem>(itemId).Class == Treasure;

    static void Notify(Player player) => player.Send(new NestGuardDailyTreauseTimesNtf { times = player.GuardTreasures.Opened });
}

/// <summary>A new day has begun, and the player can open treasures again.</summary>
sealed record GuardTreasuresRenewed : PlayerEvent;

sealed class GuardTreasures : DailySection
{
    public int Opened { get; set; }
}

static class GuardTreasureSection
{
    extension(Player player)
    {
        public GuardTreasures GuardTreasures => player.Today<GuardTreasures>();
    }
}
