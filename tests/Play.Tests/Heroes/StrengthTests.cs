using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Testing;

/// <summary>Everything that makes a hero stronger must have an effect in the next fight.</summary>
public sealed class StrengthTests
{
    const int Gravedigger = 1005009, Shield = 101012;

    public static TheoryData<string> Sources => ["star", "awakening", "piece", "suit", "skill level", "altar", "symbiont"];

    /// <summary>The hero fights alone against a row of soldiers, whose remaining health measures the hero's strength.</summary>
    [Theory]
    [MemberData(nameof(Sources))]
    public void Every_source_of_strength_has_an_effect_in_a_fight(string source) => Battlefield.Run(field =>
    {
        var (without, with) = PairOf(source);

        Assert.True(EnemyHealthLeft(field, with) < EnemyHealthLeft(field, without));
    });

    static (HeroData Without, HeroData With) PairOf(string source)
    {
        const int topStar = 1012009;
        return source switch
        {
            "star" => (Of(Gravedigger), Of(Gravedigger + 1000)),
            "awakening" => (Of(topStar), Of(topStar, hero => hero.awake = 5)),
            "piece" => (Of(Gravedigger), Of(Gravedigger, hero => hero.equips[0] = 2001003)),

            // A complete suit against a single piece of it. Only the complete one gives the suit bonus.
            "suit" => (
                Of(Gravedigger, hero => hero.equips = [2001006, 0, 0]), Of(Gravedigger, hero => hero.equips = [2001006, 2002006, 2003006])),

            "skill level" => (WithSkillOf(level: 40), WithSkillOf(level: 91)),
            "altar" => (Of(Gravedigger, level: 20), Of(Gravedigger, level: 24)),
            _ => (Of(1005021, level: 1), Of(1007021, level: 24)),
        };

        // Both have the same attributes and only differ in their skill.
        static HeroData WithSkillOf(int level)
        {
            var hero = Of(Gravedigger);
            hero.level = level;
            return hero;
        }
    }

    static HeroData Of(int row, Action<HeroData>? change = null, int level = 30)
    {
        var hero = new HeroData { heroId = 100_000_001, cfgId = row, level = level, equips = [0, 0, 0] };
        change?.Invoke(hero);
        return hero.UpdateStats(TableSet.Current);
    }

    /// <summary>Adds up several fights, since a single one can be decided by chance.</summary>
    static long EnemyHealthLeft(Battlefield field, HeroData hero) => Enumerable.Range(1, 4).Sum(seed => EnemyHealthLeft(field, hero, seed));

    static long EnemyHealthLeft(Battlefield field, HeroData hero, int seed)
    {
        const float longest = 25;
        Dice.Seed(seed);
        field.Hero(hero, -2);
        for (int i = 0; i < 6; i++) field.Foe(Shield, 1 + i * .3f, (i - 3) * .5f);
        var foes = SpriteManager.I[CAMP_ENEMY].Active.ToList();
        field.Start();
        for (float passed = 0; passed < longest && !field.IsOver; passed += Stage.FrameTime) Stage.Step();

        long left = foes.Sum(foe => Math.Max(0L, foe.Data.GetAttribute(SpriteConfig.SPRITE_CURR_HP)));
        field.EndFight();
        return left;
    }
}
