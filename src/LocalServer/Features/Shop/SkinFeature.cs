using Cfg;

namespace LocalServer;

/// <summary>
/// The looks of the city and of the field: which the player has, and which he uses. What a look adds counts while it is owned or in use.
/// </summary>
sealed class SkinFeature(TableSet tables, PropertyFeature properties, MapViewFeature map)
{
    /// <summary>Values of <see cref="CR8Sence.Get"/>: how the player comes by a look.</summary>
    const int WithPack = 1, WithLevel = 5, WithEra = 7;

    /// <summary>The <see cref="CR8Sence.Mark"/> of looks of the field. All others are the city's.</summary>
    const int OfField = -1;

    /// <summary>Stands in the place of the time at which a look goes back.</summary>
    const long ForGood = -1;

    public GetAllSkinAck Tell(Player player, GetAllSkinReq request)
    {
        var (field, city) = InUse(player);
        return new() { curInnerSkin = field, curOuterSkin = city, skinInfo = Available(player) };
    }

    public ChangeSkinAck Change(Player player, ChangeSkinReq request)
    {
        if (tables.Find<CR8Sence>(request.cfgID) is not { } skin || !Has(player, skin))
            return ErrCodeConditionFailed;

        var skins = player.Skins;
        if (skin.Mark == OfField)
        {
            skins.Field = skin.Id;
        }
        else
        {
            if (!skins.Lent.ContainsKey(skins.City)) skins.OwnCity = skins.City;
            skins.City = skin.Id;
        }

        Refresh(player);
        map.Tell();
        return new();
    }

    public void OnBought(Player player, PackBought bought)
    {
        if (bought.Pack.Kind != GiftType.Skin) return;

        player.Skins.Bought.Add(bought.Pack.Param1);
        player.Skins.Lent.Remove(bought.Pack.Param1);
        Announce(player);
    }

    /// <summary>Whoever wore the look of his era under one on loan finds that of the new era when the loan ends.</summary>
    public void OnEraReached(Player player, EraReached _)
    {
        if (tables.Find<CR8Sence>(player.Skins.OwnCity) is { Get: WithEra }) player.Skins.OwnCity = 0;
    }

    public void OnStageWon(Player player, StageWon won)
    {
        if (tables.All<CR8UnlockSkin>().Any(row => row.UnlockIdLevle == won.Stage)) Announce(player);
    }

    /// <summary>Refuses to lend the player a look that he owns.</summary>
    public void OnCheckingItems(Player player, CheckingItems check)
    {
        var lent = check.Uses.SelectMany(use => LoansOf(use.CfgID)).Select(loan => tables.Get<CR8Sence>(loan.Id));
        if (lent.Any(skin => IsOwned(player, skin))) check.Refusal = ErrCodeForeverSkin;
    }

    /// <summary>Lends a look. A player who has borrowed it already keeps it for longer.</summary>
    public void OnItemUsed(Player player, ItemUsed used)
    {
        foreach (var loan in LoansOf(used.ItemId))
        {
            var lent = player.Skins.Lent;
            long start = Math.Max(player.NowMilliseconds, lent.GetValueOrDefault(loan.Id));
            lent[loan.Id] = start + (long)TimeSpan.FromDays(loan.Val * used.Count).TotalMilliseconds;
            player.Schedule(new SkinDue(loan.Id), lent[loan.Id]);
            Announce(player);
        }
    }

    public void OnDue(Player player, SkinDue due)
    {
        if (!player.Skins.Lent.Remove(due.SkinId)) return;

        if (player.Skins.City == due.SkinId) player.Skins.City = player.Skins.OwnCity;
        if (player.Skins.Field == due.SkinId) player.Skins.Field = 0;
        Announce(player);
        map.Tell();
    }

    /// <summary>A look that was lent may have gone back meanwhile.</summary>
    public void OnReconnected(Player player, Reconnected _) => Announce(player);

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        var (field, city) = InUse(player);
        foreach (var skin in tables.All<CR8Sence>().Where(skin => Has(player, skin)))
        {
            bool isUsed = skin.Id == field || skin.Id == city;
            var bonuses = skin.OwnBuff.Concat(isUsed ? skin.UseBuff : []);
            foreach (var bonus in bonuses.Select(tables.Get<CR8SenceProperty>))
                sum.Add(bonus.BuffPropertyId, bonus.Value);
        }
    }

    public bool Has(Player player, CR8Sence skin) => player.Skins.Lent.ContainsKey(skin.Id) || IsOwned(player, skin);

    IEnumerable<Cfg.Cm.CValTypIdArg1_isif> LoansOf(int itemId) =>
        tables.Get<CItem>(itemId).CategoryParam?.Effect.Where(effect => effect.Typ == StatusType.Skin) ?? [];

    void Announce(Player player)
    {
        var (field, city) = InUse(player);
        player.Send(new SkinNtf { curInnerSkin = field, curOuterSkin = city, skinInfo = Available(player) });
        Refresh(player);
    }

    void Refresh(Player player)
    {
        properties.Refresh(player);
        player.Raise(new SkinsChanged());
    }

    /// <summary>Whether the player has that look for good.</summary>
    bool IsOwned(Player player, CR8Sence skin) => skin.Get switch
    {
        WithPack => player.Skins.Bought.Contains(skin.Id),
        WithLevel => tables.All<CR8UnlockSkin>().FirstOrDefault(row => row.UnlockIdID == skin.Id) is not { } rule
            || player.Progress.Stage > rule.UnlockIdLevle,
        WithEra => player.Progress.Era >= skin.GetParam,
        _ => false,
    };

    /// <summary>The looks that the player owns or has borrowed.</summary>
    List<SkinInfo> Available(Player player) =>
        [.. tables.All<CR8Sence>().Where(skin => Has(player, skin))
            .Select(skin => new SkinInfo { skinID = skin.Id, invalidTime = player.Skins.Lent.GetValueOrDefault(skin.Id, ForGood) })];

    /// <summary>
    /// The looks of field and city. A player who has chosen none has the first of the field's, and the city's of his era.
    /// </summary>
    (int Field, int City) InUse(Player player)
    {
        var chosen = player.Skins;
        int field = chosen.Field != 0 ? chosen.Field : FirstOfField();
        int city = chosen.City != 0 ? chosen.City : CityOfEra(player);
        return (field, city);
    }

    int FirstOfField() => tables.All<CR8Sence>().FirstOrDefault(skin => skin.Mark == OfField)?.Id ?? 0;

    int CityOfEra(Player player) =>
        tables.All<CR8Sence>().LastOrDefault(skin => skin.Get == WithEra && IsOwned(player, skin))?.Id ?? 0;
}

/// <summary>The player has other looks than before, or wears another.</summary>
sealed record SkinsChanged : PlayerEvent;

/// <summary>A look that was lent goes back.</summary>
sealed record SkinDue(int SkinId) : PlayerEvent;

sealed class Skins
{
    public HashSet<int> Bought { get; } = [];

    /// <summary>The time until which the player has each look that isn't his, in milliseconds.</summary>
    public Dictionary<int, long> Lent { get; } = [];

    /// <summary>What the player has chosen; 0 for nothing yet.</summary>
    public int City { get; set; }

    /// <summary>The look of the city that comes back when the one on loan goes; 0 for that of the era.</summary>
    public int OwnCity { get; set; }

    /// <inheritdoc cref="City"/>
    public int Field { get; set; }
}

static class SkinSection
{
    extension(Player player)
    {
        public Skins Skins => player.Section<Skins>();
    }
}
