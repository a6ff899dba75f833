using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using Dizi.Game.Sprite.Skill;
using Game.Effect;
using static Dizi.Game.Sprite.Skill.EffectTypeEnum;
using static Dizi.Game.Sprite.Skill.SkillAttackRangeStyleEnum;
using static Dizi.Tests.Rows;

namespace Dizi.Tests;

public class SkillTests
{
    /// <summary>Duration in seconds that is long enough for the first hit, but too short for the second.</summary>
    const float OneAttackSeconds = .8f;

    [Theory]
    [InlineData(0, 0, 10000, 0, 1000)]
    [InlineData(100, 0, 10000, 0, 500)]
    [InlineData(100, 5000, 10000, 0, 750)]
    [InlineData(100, 0, 15000, 0, 750)]
    [InlineData(100, 0, 1, 0, 1)]
    [InlineData(100, 0, 0, 0, 0)]
    [InlineData(0, 0, 10000, .8f, 1500)]
    [InlineData(0, 0, 10000, -.7f, 500)]
    public void Damage_is_reduced_by_defence_and_changed_by_the_bonus_of_the_camp(
        int defence, int armourBreak, int ratio, float bonus, int damage) =>
        Battlefield.Run(field =>
        {
            var dummy = field.Foe(Dummy, 1);
            field.Start(field.Own(Striker, 0));
            SceneBattleManager.I.DmgAdditive_My = bonus;
            Stage.Pass(OneAttackSeconds);

            Assert.Equal(damage, dummy.Lost);
        }, Army(Striker, row => row.ArmorBreak = armourBreak), Army(Dummy, row => row.Def = defence), Skill(1), Hit(1, ratio));

    [Theory]
    [InlineData(SINGLE_ACTOR, 0, 0, 9, "a")]
    [InlineData(SURROUND_CIRCLE, 1.1f, 0, 9, "abd")]
    [InlineData(SURROUND_CIRCLE, 1, 0, 9, "a")]
    [InlineData(SURROUND_RECT, 1, 5, 9, "abc")]
    [InlineData(FORWARD_RECT, 1.5f, 1, 9, "b")]
    [InlineData(SECTOR_AREA, 3, 60, 9, "abc")]
    [InlineData(SECTOR_AREA, 1.5f, 200, 9, "abd")]
    [InlineData(SURROUND_CIRCLE, 9, 0, 0, "")]
    public void A_hit_box_strikes_the_enemies_in_its_shape(
        SkillAttackRangeStyleEnum shape, float length, float width, int limit, string hit) =>
        Battlefield.Run(field =>
        {
            TActor[] dummies = [field.Foe(Dummy, 1), field.Foe(Dummy, 2), field.Foe(Dummy, 3), field.Foe(Dummy, 1, 1)];
            var friend = field.Own(Dummy, 1.5f);
            dummies[0].AnimComp.AnimDirection = SpriteDirectionEnum.N;
            field.Start(field.Own(Striker, 0));
            Stage.Pass(OneAttackSeconds);

            Assert.Equal(hit, string.Concat("abcd".Where((_, i) => dummies[i].Lost > 0)));
            Assert.Equal(0, friend.Lost);
        }, Army(Striker), Army(Dummy), Skill(1),
        Hit(1, change: box => (box.RangeStyle, box.Length, box.Width, box.TargetLim) = ((int)shape, length, width, limit)));

    [Fact]
    public void A_hit_box_with_a_target_limit_picks_its_targets_evenly() => Battlefield.Run(field =>
    {
        var dummies = Enumerable.Range(0, 4).Select(i => field.Foe(Dummy, 1 + i * .5f)).ToArray();
        var picks = Enumerable.Range(0, 1000).Select(_ => SpriteManager.I.EnemySpriteController.FindSurroundCircleTarget(dummies[0], 5, 2))
            .ToArray();

        Assert.All(picks, pick => Assert.Equal(2, pick.Distinct().Count()));
        Assert.All(dummies, dummy => Assert.InRange(picks.Count(pick => pick.Contains(dummy)), 430, 570));
    }, Army(Dummy), Skill(1), Hit(1));

    [Fact]
    public void A_special_attack_follows_a_set_number_of_normal_ones() => Battlefield.Run(field =>
    {
        var dummy = field.Foe(Dummy, 1);
        field.Start(field.Own(Striker, 0));
        List<int> blows = [];
        while (blows.Count < 6)
        {
            Battlefield.Until(() => dummy.Lost > blows.Sum(), seconds: 1.2f);
            blows.Add(dummy.Lost - blows.Sum());
        }

        Assert.Equal([1000, 1000, 300, 1000, 1000, 300], blows);
    }, Army(Striker, row => (row.Skill, row.PerSkill) = (2, 2)), Army(Dummy), Skill(1), Hit(1), Skill(2), Hit(2, 3000));

    [Fact]
    public void A_heal_goes_to_the_weakest_and_stops_at_full_health() => Battlefield.Run(field =>
    {
        var (scratched, wounded) = (field.Own(Dummy, -1), field.Own(Dummy, -2));
        scratched.FightComp.Hurt(100, null);
        wounded.FightComp.Hurt(700, null);
        field.Foe(Dummy, 1);
        field.Start(field.Own(Striker, 0));
        Stage.Pass(OneAttackSeconds);

        Assert.Equal((100, 0), (scratched.Lost, wounded.Lost));
    }, Army(Striker), Army(Dummy), Skill(1, row => (row.TargetType, row.TargetNum) = (4, 1)), Box(1, HEAL, [10000]));

    [Fact]
    public void Life_drain_heals_the_attacker_by_a_share_of_the_damage() => Battlefield.Run(field =>
    {
        var (striker, dummy) = (field.Own(Striker, 0), field.Foe(Dummy, 1));
        striker.FightComp.Hurt(5000, null);
        field.Start(striker);
        Stage.Pass(OneAttackSeconds);

        Assert.Equal((2000, 4500), (dummy.Lost, striker.Lost));
    }, Army(Striker), Army(Dummy), Skill(1), Box(1, SUCK_BLOOD, [20000, 2500]));

    [Fact]
    public void A_knock_back_slides_the_target_away() => Battlefield.Run(field =>
    {
        var dummy = field.Foe(Dummy, 0, 1);
        var start = dummy.Place;
        field.Start(field.Own(Striker, 0));
        Battlefield.Until(() => dummy.Data.RepelledState == RepelledStateEnum.Sliding, seconds: 1);

        Assert.Equal(.8f, Battlefield.Until(() => dummy.Data.RepelledState == RepelledStateEnum.None), tolerance: .05f);
        Assert.Equal(0, Vector3.Distance(start + new Vector3(0, 0, 2), dummy.Place), tolerance: .01f);
    }, Army(Striker), Army(Dummy), Skill(1), Box(1, REPEL, [2]));

    [Fact]
    public void Hit_boxes_strike_at_their_release_time_plus_delay() => Battlefield.Run(field =>
    {
        var dummy = field.Foe(Dummy, 1);
        field.Start(field.Own(Striker, 0));
        Battlefield.Until(() => dummy.Lost == 1000);

        Assert.Equal(.7f, Battlefield.Until(() => dummy.Lost == 1100), tolerance: .04f);
    }, Army(Striker), Army(Dummy), Skill(1, row => (row.RealseTime, row.EffectBox) = ([0, .3f], [1, 2])), Hit(1),
    Hit(2, 1000, box => box.DelayTime = .4f));

    [Theory]
    [InlineData(SpeAtkTriggerCondTypeEnum.CERTAINTY, 0, 10000, 4)]
    [InlineData(SpeAtkTriggerCondTypeEnum.CERTAINTY, 0, 0, 0)]
    [InlineData(SpeAtkTriggerCondTypeEnum.COMMON_ATK_TIMES, 2, 10000, 2)]
    [InlineData(SpeAtkTriggerCondTypeEnum.FIRST_FEW_ATK_TIMES, 3, 10000, 3)]
    [InlineData(SpeAtkTriggerCondTypeEnum.MAKE_KILL, 0, 10000, 0)]
    public void A_special_effect_triggers_only_under_its_condition(
        SpeAtkTriggerCondTypeEnum condition, int number, int chance, int times) =>
        Battlefield.Run(field =>
        {
            var dummy = field.Foe(Dummy, 1);
            field.Start(field.Own(Striker, 0));
            Battlefield.Until(() => dummy.Lost >= 4000);

            Assert.Equal(4000 + times * 10, dummy.Lost);
        }, Army(Striker), Army(Dummy), Skill(1), Hit(1, change: box => box.SpecialEffectList = [1]), Hit(2, 100),
        new CArmySkillSpeEffect
        {
            Id = 1,
            SpeAtkTiggerCond = (int)condition,
            SpeAtkTiggerCondParams = number,
            Probability = chance,
            EffectBox = [2],
        });

    [Fact]
    public void A_bullet_hurts_when_it_arrives_not_when_it_leaves() => Battlefield.Run(field =>
    {
        var dummy = field.Foe(Dummy, 3);
        field.Start(field.Own(Striker, 0));

        Assert.Equal(.7f, Battlefield.Until(() => dummy.Lost > 0), tolerance: .1f);
    }, Army(Striker), Army(Dummy), Shot(shootType: 1), Hit(1), Bullet("Effects/bullet_arrow.template"));

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1000)]
    public void A_bullet_on_a_fixed_line_hits_each_target_once_if_it_penetrates(int penetrate, int behind) => Battlefield.Run(field =>
    {
        var effect = Content.Load<SceneObject>("Effects/bullet_bolt.template")!;
        effect.Add<BoxCollider>().Size = new(.2f);
        effect.Get<TSEffect1>().FlyType = TSEffect1.FlyEnum.FIXEDLINE;
        effect.Get<TSEffect1>().ignoreColliderBox = false;
        TActor[] dummies = [field.Foe(Dummy, 1), field.Foe(Dummy, 2.5f), field.Foe(Dummy, 2.5f, 1)];
        field.Start(field.Own(Striker, 0));
        Stage.Pass(OneAttackSeconds);

        Assert.Equal([1000, behind, 0], dummies.Select(dummy => dummy.Lost));
    }, Army(Striker), Army(Dummy), Shot(shootType: 2), Hit(1), Bullet("Effects/bullet_bolt.template", penetrate));

    [Fact]
    public void A_hero_uses_their_skill_after_the_initial_delay_and_then_after_each_cooldown() => Battlefield.Run(field =>
    {
        var dummy = field.Foe(Dummy, 1);
        var hero = field.Place<THero>(SpriteCampEnum.CAMP_SELF, Striker, 0);
        field.Start(hero);

        Assert.InRange(Battlefield.Until(() => dummy.Lost == 1000), 2, 3.1f);
        Assert.InRange(Battlefield.Until(() => dummy.Lost == 2000), 5, 6.1f);

        hero.FightComp.EnableHeroSkillAuto(false);
        Assert.False(hero.Data.heroSkill!.ReadyAttack());
        Stage.Pass(8);
        Assert.Equal(2000, dummy.Lost);
        Assert.True(hero.Data.heroSkill.ReadyAttack());
        Battlefield.Until(() => dummy.Lost == 3000, seconds: 1.2f);
    }, Army(Striker, row => (row.HeroSkill, row.StartCd, row.SkillCd, row.SelfTemplate) = (1, 2000, 5000, "Models/fowler.template")),
    Army(Dummy), Skill(1), Hit(1, 0), Skill(2), Hit(2));

    static CArmySkill Shot(int shootType) =>
        Skill(1, row => (row.EffectBox, row.ShootType, row.Bullet, row.BulletTime) = ([0], shootType, [1], [0]));

    static CBullet Bullet(string effect, int penetrate = 0) =>
        new() { Id = 1, Possition = [0, .3f, 0], Style = 2, Parma1 = 5, BulletEffect = effect, Penetrate = penetrate, EffectBox = [1] };
}
