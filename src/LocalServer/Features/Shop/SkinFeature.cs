using Cfg;

namespace LocalServer;

/// <summary>
/// Skins for the city and the field: which ones the player has, and which are in use. Some of a skin's bonuses apply as soon as the player
/// has it, others only while it is in use.
/// </summary>
sealed class SkinFeature(TableSet tables, PropertyFeature properties, MapViewFeature map)
{
    /// <summary>Values of <see cref="CR8Sence.Get"/>: how the player gets a skin.</summary>
    const int FromPack = 1, FromLevel = 5, FromEra = 7;

    /// <summary>The <see cref="CR8Sence.Mark"/> of skins for the field. All others are for the city.</summary>
    const int FieldMark = -1;

    /// <summary>Expiry time of a skin that never expires.</summary>
    const long Permanent = -1;

    public GetAllSkinAck List(Player player, GetAllSkinReq request)
    {
        var (field, city) = InUse(player);
        return new() { curInnerSkin = field, curOuterSkin = city, skinInfo = Available(player) };
    }

    public ChangeSkinAck Change(Player player, ChangeSkinReq request)
    {
        if (tables.Find<CR8Sence>(request.cfgID) is not { } skin || !Has(player, skin))
            return ErrCodeConditionFailed;

        var skins = player.Skins;
        if (skin.Mark == FieldMark)
        {
            skins.Field = skin.Id;
        }
        else
        {
            if (!skins.Lent.ContainsKey(skins.City)) skins.OwnCity = skins.City;
            skins.City = skin.Id;
        }

        Refresh(player);
        map.SendUpdates();
        return new();
    }

    public void OnBought(Player player, PackBought bought)
    {
        if (bought.Pack.Kind != GiftType.Skin) return;

        player.Skins.Bought.Add(bought.Pack.Param1);
        player.Skins.Lent.Remove(bought.Pack.Param1);
        NotifyChange(player);
    }

    /// <summary>If the city had an era's skin before it got a borrowed one, it gets that of the new era when the loan ends.</summary>
    public void OnEraReached(Player player, EraReached _)
    {
        if (tables.Find<CR8Sence>(player.Skins.OwnCity) is { Get: FromEra }) player.Skins.OwnCity = 0;
    }

    public void OnStageWon(Player player, StageWon won)
    {
        if (tables.All<CR8UnlockSkin>().Any(row => row.UnlockIdLevle == won.Stage)) NotifyChange(player);
    }

    /// <summary>Refuses to lend players a skin that they own.</summary>
    public void OnCheckingItems(Player player, CheckingItems check)
    {
        var lent = check.Uses.SelectMany(use => LoansOf(use.CfgID)).Select(loan => tables.Get<CR8Sence>(loan.Id));
        if (lent.Any(skin => IsOwned(player, skin))) check.Refusal = ErrCodeForeverSkin;
    }

    /// <summary>Lends the player a skin, or extends the loan.</summary>
    public void OnItemUsed(Player player, ItemUsed used)
    {
        foreach (var loan in LoansOf(used.ItemId))
        {
            var lent = player.Skins.Lent;
            long start = Math.Max(player.NowMilliseconds, lent.GetValueOrDefault(loan.Id));
            lent[loan.Id] = start + (long)TimeSpan.FromDays(loan.Val * used.Count).TotalMilliseconds;
            player.Schedule(new SkinDue(loan.Id), lent[loan.Id]);
            NotifyChange(player);
        }
    }

    public void OnDue(Player player, SkinDue due)
    {
        if (!player.Skins.Lent.Remove(due.SkinId)) return;

        if (player.Skins.City == due.SkinId) player.Skins.City = player.Skins.OwnCity;
        if (player.Skins.Field == due.SkinId) player.Skins.Field = 0;
        NotifyChange(player);
        map.SendUpdates();
    }

    /// <summary>A borrowed skin may have expired in the meantime.</summary>
    public void OnReconnected(Player player, Reconnected _) => NotifyChange(player);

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

    void NotifyChange(Player player)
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

    /// <summary>Whether the player has the skin permanently.</summary>
    bool IsOwned(Player player, CR8Sence skin) => skin.Get switch
    {
        FromPack => player.Skins.Bought.Contains(skin.Id),
        FromLevel => tables.All<CR8UnlockSkin>().FirstOrDefault(row => row.UnlockIdID == skin.Id) is not { } rule
            || player.Progress.Stage > rule.UnlockIdLevle,
        FromEra => player.Progress.Era >= skin.GetParam,
        _ => false,
    };

    /// <summary>Returns the skins that the player owns or has borrowed.</summary>
    List<SkinInfo> Available(Player player) =>
        [.. tables.All<CR8Sence>().Where(skin => Has(player, skin))
            .Select(skin => new SkinInfo { skinID = skin.Id, invalidTime = player.Skins.Lent.GetValueOrDefault(skin.Id, Permanent) })];

    /// <summary>
    /// Returns the skins of the field and the city. If the player hasn't chosen any, these are the first one for the field, and that of the
    /// player's era for the city.
    /// </summary>
    (int Field, int City) InUse(Player player)
    {
        var chosen = player.Skins;
        int field = chosen.Field != 0 ? chosen.Field : DefaultField();
        int city = chosen.City != 0 ? chosen.City : DefaultCity(player);
        return (field, city);
    }

    int DefaultField() => tables.All<CR8Sence>().FirstOrDefault(skin => skin.Mark == FieldMark)?.Id ?? 0;

    int DefaultCity(Player player) =>
        tables.All<CR8Sence>().LastOrDefault(skin => skin.Get == FromEra && IsOwned(player, skin))?.Id ?? 0;
}

/// <summary>The player's skins, or those in use, may have changed.</summary>
sealed record SkinsChanged : PlayerEvent;

/// <summary>A borrowed skin expires.</summary>
sealed record SkinDue(int SkinId) : PlayerEvent;

sealed class Skins
{
    public HashSet<int> Bought { get; } = [];

    /// <summary>When each borrowed skin expires, in milliseconds.</summary>
    public Dictionary<int, long> Lent { get; } = [];

    /// <summary>The skin that the player has chosen; 0 for none.</summary>
    public int City { get; set; }

    /// <summary>The city's skin after the borrowed one has expired; 0 for that of the era.</summary>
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
