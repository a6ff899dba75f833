using Cfg.H;
using Dizi.Game.Sprite;

namespace Testing;

/// <summary>How long one of the player's heroes stood in a fight.</summary>
/// <param name="Kind">His kind of unit, 201 to 214.</param>
/// <param name="Strikes">From near; the others shoot.</param>
/// <param name="Share">Of the fight's length; 1 for one who stands at the end.</param>
/// <param name="OutlastsMedian">Half of the soldiers beside him fell before him, or he stands at the end.</param>
/// <param name="FallsFirst">Before everybody else on his side.</param>
public sealed record HeroStand(int Kind, bool Strikes, float Share, bool OutlastsMedian, bool FallsFirst)
{
    public bool Stands => Share == 1;

    /// <summary>Notes in each frame who has fallen since, and at the end says what that means for the heroes.</summary>
    public sealed class Watch
    {
        readonly TActor[] people = [.. SpriteManager.I[SpriteCampEnum.CAMP_SELF].Active.Where(unit => unit.IsStanding)];
        readonly Dictionary<TActor, float> falls = [];

        public void Look(float seconds)
        {
            foreach (var unit in people)
                if (unit.Data.IsKilled) falls.TryAdd(unit, seconds);
        }

        public List<HeroStand> Sum(float seconds)
        {
            float[] soldiers = [.. people.Where(unit => !unit.Data.IsHero).Select(FellAt).Order()];
            return
            [
                .. people.Where(unit => unit.Data.IsHero).Select(hero => new HeroStand(
                    hero.Data.ArmyTable.ArmyType, !hero.Data.ArmyTable.StrikesFromAfar,
                    Math.Min(1, FellAt(hero) / seconds),
                    soldiers is [] || !falls.ContainsKey(hero) || FellAt(hero) > soldiers[soldiers.Length / 2],
                    falls.ContainsKey(hero) && people.All(other => other == hero || FellAt(other) > FellAt(hero)))),
            ];
        }

        float FellAt(TActor unit) => falls.GetValueOrDefault(unit, float.PositiveInfinity);
    }
}
