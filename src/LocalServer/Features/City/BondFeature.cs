namespace LocalServer;

/// <summary>
/// Groups of heroes who belong together. Once all heroes of a bond have joined, even if some have left since, the player can seal it for
/// its bonus.
/// </summary>
sealed class BondFeature(TableSet tables, PropertyFeature properties)
{
    /// <summary>Heroes may have joined in an earlier version of the game, which had no bonds.</summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        foreach (var hero in player.Heroes.All) player.Bonds.Met.Add(tables.FamilyOf(hero));

        var bonds = tables.All<CHerobondage>().Select(bond => Describe(player, bond));
        player.Send(new WallBondageDataNtf { infoList = [.. bonds.Where(bond => bond.heroCfgIDs is not [])] });
    }

    public void OnHeroJoined(Player player, HeroJoined joined)
    {
        int family = tables.FamilyOf(joined.Hero);
        if (!player.Bonds.Met.Add(family)) return;

        // Bonds refer to one row of each hero family, regardless of the new hero's stars.
        var members = tables.All<CHerobondage>().SelectMany(bond => bond.Bondage, (bond, row) => (Bond: bond.Id, Row: row));
        var ofFamily = members.Where(member => tables.Get<CR8Hero>(member.Row).MutexId == family);
        foreach (var bondsOfRow in ofFamily.GroupBy(member => member.Row, member => member.Bond))
            player.Send(new WallBondageHeroAddNtf { heroCfgID = bondsOfRow.Key, bondageIds = [.. bondsOfRow] });
    }

    public WallBondageActiveAck ActivateBond(Player player, WallBondageActiveReq request)
    {
        if (tables.Find<CHerobondage>(request.bondageId) is not { } bond) return ErrCodeWrongParam;
        if (player.Bonds.Sealed.Contains(bond.Id) || !bond.Bondage.TrueForAll(row => HasMet(player, row)))
            return ErrCodeBondageHeroNum;

        player.Bonds.Sealed.Add(bond.Id);
        properties.Refresh(player);
        return new() { bondageId = bond.Id };
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        foreach (var bond in player.Bonds.Sealed.Select(tables.Find<CHerobondage>).OfType<CHerobondage>())
        {
            foreach (var bonus in new[] { bond.Buff1, bond.Buff2 })
                if (bonus is [var property, var value]) sum.Add(property, value);
        }
    }

    WallBondageInfo Describe(Player player, CHerobondage bond) => new()
    {
        bondageId = bond.Id,
        heroCfgIDs = [.. bond.Bondage.Where(row => HasMet(player, row))],
        actived = player.Bonds.Sealed.Contains(bond.Id),
    };

    bool HasMet(Player player, int heroRow) => player.Bonds.Met.Contains(tables.Get<CR8Hero>(heroRow).MutexId);
}

sealed class Bonds
{
    /// <summary>Families of all heroes who have ever joined.</summary>
    public HashSet<int> Met { get; private set; } = [];

    public HashSet<int> Sealed { get; private set; } = [];
}

static class BondSection
{
    extension(Player player)
    {
        public Bonds Bonds => player.Section<Bonds>();
    }
}
