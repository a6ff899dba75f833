namespace LocalServer;

/// <summary>The heroes' skills in the merge field, and the heroes whom players can try out there.</summary>
sealed class FieldHeroFeature(TableSet tables, HeroFeature heroes)
{
    /// <summary>Id of the offer to try out a hero.</summary>
    public const int Trial = 1;

    const int HeroSlotCount = 4;

    /// <summary>Sends when each hero last used a skill, so that the cooldowns continue after a login.</summary>
    public void OnHeroesListed(Player player, HeroesListed _)
    {
        foreach (var (heroId, time) in player.FieldHeroes.LastUses)
        {
            if (player.Heroes.Find(heroId) is { } hero) player.Send(Answer(hero, time));
        }
    }

    public void OnHeroLost(Player player, HeroLost lost) => player.FieldHeroes.LastUses.Remove(lost.HeroId);

    public ReleaseHeroSkillAck UseSkill(Player player, ReleaseHeroSkillReq request)
    {
        if (player.Heroes.Find(request.heroId) is not { } hero || !CanUse(player, hero, request.skillId))
            return new() { err = ErrCodeConditionFailed, heroId = request.heroId, skillId = request.skillId };

        long now = player.NowMilliseconds;
        player.FieldHeroes.LastUses[hero.heroId] = now;
        return Answer(hero, now);
    }

    /// <summary>Offers the player a hero they don't have yet. Returns false if there is none.</summary>
    public bool OfferTrial(Player player)
    {
        if (HeroesNotOwned(player) is []) return false;

        player.FieldHeroes.IsTrialOffered = true;
        player.Send(new EggEventNtf { eventId = Trial });
        return true;
    }

    /// <summary>The level of the trial hero matches the player's stage. The hero never joins the player's own.</summary>
    public AcceptEggEventAck TryHero(Player player, AcceptEggEventReq request)
    {
        bool isOffered = player.FieldHeroes.IsTrialOffered;
        player.FieldHeroes.IsTrialOffered = false;
        if (!request.accept) return new() { eventId = request.eventId };
        if (!isOffered || !player.Field.IsOpen || HeroesNotOwned(player) is not { Count: > 0 } strangers)
            return new() { err = ErrCodeConditionFailed, eventId = request.eventId };

        var row = strangers[player.Random.Next(strangers.Count)];
        var hero = heroes.Preview(player, new HeroData { cfgId = row.Id }, hero => hero.level = tables.Stage(player.Progress.Stage).Id);
        return new() { eventId = request.eventId, hero = hero };
    }

    public EggEventTerminatedAck EndTrial(Player player, EggEventTerminatedReq request) => new() { eventId = request.eventId };

    ReleaseHeroSkillAck Answer(HeroData hero, long time) =>
        new() { heroId = hero.heroId, skillId = tables.RowOf(hero).ActiveSkill, lastReleaseTime = time };

    /// <summary>
    /// Whether the client has placed the hero in the field. It takes the heroes of the first line-up, and then the leaders of the others
    /// while there is room.
    /// </summary>
    static bool IsInField(Player player, HeroData hero)
    {
        var lineups = player.Lineups.All;
        var leaders = lineups.Skip(1).SelectMany(troop => troop.HeroIds.Take(1));
        var candidates = player.Heroes.FindAll([.. lineups[0].HeroIds, .. leaders]);
        return candidates.DistinctBy(placed => placed.cfgId).Take(HeroSlotCount).Contains(hero);
    }

    bool CanUse(Player player, HeroData hero, int skillId)
    {
        if (!player.Field.IsOpen || !IsInField(player, hero)) return false;
        if (tables.RowOf(hero).ActiveSkill != skillId || tables.Find<CR8Skill>(skillId) is not { } skill) return false;

        long rested = player.NowMilliseconds - player.FieldHeroes.LastUses.GetValueOrDefault(hero.heroId);
        return rested >= (int)skill.Cd * 1000L;
    }

    List<CR8Hero> HeroesNotOwned(Player player)
    {
        var ownedFamilies = player.Heroes.All.Select(hero => tables.FamilyOf(hero)).ToHashSet();
        var shown = tables.All<CR8Hero>().Where(row => row.Show != 0 && row.SoldiersSymbiosis == 0);
        return [.. shown.Where(row => !ownedFamilies.Contains(row.MutexId))];
    }
}

sealed class FieldHeroSection
{
    /// <summary>When each hero last used their active skill, in milliseconds.</summary>
    public Dictionary<long, long> LastUses { get; set; } = [];

    public bool IsTrialOffered { get; set; }
}
