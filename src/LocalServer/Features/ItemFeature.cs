using Cfg;

namespace LocalServer;

/// <summary>Using items, and combining them into new ones.</summary>
sealed class ItemFeature(TableSet tables, AssetFeature assets, IdleRewardFeature idle, BuffFeature buffs)
{
    /// <summary>Class of the items that contain the player's income for a number of minutes.</summary>
    const string IncomeItemClass = "item_hu_time_vm";

    public void Use(Player player, UseItemReq request)
    {
        var check = new CheckingItems(request.items);
        if (CheckUse(player, check).Fails(out var err))
        {
            player.Send(new UseItemAck { errCode = err });
            return;
        }

        // Many items are used several times in a row, without a window each time. Their rows contain a message for the player instead.
        var shown = GainOf(player, request.items.FindAll(use => !HasResultText(tables.Get<CItem>(use.CfgID))));
        assets.Exchange(player, CostOf(request.items), GainOf(player, request.items));
        foreach (var use in request.items)
        {
            StartBuffs(player, use);
            player.Raise(new ItemUsed(use.CfgID, use.count) { Context = use.customCtx, MonsterPlace = check.MonsterPlace });
        }

        // Only the notice contains the gains; otherwise the client would show them twice.
        player.Send(new UseItemAck { useItems = [.. CostOf(request.items)] });
        if (shown is not []) player.Send(new RewardGainedNtf { assets = [.. shown] });
    }

    void StartBuffs(Player player, UseItem use)
    {
        foreach (var buff in EffectsOf(use).Where(effect => effect.Typ == StatusType.Buff))
        {
            var duration = TimeSpan.FromMilliseconds((long)buff.Val * use.count);
            buffs.Add(player, buff.Id, (int)buff.Arg1, duration);
        }
    }

    public ItemMergeAck Merge(Player player, ItemMergeReq request)
    {
        if (tables.Find<CItem>(request.itemID)?.IsMerge is not [var needed, var resultId] || needed <= 0)
            return ErrCodeItemMergeCfg;
        if (Compose(player, [Amount.Item(request.itemID, needed)], [Amount.Item(resultId)], request.times).Fails(out var err))
            return err;

        return new() { rewards = [Amount.Item(resultId, request.times)] };
    }

    [OpensWith("City_Smithy")]
    public HeroEquipComposeAck ComposeEquipment(Player player, HeroEquipComposeReq request)
    {
        if (tables.Find<CR8HeroEquipUpgrade>(request.ID) is not { } recipe) return ErrCodeItemMergeCfg;

        int reached = recipe.OpenType switch
        {
            "custom" => player.Progress.Stage,
            "level" => player.Techs.CastleLevel,
            _ => int.MaxValue,
        };
        if (reached < recipe.OpenValue) return ErrCodeConditionFailed;
        if (Compose(player, [.. recipe.Cost], [.. recipe.Goal], request.count).Fails(out var err)) return err;

        return new()
        {
            cost = [.. recipe.Cost.Times(request.count)],
            assets = [.. recipe.Goal.Times(request.count)],
        };
    }

    ErrCode Compose(Player player, List<Amount> parts, List<Amount> results, int times)
    {
        if (times < 1) return ErrCodeWrongParam;

        var cost = parts.ConvertAll(amount => amount * times);
        var gain = results.ConvertAll(amount => amount * times);
        if (CheckExchange(player, cost, gain).Fails(out var err)) return err;

        assets.Exchange(player, cost, gain);
        return ErrCodeSuccess;
    }

    /// <summary>Returns success if items of these kinds can be used, regardless of whether the player has them.</summary>
    public ErrCode CheckEffects(List<UseItem> uses)
    {
        if (uses is []) return ErrCodeUseItemNoItem;

        foreach (var use in uses)
        {
            if (tables.Find<CItem>(use.CfgID) is not { } item) return ErrCodeItemConfNotFound;
            if (use.count < 1 || use.count > Math.Max(1, item.MaxUse)) return ErrCodeUseItemCountErr;

            var effects = EffectsOf(use);
            if (effects is [] || !effects.TrueForAll(effect => IsKnownEffect(effect.Typ))) return ErrCodeItemNoUseEffect;
        }

        return ErrCodeSuccess;
    }

    /// <summary>Returns the effects of items with a result text, which are the same for every player; nothing for other items.</summary>
    public IEnumerable<Amount> ContentOf(Amount goods)
    {
        var item = goods.Typ == AssetType.Item ? tables.Find<CItem>(goods.Id) : null;
        if (item == null || !HasResultText(item)) return [];

        var content = item.CategoryParam?.Effect ?? [];
        return content.Select(effect => (Amount)effect * goods.Val);
    }

    /// <summary>Whether the item has its own message that tells the player what they got.</summary>
    static bool HasResultText(CItem item) => item.LcUsetip is { Txt.Length: > 0 };

    ErrCode CheckUse(Player player, CheckingItems check)
    {
        if (CheckEffects(check.Uses).Fails(out var err)) return err;
        if (CheckExchange(player, CostOf(check.Uses), GainOf(player, check.Uses)).Fails(out err)) return err;

        player.Raise(check);
        return check.Refusal;
    }

    ErrCode CheckExchange(Player player, List<Amount> cost, List<Amount> gain) =>
        assets.Check(player, cost).Fails(out var shortage) ? shortage : assets.CheckCapacity(player, gain);

    static bool IsKnownEffect(string typ) => IsStatus(typ) || typ is AssetType.Vm or AssetType.Item or AssetType.Rss or AssetType.Xp
        or AssetType.Recover or AssetType.ItemReward or AssetType.HeroReward or Amount.SoldierCard;

    /// <summary>Whether an effect changes the player's state or the map, rather than granting goods.</summary>
    static bool IsStatus(string typ) => typ is StatusType.Buff or StatusType.Healing or StatusType.Skin or StatusType.Monster;

    List<Cfg.Cm.CValTypIdArg1_isif> EffectsOf(UseItem use) => tables.Get<CItem>(use.CfgID).CategoryParam?.Effect ?? [];

    static List<Amount> CostOf(List<UseItem> uses) => uses.ConvertAll(use => Amount.Item(use.CfgID, use.count));

    List<Amount> GainOf(Player player, List<UseItem> uses) => assets.Open(uses.SelectMany(use => GainOf(player, use)));

    IEnumerable<Amount> GainOf(Player player, UseItem use)
    {
        bool bringsIncome = tables.Get<CItem>(use.CfgID).Class == IncomeItemClass;
        var goods = EffectsOf(use).Where(effect => !IsStatus(effect.Typ));
        return bringsIncome
            ? goods.Select(effect => idle.YieldOf(player, effect.Id, seconds: 60L * effect.Val * use.count))
            : goods.Select(effect => (Amount)effect * use.count);
    }
}

/// <summary>
/// The player has these items and is about to use them. If an effect isn't possible now, the feature in charge of it refuses.
/// </summary>
sealed record CheckingItems(List<UseItem> Uses) : PlayerEvent
{
    public ErrCode Refusal { get; set; }

    /// <summary>The free place found for a monster that one of the items calls; null if none does.</summary>
    public Coord? MonsterPlace { get; set; }
}

sealed record ItemUsed(int ItemId, int Count) : PlayerEvent
{
    /// <summary>What the item was used on. The keys depend on the item.</summary>
    public IReadOnlyDictionary<string, string> Context { get; init; } = new Dictionary<string, string>();

    /// <summary>The place from <see cref="CheckingItems.MonsterPlace"/>.</summary>
    public Coord? MonsterPlace { get; init; }
}
