using Game.Config;

namespace LocalServer;

/// <summary>A symbiont buys no levels and wins no stars: it shares those of the partner it is bound to.</summary>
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
        var major = player.Heroes.Find(minor?.SymbiontMajor ?? 0);
        var answer = new HeroUnSymbiontAck { ID = request.ID, preview = request.preview, err = CheckRelease(player, minor, major) };
        if (answer.err == ErrCodeSuccess && !request.preview)
            answer.err = assets.TryPay(player, Amount.Diamonds((long)MetaConfig.Hero_Symbiosis_Moveout_Diamond));
        if (answer.err != ErrCodeSuccess) return answer;

        answer.hero = Change(player, minor!, major!, request.preview, isBound: false);
        return answer;
    }

    HeroData Change(Player player, HeroData minor, HeroData major, bool preview, bool isBound)
    {
        if (preview) return heroes.Preview(player, minor, Apply);

        Apply(minor);
        major.SymbiontMinor = isBound ? minor.heroId : 0;
        heroes.Settle(player, minor);
        return minor;

        void Apply(HeroData hero)
        {
            hero.SymbiontMajor = isBound ? major.heroId : 0;
            if (isBound)
                tables.Follow(hero, major);
            else
                tables.Forsake(hero);
        }
    }

    ErrCode CheckBind(Player player, HeroData? minor, HeroData? major)
    {
        if (minor == null || major == null) return ErrCodeHeroNotExist;
        if (!tables.IsSymbiont(minor) || tables.IsSymbiont(major)) return ErrCodeHeroSymboint;
        if (minor.SymbiontMajor != 0 || major.SymbiontMinor != 0) return ErrCodeHeroSymbointExist;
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
