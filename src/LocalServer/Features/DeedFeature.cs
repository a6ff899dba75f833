namespace LocalServer;

/// <summary>
/// Converts what players do to one common event, for features that count deeds for tasks. To add a deed, add a line here and a value to
/// <see cref="Deed"/>.
/// </summary>
sealed class DeedFeature(TableSet tables, AllianceTechFeature allianceTechs)
{
    public void OnStageWon(Player player, StageWon _) => RaiseDeed(player, Deed.StagesWon);
    public void OnHeroLevelled(Player player, HeroLevelled _) => RaiseDeed(player, Deed.HeroLevels);
    public void OnHeroesDrawn(Player player, HeroesDrawn drawn) => RaiseDeed(player, Deed.HeroDraws, drawn.Count);
    public void OnDragonGrown(Player player, DragonGrown grown) => RaiseDeed(player, Deed.DragonSteps, grown.Levels);
    public void OnResearchDone(Player player, ResearchDone _) => RaiseDeed(player, Deed.Research);
    public void OnSpedUp(Player player, WaitShortened _) => RaiseDeed(player, Deed.SpeedUps);
    public void OnDrawn(Player player, SoldiersDrawn drawn) => RaiseDeed(player, Deed.Draws, drawn.Count);
    public void OnMerged(Player player, SoldiersMerged merged) => RaiseDeed(player, Deed.Merges, merged.Levels.Count);
    public void OnMonsterBeaten(Player player, MonsterBeaten _) => RaiseDeed(player, Deed.Monsters);
    public void OnMarch(Player player, MarchStarted started) =>
        RaiseDeed(player, Deed.Marches, times: started.March.Stage == MarchStage.Homeward ? 0 : 1);
    public void OnGathered(Player player, Gathered gathered) =>
        RaiseDeed(player, Deed.GatheringMinutes, player.Section<GatheringTime>().Add(gathered));
    public void OnTrained(Player player, TrainingOrdered _) => RaiseDeed(player, Deed.Trainings);
    public void OnHelped(Player player, MemberHelped _) => RaiseDeed(player, Deed.Helps);
    public void OnHelpRequested(Player player, HelpRequested _) => RaiseDeed(player, Deed.HelpAsked);
    public void OnGiftsClaimed(Player player, GiftsClaimed claimed) => RaiseDeed(player, Deed.Gifts, claimed.Count);
    public void OnRally(Player player, RallyFought fought) => RaiseDeed(player, Deed.Rallies, fought.Times);
    public void OnDonated(Player player, DonationMade _) => RaiseDeed(player, Deed.Donations);
    public void OnIdleReward(Player player, IdleRewardCollected _) => RaiseDeed(player, Deed.IdleRewards);
    public void OnDepotsEmptied(Player player, DepotsEmptied _) => RaiseDeed(player, Deed.DepotsEmptied);
    public void OnPowerGrown(Player player, PowerGrown grown) => RaiseDeed(player, Deed.PowerGained, grown.By);

    /// <summary>Whether the player has nothing of this kind left to do, so that a task that asks for it can't be finished.</summary>
    public bool IsOver(Player player, Deed deed) => deed switch
    {
        Deed.Research => tables.All<CR8Tech>().All(step => player.Techs.LevelOf(step.Type) >= step.Level),
        Deed.DragonSteps => tables.All<CR8NewDragon>().All(step => player.Dragon.LevelOf(step.Quality) >= step.Level),
        Deed.Donations => allianceTechs.HasCompletedTechs(player),
        _ => false,
    };

    static void RaiseDeed(Player player, Deed deed, long times = 1)
    {
        if (times > 0) player.Raise(new DeedDone(deed, times));
    }
}

/// <summary>How long the player's line-ups have gathered. Fractions of a minute are carried over.</summary>
sealed class GatheringTime
{
    public long Milliseconds { get; set; }

    /// <returns>The number of minutes that this completes.</returns>
    public long Add(Gathered gathered)
    {
        const long minute = 60_000;
        long before = Milliseconds / minute;
        Milliseconds += gathered.Milliseconds;
        return Milliseconds / minute - before;
    }
}

/// <summary>The player has done something that tasks count.</summary>
sealed record DeedDone(Deed Deed, long Times) : PlayerEvent;
