/*
 * Ties a symbiont to a partner hero, or unties it for diamonds, and can show the outcome of either
 * beforehand. Bind and Release look up both heroes, run their checks and hand over to Change,
 * which previews the result or applies it. The bond is stored on both heroes, in SymbiontMajor and
 * SymbiontMinor, so both sides have to be written together. While it lasts, LentLevelFeature finds
 * the symbiont through SymbiontMinor and calls Follow again to pass on later changes of the
 * partner.
 */
using Game.Config;

namespace LocalServer;

/// <summary>A symbiont can't gain levels or stars by itself. It shares those of the partner to whom it is bound.</summary>
sealed class SymbiosisFeature(TableSet tables, AssetFeature assets, HeroFeature heroes)
{
    public HeroSymbiontAck Bind(Player player, HeroSymbiontReq request)
    {
        var minor = player.Heroes.Find(request.ID);
        var major = player.Heroes.Find(request.majorID);
        var answer = new HeroSymbiontAck { ID = request.ID, preview = request.preview, err = CheckBind(player, minor, major) };
        if (answer.err != ErrCodeSuccess) return answer;

        answer.hero = Change(player, minor!, major!, request.preview, isBound: true);
        return answer;
    }

    public HeroUnSymbiontAck Release(Player player, HeroUnSymbiontReq request)
    {
        var minor = player.Heroes.Find(request.ID);
        // The request names only the symbiont, so the partner comes from the stored bond.
        var major = player.Heroes.Find(minor?.SymbiontMajor ?? 0);
        var answer = new HeroUnSymbiontAck { ID = request.ID, preview = request.preview, err = CheckRelease(player, minor, major) };
        // Payment is the last check, so a refused release or a preview costs nothing, and a failed
        // payment leaves the bond intact.
        if (answer.err == ErrCodeSuccess && !request.preview)
            answer.err = assets.TryPay(player, Amount.Diamonds((long)MetaConfig.Hero_Symbiosis_Moveout_Diamond));
        if (answer.err != ErrCodeSuccess) return answer;

        answer.hero = Change(player, minor!, major!, request.preview, isBound: false);
        return answer;
    }

    HeroData Change(Player player, HeroData minor, HeroData major, bool preview, bool isBound)
    {
        // The preview returns before the partner's side of the bond is written, but runs the same
        // Apply as the real change.
        if (preview) return heroes.Preview(player, minor, Apply);

        Apply(minor);
        major.SymbiontMinor = isBound ? minor.heroId : 0;
        heroes.Recalculate(player, minor);
        return minor;

        void Apply(HeroData hero)
        {
            hero.SymbiontMajor = isBound ? major.heroId : 0;
            if (isBound)
                hero.Follow(major, tables);
            else
                hero.ResetSymbiont(tables);
        }
    }

    ErrCode CheckBind(Player player, HeroData? minor, HeroData? major)
    {
        if (minor == null || major == null) return ErrCodeHeroNotExist;
        if (!tables.IsSymbiont(minor) || tables.IsSymbiont(major)) return ErrCodeHeroSymboint;
        // Each side has a single field for the bond, so a second one would overwrite the first and
        // leave its other hero pointing here.
        if (minor.SymbiontMajor != 0 || major.SymbiontMinor != 0) return ErrCodeHeroSymbointExist;
        // Binding can't cost the symbiont stars: with 3 stars it needs a partner with at least 3.
        // Levels aren't compared, so its level may drop.
        if (tables.StarsOf(major) < tables.StarsOf(minor)) return ErrCodeHeroLvOrStarError;
        return CheckIdle(player, minor);
    }

    static ErrCode CheckRelease(Player player, HeroData? minor, HeroData? major)
    {
        if (minor == null) return ErrCodeHeroNotExist;
        if (major == null) return ErrCodeHeroSymboint;
        return CheckIdle(player, minor);
    }

    static ErrCode CheckIdle(Player player, HeroData minor)
    {
        if (player.Lineups.Of(minor.heroId) != null) return ErrCodeLineupHeroOnLine;
        if (player.Camp.Cells.Contains(minor.heroId)) return ErrCodeCampHeroInFormation;
        return ErrCodeSuccess;
    }
}

static class Symbiosis
{
    extension(HeroData symbiont)
    {
        /// <summary>Gives a symbiont the level and stars of its partner. Returns false if it already had them.</summary>
        public bool Follow(HeroData partner, TableSet tables)
        {
            int stars = tables.RowOf(partner).StarRating;
            int rowAtStars = tables.HeroAtStar(tables.RowOf(symbiont), stars);
            // If the symbiont's family has no row at the partner's stars, it keeps its current row
            // but still takes over level and awakening.
            int row = rowAtStars > 0 ? rowAtStars : symbiont.cfgId;
            if ((symbiont.level, symbiont.cfgId, symbiont.awake) == (partner.level, row, partner.awake)) return false;

            symbiont.level = partner.level;
            symbiont.cfgId = row;
            symbiont.awake = partner.awake;
            return true;
        }

        /// <summary>Resets a symbiont to the first row of its family, and to the initial level of that row.</summary>
        public void ResetSymbiont(TableSet tables)
        {
            int firstRow = tables.HeroAtStar(tables.RowOf(symbiont), 1);
            if (firstRow > 0) symbiont.cfgId = firstRow;
            // Has to follow the change of cfgId, because the initial level is read from the row
            // the symbiont has now.
            symbiont.level = HeroFeature.FirstLevel(tables.RowOf(symbiont));
            symbiont.awake = 0;
        }
    }
}
