using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>Treasures of nest guards: only so many may be opened in a day.</summary>
sealed class GuardTreasureFeature(TableSet tables)
{
    const string Treasure = "item_nestguard_treasure";

    public void OnLoggedIn(Player player, LoggedIn _) => Tell(player);

    public void OnCheckingItems(Player player, CheckingItems check)
    {
        int wanted = check.Uses.Where(use => IsTreasure(use.CfgID)).Sum(use => use.count);
        if (wanted > 0 && OpenedToday(player) + wanted > (int)MetaConfig.Maximum_Use_Of_Guard_Treasure)
            check.Refusal = ErrCodeUseItemDaily;
    }

    public void OnItemUsed(Player player, ItemUsed used)
    {
        if (!IsTreasure(used.ItemId)) return;

        player.GuardTreasures.Opened = OpenedToday(player) + used.Count;
        player.GuardTreasures.Day = player.Day;
        player.Schedule(new GuardTreasuresRenewed(), player.EndOfDay);
        Tell(player);
    }

    public void OnRenewed(Player player, GuardTreasuresRenewed _) => Tell(player);

    bool IsTreasure(int itemId) => tables.Get<CItem>(itemId).Class == Treasure;

    static int OpenedToday(Player player)
    {
        var treasures = player.GuardTreasures;
        return treasures.Day == player.Day ? treasures.Opened : 0;
    }

    static void Tell(Player player) => player.Send(new NestGuardDailyTreauseTimesNtf { times = OpenedToday(player) });
}

/// <summary>A new day, and none opened in it.</summary>
sealed record GuardTreasuresRenewed : PlayerEvent;

sealed class GuardTreasures
{
    public int Opened { get; set; }

    /// <summary>The server's day of which they count.</summary>
    public long Day { get; set; }
}

static class GuardTreasureSection
{
    extension(Player player)
    {
        public GuardTreasures GuardTreasures => player.Section<GuardTreasures>();
    }
}
