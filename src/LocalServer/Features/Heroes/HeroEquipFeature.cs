using Cfg;

namespace LocalServer;

/// <summary>A piece of equipment is an item that is taken out of the bag while a hero wears it.</summary>
sealed class HeroEquipFeature(TableSet tables, AssetFeature assets, HeroFeature heroes)
{
    public HeroEquipWearAck Equip(Player player, HeroEquipWearReq request)
    {
        if (player.Heroes.Find(request.ID) is not { } hero) return ErrCodeHeroNotExist;
        if (tables.Find<CR8HeroEquip>(request.equipCfgID) is not { } piece) return ErrCodeItemConfNotFound;
        if (assets.Check(player, Amount.Item(piece.Id)).Fails(out var err)) return err;

        return new() { hero = ChangeEquipment(player, hero, (part, worn) => part == piece.Part ? piece.Id : worn) };
    }

    public HeroEquipUnWearAck Unequip(Player player, HeroEquipUnWearReq request)
    {
        if (player.Heroes.Find(request.ID) is not { } hero) return ErrCodeHeroNotExist;
        if (request.equipCfgID < 1 || !hero.equips.Contains(request.equipCfgID)) return ErrCodeUnInstallItem;

        return new() { hero = ChangeEquipment(player, hero, (_, worn) => worn == request.equipCfgID ? 0 : worn) };
    }

    public HeroEquipWearQuicklyAck EquipAll(Player player, HeroEquipWearQuicklyReq request)
    {
        if (player.Heroes.Find(request.ID) is not { } hero) return ErrCodeHeroNotExist;

        return new() { hero = ChangeEquipment(player, hero, (part, worn) => request.isWear ? Best(player, part, worn) : 0) };
    }

    /// <param name="choose">Returns the piece to wear for a part, which is numbered from 1, given the piece that is worn there now; 0
    /// stands for none.</param>
    public HeroData ChangeEquipment(Player player, HeroData hero, Func<int, int, int> choose)
    {
        var before = WornBy(hero);
        hero.equips = [.. hero.equips.Select((worn, index) => choose(index + 1, worn))];
        var after = WornBy(hero);
        assets.Exchange(player, [.. after.Except(before)], before.Except(after));
        heroes.Recalculate(player, hero);
        return hero;
    }

    public static List<Amount> WornBy(HeroData hero) => [.. hero.equips.Where(id => id > 0).Select(id => Amount.Item(id))];

    /// <summary>Returns the best piece for a part. If several have the same power, the hero keeps the one they wear.</summary>
    int Best(Player player, int part, int worn)
    {
        var own = tables.All<CR8HeroEquip>()
            .Where(piece => piece.Id == worn || piece.Part == part && player.Assets[AssetType.Item, piece.Id] > 0);
        return own.MaxBy(piece => (TableSet.ValueIn(piece.Power), piece.Id == worn))?.Id ?? worn;
    }
}
