using Game.Config;

namespace LocalServer;

/// <summary>
/// Heroes in the slots of the altar borrow its level. At first, that is the lowest level among the five best heroes outside it. Once those
/// have reached the top, the altar can be unsealed, and they are placed in it as well. From then on, its levels are bought, and added to
/// the highest level that heroes can reach by themselves.
/// </summary>
sealed class AltarFeature(TableSet tables, AssetFeature assets, HeroFeature heroes, HeroEquipFeature equipment)
{
    const int FreeSlots = 5;

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        while (player.Altar.List.Count < FreeSlots) player.Altar.List.Add(new HeroAltarInfo());
    }

    public HeroAltarInfoAck Describe(Player player, HeroAltarInfoReq request) => new() { data = player.Altar };

    /// <summary>Sells a slot of the altar for items or, if the player doesn't have enough, for diamonds.</summary>
    public HeroAltarBuySlotAck BuySlot(Player player, HeroAltarBuySlotReq request)
    {
        var altar = player.Altar;
        if (!IsOpen(player)) return ErrCodeHeroAltarNotUnlock;

        var maxCount = MetaConfig.Altar_Num_Max + (altar.SecondType ? MetaConfig.Altar_Second_Num : 0);
        if (altar.List.Count >= maxCount) return ErrCodeHeroAltarWrongPos;

        var err = assets.TryPay(player, [.. MetaConfig.Altar_Buy_Cost1]);
        if (err != ErrCodeSuccess) err = assets.TryPay(player, [.. MetaConfig.Altar_Buy_Cost2]);
        if (err != ErrCodeSuccess) return err;

        altar.List.Add(new HeroAltarInfo());
        return new() { Pos = altar.List.Count - 1 };
    }

    public HeroAltarAddHeroAck Place(Player player, HeroAltarAddHeroReq request)
    {
        if (!IsOpen(player)) return ErrCodeHeroAltarNotUnlock;
        if (player.Altar.List.ElementAtOrDefault(request.Pos) is not { HeroID: 0 } slot) return ErrCodeHeroAltarWrongPos;
        if (slot.Time > player.NowSeconds) return ErrCodeHeroAltarInCD;
        if (player.Heroes.Find(request.HeroID) is not { } hero) return ErrCodeHeroNotExist;
        if (tables.IsSymbiont(hero)) return ErrCodeHeroSymboint;
        if (player.IsInAltar(hero) || player.Altar.StageHeros.Contains(hero.heroId)) return ErrCodeHeroInAltarSlot;

        slot.HeroID = hero.heroId;
        slot.OriginLv = hero.level;
        slot.Time = 0;
        heroes.Recalculate(player, hero);
        return new() { HeroID = hero.heroId, Pos = request.Pos, OriginLv = slot.OriginLv, heros = [hero] };
    }

    public HeroAltarRemoveHeroAck RemoveHero(Player player, HeroAltarRemoveHeroReq request)
    {
        var slot = player.Altar.List.ElementAtOrDefault(request.Pos);
        if (slot == null || player.Heroes.Find(slot.HeroID) is not { } hero) return ErrCodeHeroAltarWrongPos;

        player.RemoveFromAltar(hero);
        equipment.ChangeEquipment(player, hero, (_, worn) => request.needUnWear ? 0 : worn);
        return new() { HeroID = hero.heroId, Pos = request.Pos, Time = slot.Time, heros = [hero] };
    }

    public HeroAltarClearCDAck ClearCooldown(Player player, HeroAltarClearCDReq request)
    {
        var slot = player.Altar.List.ElementAtOrDefault(request.Pos);
        if (slot == null) return ErrCodeHeroAltarWrongPos;
        if (slot.Time <= player.NowSeconds) return ErrCodeQueueHaveFinished;

        long price = TableSet.AltarCooldownPrice(slot.Time - player.NowSeconds);
        var err = assets.TryPay(player, Amount.Diamonds(price));
        if (err == ErrCodeSuccess) slot.Time = 0;
        return new() { err = err, Pos = request.Pos };
    }

    public HeroAltarChangeStatusAck Unseal(Player player, HeroAltarChangeStatusReq request)
    {
        var altar = player.Altar;
        if (!IsOpen(player)) return ErrCodeHeroAltarNotUnlock;
        if (altar.SecondType) return ErrCodeHeroAltarWrongType;

        var leaders = altar.StageHeros.ConvertAll(id => player.Heroes.Find(id)!);
        int atTop = leaders.Count(hero => HasTopStars(hero) && hero.level >= tables.MaxLevelOf(hero));
        if (atTop < LentLevelFeature.AltarLeaders) return ErrCodeHeroLvOrStarError;

        altar.SecondType = true;
        altar.Level = 0;
        altar.StageHeros.Clear();
        altar.List.InsertRange(0, leaders.Select(hero => new HeroAltarInfo { HeroID = hero.heroId, OriginLv = hero.level }));
        player.Send(new HeroAltarInfoNtf { data = altar });
        return new() { heros = leaders };
    }

    public HeroAltarUpgradeAck LevelUp(Player player, HeroAltarUpgradeReq request)
    {
        var altar = player.Altar;
        if (!altar.SecondType) return ErrCodeHeroAltarWrongType;

        if (altar.Level >= tables.MaxAltarLevel(player.Heroes.All.Count(HasTopStars))) return ErrCodeHeroMaxXp;

        var cost = tables.Get<CR8HeroResonance>(altar.Level + 1).Cost;
        if (assets.TryPay(player, [.. cost]).Fails(out var err)) return err;

        altar.Level++;
        heroes.Recalculate(player);
        return new() { Level = altar.Level };
    }

    bool HasTopStars(HeroData hero) => tables.RowOf(hero).StarRating >= TableSet.TopStarRating;

    /// <summary>
    /// In saves of earlier versions, heroes may be in the altar before it is unlocked. It then counts as open.
    /// </summary>
    static bool IsOpen(Player player) =>
        player.IsOpen("Hero_SymbiosisAltar") || player.Altar.List.Exists(slot => slot.HeroID != 0);
}

static class AltarSection
{
    extension(Player player)
    {
        public HeroAltarData Altar => player.Section<HeroAltarData>();

        public bool IsInAltar(HeroData hero) => player.Altar.List.Exists(slot => slot.HeroID == hero.heroId);

        /// <summary>Takes a hero out of the altar, and restores their own level. The slot can't be used again for a while.</summary>
        /// <returns>The slot; null if the hero isn't in the altar.</returns>
        public HeroAltarInfo? RemoveFromAltar(HeroData hero)
        {
            if (player.Altar.List.Find(slot => slot.HeroID == hero.heroId) is not { } place) return null;

            hero.level = place.OriginLv;
            place.HeroID = 0;
            place.OriginLv = 0;
            place.Time = player.Now.AddHours(MetaConfig.Altar_Cooldown_Time).ToUnixTimeSeconds();
            return place;
        }
    }
}
