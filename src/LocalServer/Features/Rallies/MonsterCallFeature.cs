using Cfg;

namespace LocalServer;

/// <summary>
/// Items that call a monster to the player's city. Only rallies can attack it, and the player can only call another one when it is gone.
/// </summary>
sealed class MonsterCallFeature(TableSet tables, WildFeature wild, MapViewFeature map, AllianceBookFeature book)
{
    const int Distance = 35;

    public void OnCheckingItems(Player player, CheckingItems check)
    {
        if (!check.Uses.Exists(use => MonsterOf(use.CfgID) != 0)) return;

        // Players who can't start rallies would have called it in vain.
        if (player.City.Place is not { } home || !player.IsOpen("UnlockUnionRally"))
        {
            check.Refusal = ErrCodeConditionFailed;
        }
        else if (book.AllianceIdOf(player.Id) == 0)
        {
            check.Refusal = ErrCodePlayerNotInUnion;
        }
        else if (wild.Find(player.MonsterCall.Monster) is { } monster)
        {
            check.Refusal = ErrCodeNpcAlreadyExist;
            Show(player, monster, ErrCodeNpcAlreadyExist);
        }
        else
        {
            check.MonsterPlace = wild.FindSpotNear(home, Distance);
            if (check.MonsterPlace == null) check.Refusal = ErrCodeCannotFindCoord;
        }
    }

    public void OnItemUsed(Player player, ItemUsed used)
    {
        int row = MonsterOf(used.ItemId);
        if (row == 0) return;

        int level = TableSet.RallyLevelAt(player.Progress.Stage);
        var monster = wild.Place(used.MonsterPlace!, row, level, GuardFeature.SummonedLifetime);
        player.MonsterCall.Monster = monster.Id;
        map.SendUpdates();
        Show(player, monster, ErrCodeSuccess);
    }

    int MonsterOf(int itemId)
    {
        var effects = tables.Get<CItem>(itemId).CategoryParam?.Effect ?? [];
        return effects.Find(effect => effect.Typ == StatusType.Monster)?.Id ?? 0;
    }

    static void Show(Player player, WildThing monster, ErrCode err) => player.Send(new NpcLocationNtf
    {
        errCode = err,
        result = new SearchResult { ID = monster.Id, coord = monster.Place },
        npcCfgId = monster.Row,
    });
}

sealed class MonsterCall
{
    /// <summary>Id on the map of the last monster that was called.</summary>
    public long Monster { get; set; }
}

static class MonsterCallSection
{
    extension(Player player)
    {
        public MonsterCall MonsterCall => player.Section<MonsterCall>();
    }
}
