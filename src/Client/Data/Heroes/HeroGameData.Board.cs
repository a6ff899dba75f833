namespace Game.Data;

// Hints about heroes who could join a board. Boards are passed as the unit in each cell, or as null if they aren't known.
public sealed partial class HeroGameData
{
    /// <summary>A hint is shown if another hero is more than this many times stronger than the weakest on the board.</summary>
    const float HintPowerRatio = 1.5f;

    /// <summary>
    /// Whether another hero could join those on a board. This requires a free place, and that neither a hero of the same type nor the
    /// hero's partner is there.
    /// </summary>
    public bool CanAddHero(List<long>? board)
    {
        if (board == null) return false;

        var placed = HeroesOn(board);
        bool hasRoom = placed.Count < MenuOepnUtils.GetFormationUnlockHeroCount();
        return hasRoom && heroes.Values.Any(hero => !placed.Exists(other => other.ArmyId == hero.ArmyId || other.IsPartnerOf(hero)));
    }

    /// <summary>Whether a hero who isn't on the board could replace the weakest one there, and is far stronger.</summary>
    public bool HasStrongerReserve(List<long>? board)
    {
        var placed = HeroesOn(board ?? []);
        if (placed.MinBy(hero => hero.Power) is not { } weakest) return false;

        return heroes.Values.Any(hero => hero.Power > weakest.Power * HintPowerRatio && CanReplaceWeakest(hero));

        bool CanReplaceWeakest(HeroData hero) =>
            !placed.Contains(hero)
            && !placed.Exists(other => other.IsPartnerOf(hero) || (other != weakest && other.ArmyId == hero.ArmyId));
    }

    /// <summary>
    /// Whether the heroes on a board could become stronger: one of them can improve or go to the altar, or one is a symbiont or in the
    /// altar and any hero can improve.
    /// </summary>
    public bool CanBoardImprove(List<long>? board)
    {
        var placed = HeroesOn(board ?? []);
        return placed.Exists(CanImprove) || CanGoToAltar(placed)
            || (placed.Exists(hero => hero.IsSymbiont || hero.isInAltar()) && heroes.Values.Any(CanImprove));
    }

    List<HeroData> HeroesOn(List<long> board) => [.. board.Select(GetHeroById).OfType<HeroData>()];
}
