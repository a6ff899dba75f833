/*
 * Raises heroes by a star at the price of other heroes, for one hero with an optional preview, or
 * for a list of steps in one go. Both requests run Check first, which changes nothing, and reach
 * Apply only if it succeeds. Apply looks heroes up without testing for null, so it must not be
 * called with unchecked steps. It removes the materials, raises the remaining heroes, recalculates
 * them together and finally grants the refund.
 */
namespace LocalServer;

/// <summary>
/// Heroes gain stars by using up others. A star takes a hero to the next row of their family; at the top, it awakens them.
/// </summary>
sealed class HeroStarFeature(TableSet tables, AssetFeature assets, HeroFeature heroes)
{
    public HeroStepsUpgradeAck Upgrade(Player player, HeroStepsUpgradeReq request)
    {
        // The window sends three slots, with 0 for the empty ones.
        var step = new QuickUpgradeItem { ID = request.heroID, consumeID = request.consumeID.FindAll(id => id != 0) };
        // A preview has to pass the same check, so it also needs valid materials.
        if (Check(player, [step]).Fails(out var err)) return new() { err = err, preview = request.preview };

        var hero = player.Heroes.Find(step.ID)!;
        if (request.preview) return new() { preview = true, hero = heroes.Preview(player, hero, AddStar) };

        var refund = Apply(player, [step]);
        // Apply changes the hero object in place, so this reference already shows the new star and
        // figures.
        return new()
        {
            hero = hero,
            consumeHeroes = step.consumeID,
            symbiontHero = player.Heroes.Find(hero.SymbiontMinor),
            revert = [.. refund],
        };
    }

    public HeroStepsQuickUpgradeAck UpgradeSeveral(Player player, HeroStepsQuickUpgradeReq request)
    {
        // One bad step rejects the whole list before anything is used up.
        if (Check(player, request.list).Fails(out var err)) return err;

        var refund = Apply(player, request.list);
        return new()
        {
            revert = [.. refund],
            heros = request.list.ConvertAll(step => player.Heroes.Find(step.ID)!),
            IDs = [.. request.list.SelectMany(step => step.consumeID)],
        };
    }

    /// <summary>Uses up heroes, and gives the others their stars.</summary>
    /// <returns>The refund for the heroes used up: the price of their levels, and their equipment.</returns>
    List<Amount> Apply(Player player, List<QuickUpgradeItem> steps)
    {
        List<Amount> refund = [];
        List<HeroData> parted = [];
        foreach (long id in steps.SelectMany(step => step.consumeID))
        {
            var material = player.Heroes.Find(id)!;
            if (player.Heroes.Find(material.SymbiontMinor) is { } symbiont) parted.Add(symbiont);
            refund.AddRange(ConsumeHero(player, material));
        }

        var risen = steps.ConvertAll(step => player.Heroes.Find(step.ID)!);
        foreach (var hero in risen)
        {
            // The two rows differ only if the star led to a new row; when a hero awakens, both ids
            // are the same.
            int before = hero.cfgId;
            AddStar(hero);
            player.Raise(new HeroRisen(before, hero.cfgId));
        }

        // Recalculate doesn't send the heroes passed to it. The risen ones reach the client in the
        // caller's answer, so only the parted symbionts need a message.
        heroes.Recalculate(player, [.. risen, .. parted]);
        if (parted is not []) player.Send(new HeroInfoNtf { heroes = parted });
        return assets.Grant(player, refund);
    }

    /// <returns>The refund for the hero.</returns>
    List<Amount> ConsumeHero(Player player, HeroData material)
    {
        // This has to be done first, so that borrowed levels aren't refunded.
        if (player.RemoveFromAltar(material) != null)
            player.Send(new HeroAltarInfoNtf { data = player.Altar });

        if (player.Heroes.Find(material.SymbiontMinor) is { } symbiont)
        {
            symbiont.SymbiontMajor = 0;
            symbiont.ResetSymbiont(tables);
        }

        // Worn pieces aren't in the bag, so they would vanish with the hero if they weren't
        // refunded as items.
        List<Amount> refund = [.. heroes.RefundOf(material), .. HeroEquipFeature.WornBy(material)];
        player.Heroes.Remove(material.heroId);
        player.Raise(new HeroLost(material.heroId));
        return refund;
    }

    /// <summary>
    /// Also runs on the copy made for a preview, so it must change nothing but the hero it is
    /// given.
    /// </summary>
    void AddStar(HeroData hero)
    {
        var row = tables.RowOf(hero);
        if (row.StarRating >= TableSet.TopStarRating)
            hero.awake++;
        else
            hero.cfgId = tables.HeroAtStar(row, row.StarRating + 1);
    }

    ErrCode Check(Player player, List<QuickUpgradeItem> steps)
    {
        // Holds materials and targets alike: hero 7 using up 8 and 9 gives 8, 9, 7. Requiring
        // distinct ids across all steps keeps a hero from paying for itself, paying twice, or
        // being raised in one step and used up in another.
        List<long> named = [.. steps.SelectMany(step => step.consumeID.Append(step.ID))];
        if (named is [] || named.Distinct().Count() < named.Count) return ErrCodeHeroUpStarCostError;
        if (named.Exists(id => player.Heroes.Find(id) == null)) return ErrCodeHeroNotExist;
        if (named.Exists(id => tables.IsSymbiont(player.Heroes.Find(id)!))) return ErrCodeHeroSymboint;

        foreach (var step in steps)
        {
            var hero = player.Heroes.Find(step.ID)!;
            var materials = step.consumeID.ConvertAll(id => player.Heroes.Find(id)!);
            if (CheckStep(player, hero, materials).Fails(out var err)) return err;
        }

        return ErrCodeSuccess;
    }

    ErrCode CheckStep(Player player, HeroData hero, List<HeroData> materials)
    {
        var row = tables.RowOf(hero);
        var costs = tables.StarCosts(row, hero.awake);
        // Below the top rating, 0 instead of a next row means that the family ends here.
        bool isAtTop = row.StarRating >= TableSet.TopStarRating
            ? hero.awake >= TableSet.MaxAwakeLevel
            : tables.HeroAtStar(row, row.StarRating + 1) == 0;
        if (isAtTop || costs is []) return ErrCodeHeroStarMax;
        // Zip stops at the shorter list, so without this test surplus materials would be used up
        // unchecked. Order counts too: the first material has to match the first cost, and so on.
        if (materials.Count != costs.Count) return ErrCodeHeroNotEnoughCost;

        foreach (var (material, cost) in materials.Zip(costs))
        {
            if (material.Lock) return ErrCodeHeroUpStarCostError;
            // A material at home is still refused while its symbiont is away.
            if (material.IsAway || player.Heroes.Find(material.SymbiontMinor)?.IsAway == true) return ErrCodeHeroStatusNotIdle;
            if (player.Sections.Peek<Siege>().HeroIds.Contains(material.heroId)) return ErrCodeHeroStatusNotIdle;
            if (!tables.CanPay(cost, row, tables.RowOf(material), material.awake)) return ErrCodeHeroCostNotMatch;
        }

        return ErrCodeSuccess;
    }
}

/// <summary>A hero has gained a star, and possibly a new row with it.</summary>
sealed record HeroRisen(int FormerRow, int Row) : PlayerEvent;
