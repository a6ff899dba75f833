using Game.Config;

namespace LocalServer;

/// <summary>Heroes in the altar borrow its level, and symbionts borrow the level and stars of their partner.</summary>
sealed class LentLevelFeature(TableSet tables)
{
    /// <summary>Number of heroes with the highest levels who determine the level of the altar.</summary>
    public const int AltarLeaders = 5;

    /// <summary>Must be called when heroes have changed.</summary>
    /// <returns>The heroes whose borrowed level or stars have changed.</returns>
    public List<HeroData> Lend(Player player)
    {
        if (!player.Altar.SecondType) ChooseAltarLeaders(player);

        // The altar comes first, because a symbiont's partner may be in it.
        var borrowers = LendAltarLevel(player);
        var symbionts = LendToSymbionts(player.Heroes);
        return [.. borrowers, .. symbionts];
    }

    void ChooseAltarLeaders(Player player)
    {
        var altar = player.Altar;
        var free = player.Heroes.All.Where(hero => !tables.IsSymbiont(hero) && !player.IsInAltar(hero));
        var leaders = free.OrderByDescending(hero => hero.level).Take(AltarLeaders).ToList();
        var ids = leaders.ConvertAll(hero => hero.heroId);

        // The altar has the level of the weakest of them, once there are enough.
        int level = leaders.Count == AltarLeaders ? leaders[^1].level : 0;
        if (level == altar.Level && ids.SequenceEqual(altar.StageHeros)) return;

        altar.StageHeros = ids;
        altar.Level = level;
        altar.MinLevel = level;
        player.Send(new HeroAltarInfoNtf { data = altar });
    }

    static List<HeroData> LendAltarLevel(Player player)
    {
        var altar = player.Altar;
        int lentLevel = altar.SecondType ? HeroConst.MAX_BASE_LV + altar.Level : altar.Level;
        List<HeroData> changed = [];
        foreach (var slot in altar.List)
        {
            int level = Math.Max(slot.OriginLv, lentLevel);
            if (player.Heroes.Find(slot.HeroID) is not { } borrower || borrower.level == level) continue;

            borrower.level = level;
            changed.Add(borrower);
        }

        return changed;
    }

    List<HeroData> LendToSymbionts(Heroes heroes)
    {
        List<HeroData> changed = [];
        foreach (var major in heroes.All)
        {
            if (heroes.Find(major.SymbiontMinor) is { } minor && minor.Follow(major, tables))
                changed.Add(minor);
        }

        return changed;
    }
}
