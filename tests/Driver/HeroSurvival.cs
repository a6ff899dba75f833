using Cfg.H;
using Dizi.Game.Sprite;

namespace Testing;

/// <summary>How long one of the player's heroes survived in a fight.</summary>
/// <param name="Kind">The hero's unit type, 201 to 214.</param>
/// <param name="Strikes">Whether the hero fights hand to hand. The others shoot.</param>
/// <param name="Share">Share of the fight's length; 1 for a hero who survives.</param>
/// <param name="OutlastsMedian">Whether half of the player's soldiers fell before the hero, or the hero survives.</param>
/// <param name="FallsFirst">Whether the hero fell before all others on their side.</param>
public sealed record HeroSurvival(int Kind, bool Strikes, float Share, bool OutlastsMedian, bool FallsFirst)
{
    public bool Stands => Share == 1;

    /// <summary>Records in each frame which units have fallen, and sums up the results of the heroes at the end.</summary>
    public sealed class Watch
    {
        readonly TActor[] people = [.. SpriteManager.I[SpriteCampEnum.CAMP_SELF].Active.Where(unit => unit.IsStanding)];
        readonly Dictionary<TActor, float> falls = [];

        public void Look(float seconds)
        {
            foreach (var unit in people)
                if (unit.Data.IsKilled) falls.TryAdd(unit, seconds);
        }

        public List<HeroSurvival> Sum(float seconds)
        {
            float[] soldiers = [.. people.Where(unit => !unit.Data.IsHero).Select(FallTimeOf).Order()];
            return
            [
                .. people.Where(unit => unit.Data.IsHero).Select(hero => new HeroSurvival(
                    hero.Data.ArmyTable.ArmyType, !hero.Data.ArmyTable.IsRanged,
                    Math.Min(1, FallTimeOf(hero) / seconds),
                    soldiers is [] || !falls.ContainsKey(hero) || FallTimeOf(hero) > soldiers[soldiers.Length / 2],
                    falls.ContainsKey(hero) && people.All(other => other == hero || FallTimeOf(other) > FallTimeOf(hero)))),
            ];
        }

        float FallTimeOf(TActor unit) => falls.GetValueOrDefault(unit, float.PositiveInfinity);
    }
}
