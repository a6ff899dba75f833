using Cfg;

namespace LocalServer;

/// <summary>The looks of the city and of the field: which the player has, and which he uses. What a look adds counts while it is owned or in use.</summary>
sealed class SkinFeature(TableSet tables, PropertyFeature properties, MapViewFeature map)
{
    const int WithPack = 1, WithLevel = 5, WithEra = 7, OfField = -1;
    const long ForGood = -1;

    public GetAllSkinAck Tell(Player player, GetAllSkinReq request)
    {
        var (inner, outer) = InUse(player);
        return new() { curInnerSkin = inner, curOuterSkin = outer, skinInfo = Owned(player) };
    }

    public ChangeSkinAck Change(Player player, ChangeSkinReq request)
    {
        if (tables.Find<CR8Sence>(request.cfgID) is not { } skin || !IsOwned(player, skin)) return new() { err = ErrCodeConditionFailed };

        if (skin.Mark == OfField)
            player.Skins.Field = skin.Id;
        else
            player.Skins.City = skin.Id;
        properties.Refresh(player);
        map.Tell();
        return new();
    }

    public void OnBought(Player player, PackBought bought)
    {
        if ((GiftType)bought.Pack.Type != GiftType.Skin) return;

        player.Skins.Bought.Add(bought.Pack.Param1);
        var (inner, outer) = InUse(player);
        player.Send(new SkinNtf { curInnerSkin = inner, curOuterSkin = outer, skinInfo = Owned(player) });
        properties.Refresh(player);
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        var (inner, outer) = InUse(player);
        foreach (var skin in tables.All<CR8Sence>().Where(skin => IsOwned(player, skin)))
        {
            bool isUsed = skin.Id == inner || skin.Id == outer;
            foreach (var bonus in skin.OwnBuff.Concat(isUsed ? skin.UseBuff : []).Select(tables.Get<CR8SenceProperty>)) sum.Add(bonus.BuffPropertyId, bonus.Value);
        }
    }

    internal bool IsOwned(Player player, CR8Sence skin) => skin.Get switch
    {
        WithPack => player.Skins.Bought.Contains(skin.Id),
        WithLevel => tables.All<CR8UnlockSkin>().FirstOrDefault(row => row.UnlockIdID == skin.Id) is not { } rule || player.Progress.Stage > rule.UnlockIdLevle,
        WithEra => player.Progress.Era >= skin.GetParam,
        _ => false,
    };

    List<SkinInfo> Owned(Player player) =>
        [.. tables.All<CR8Sence>().Where(skin => IsOwned(player, skin)).Select(skin => new SkinInfo { skinID = skin.Id, invalidTime = ForGood })];

    /// <summary>Who has chosen none wears the first of the field's looks, and that of his era.</summary>
    (int Inner, int Outer) InUse(Player player)
    {
        var skins = player.Skins;
        int inner = skins.Field != 0 ? skins.Field : tables.All<CR8Sence>().FirstOrDefault(skin => skin.Mark == OfField)?.Id ?? 0;
        int outer = skins.City != 0 ? skins.City : tables.All<CR8Sence>().LastOrDefault(skin => skin.Get == WithEra && IsOwned(player, skin))?.Id ?? 0;
        return (inner, outer);
    }
}

sealed class Skins
{
    public HashSet<int> Bought { get; } = [];

    /// <summary>What the player has chosen; 0 for nothing yet.</summary>
    public int City { get; set; }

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
