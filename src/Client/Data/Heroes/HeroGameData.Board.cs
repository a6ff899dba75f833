namespace Game.Data;

// Hints about who could stand on a board. It is given as the unit on each cell, or null while it isn't known.
public sealed partial class HeroGameData
{
    /// <summary>A hero with this many times the power of another is worth a hint.</summary>
    const float FarStronger = 1.5f;

    /// <summary>
    /// Whether somebody could join the heroes on a board: there is a place for him, and neither one of his kind nor his partner is there.
    /// </summary>
    public bool CanAnotherJoin(List<long>? board)
    {
        if (board == null) return false;

        var placed = HeroesOn(board);
        bool hasRoom = placed.Count < MenuOepnUtils.GetFormationUnlockHeroCount();
        return hasRoom && heroes.Values.Any(hero => !placed.Exists(other => other.ArmyId == hero.ArmyId || other.IsPartnerOf(hero)));
    }

    /// <summary>Whether somebody who waits could take the place of one on the board who is far weaker.</summary>
    public bool IsStrongerWaiting(List<long>? board)
    {
        var placed = HeroesOn(board ?? []);
        if (placed.MinBy(hero => hero.Power) is not { } weakest) return false;

        return heroes.Values.Any(hero => hero.Power > weakest.Power * FarStronger && CanReplaceWeakest(hero));

        bool CanReplaceWeakest(HeroData hero) =>
            !placed.Contains(hero)
            && !placed.Exists(other => other.IsPartnerOf(hero) || (other != weakest && other.ArmyId == hero.ArmyId));
    }

    /// <summary>
    /// Whether training would make a board stronger: somebody there can improve or go to the altar, or borrows his level and grows with
    /// those who lend it.
    /// </summary>
    public bool CanImproveOn(List<long>? board)
    {
        var placed = HeroesOn(board ?? []);
        return placed.Exists(CanImprove) || CanGoToAltar(placed)
            || (placed.Exists(hero => hero.IsSymbiont || hero.isInAltar()) && heroes.Values.Any(CanImprove));
    }

    List<HeroData> HeroesOn(List<long> board) => [.. board.Select(GetHeroById).OfType<HeroData>()];
}
