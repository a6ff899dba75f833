using Dizi.Game.Sprite;
using Dizi.Game.State;
using static Dizi.Game.Sprite.SoliderAreaEnum;
using static Dizi.Game.Sprite.SpriteCampEnum;
using static Dizi.Tests.Rows;

namespace Dizi.Tests;

public class FightTests
{
    static readonly int[] mix = [Shield, Shield, Archer, Archer, Surgeon, Fire, Catapult];

    [Fact]
    public void The_same_seed_gives_the_same_fight_even_with_reused_units() => Battlefield.Run(field =>
    {
        string first = Fight(seed: 7), other = Fight(seed: 8);

        Assert.Equal(first, Fight(seed: 7));
        Assert.NotEqual(first, other);

        string Fight(int seed)
        {
            field.EndFight();
            Stage.Pass(seed * 1.3f);
            Dice.Seed(seed);
            field.Army(CAMP_SELF, 42, mix);
            field.Army(CAMP_ENEMY, 35, mix);
            field.Start();
            float seconds = Battlefield.Until(() => field.IsOver);
            Assert.Equal(0, Battlefield.Standing(CAMP_ENEMY));
            return $"{seconds} {string.Join(' ', SpriteManager.I[CAMP_SELF].Active.Select(unit => (unit.Health, unit.Place)))}";
        }
    });

    [Fact]
    public void The_attack_rate_doesnt_depend_on_the_frame_rate() => Battlefield.Run(field =>
    {
        float time = TimeToWin(30);

        Assert.Equal(time, TimeToWin(60), tolerance: time * .01f);
        Assert.Equal(time, TimeToWin(120), tolerance: time * .01f);

        float TimeToWin(int framesASecond)
        {
            Stage.FrameTime = 1f / framesASecond;
            field.Own(Striker, 0);
            field.Foe(Dummy, 3);
            field.Start();
            float seconds = Battlefield.Until(() => field.IsOver);
            field.EndFight();
            return seconds;
        }
    }, Army(Striker), Army(Dummy, row => row.MaxHp = 30_000), Skill(1), Hit(1));

    [Fact]
    public void A_unit_walks_until_the_nearest_enemy_is_in_range_and_then_on_to_the_next() => Battlefield.Run(field =>
    {
        var striker = field.Own(Striker, -6);
        var far = field.Foe(Dummy, 8);
        var near = field.Foe(Dummy, 3);
        field.Start(striker);
        Battlefield.Until(() => near.Lost > 0);
        Assert.Equal(4, Vector3.Distance(striker.Place, near.Place), tolerance: .15f);

        Battlefield.Until(() => far.Lost > 0);
        Assert.True(near.Data.IsKilled);
        Assert.Equal(striker.Data.Id, near.Data.KillerId);
    }, Army(Striker), Army(Dummy), Skill(1), Hit(1));

    [Fact]
    public void A_unit_can_pass_through_a_line_of_its_own_archers() => Battlefield.Run(field =>
    {
        field.Army(CAMP_SELF, 21, Archer);
        var (fighter, dummy) = (field.Own(Shield, -2.5f), field.Foe(Dummy, 2));
        field.Start([.. SpriteManager.I[CAMP_SELF].Active]);

        Battlefield.Until(() => fighter.FightComp.IsInAttackRange(dummy), seconds: 8);
    }, Army(Dummy, row => row.MaxHp = 1_000_000), Skill(1), Hit(1));

    [Fact]
    public void The_nearest_enemy_is_found_across_the_whole_grid_and_beyond_its_edge() => Battlefield.Run(field =>
    {
        var seeker = field.Own(Shield, -14, -11);
        var dummy = field.Foe(Shield, 14, 11);
        field.Start(seeker);

        Assert.Same(dummy, seeker.FightComp.target);
    });

    [Theory]
    [InlineData(1, SOLIDER_AREA_3, 0)]
    [InlineData(1, SOLIDER_AREA_4, 1)]
    [InlineData(2, SOLIDER_AREA_1, 3)] // no enemy at the back
    [InlineData(2, SOLIDER_AREA_2, 4)]
    [InlineData(4, SOLIDER_AREA_2, 1)] // nor in the middle of this wing
    [InlineData(5, SOLIDER_AREA_1, 0)] // so the nearest of all
    public void An_opening_chooses_its_first_target_on_its_own_wing(int opening, SoliderAreaEnum ownArea, int target) =>
        Battlefield.Run(field =>
    {
        SoliderAreaEnum[] areas = [SOLIDER_AREA_1, SOLIDER_AREA_2, SOLIDER_AREA_3, SOLIDER_AREA_3, SOLIDER_AREA_6];
        var dummies = areas.Select((area, i) => field.Place<TActor>(CAMP_ENEMY, Dummy, 2 + i, area: area)).ToArray();
        var striker = field.Place<TActor>(CAMP_SELF, Striker, -5, area: ownArea);
        field.Start(striker);

        Assert.Same(dummies[target], striker.FightComp.target);
        Battlefield.Until(() => dummies.Any(dummy => dummy.Lost > 0), seconds: 5);
        Assert.True(dummies[target].Lost > 0);
    }, Army(Striker, row => row.BeginTarget = opening), Army(Dummy), Skill(1), Hit(1));

    [Theory]
    [InlineData(SpriteConfig.SPRITE_TYPE_WOLF_KNIGHT, 40, false, true)]
    [InlineData(SpriteConfig.SPRITE_TYPE_WOLF_KNIGHT, 0, false, false)] // doesn't move, so it gives up
    [InlineData(SpriteConfig.SPRITE_TYPE_ASSASSIN, 0, true, true)]
    [InlineData(SpriteConfig.SPRITE_TYPE_ICE_MASTER, 0, true, true)]
    public void No_unit_gets_stuck_on_the_way_to_its_opening_point(int kind, int speed, bool untouchable, bool arrives) =>
        Battlefield.Run(field =>
    {
        var striker = field.Place<TActor>(CAMP_SELF, Striker, 0, area: SOLIDER_AREA_NONE);
        var dummy = field.Foe(Dummy, 3.5f);
        var goal = striker.Place;
        field.Start(striker);
        striker.MoveComp.WorldPos += new Vector3(3, 0, 3);
        Battlefield.Until(() => striker.StateComp.StateId != StateConfig.STATE_BEHAVIOR_FRONT_BACK_VERTEX, seconds: 1.1f);
        Assert.Equal(untouchable, !striker.FightComp.IsCanBeAttack());

        Battlefield.Until(() => striker.StateComp.StateId == StateConfig.STATE_ASSIGN_TARGET, seconds: 4);
        Assert.Equal(arrives, Vector3.Distance(goal, striker.Place) < 1.5f);
        Battlefield.Until(() => dummy.Lost > 0, seconds: 3);
    }, Army(Striker, row => (row.BeginTarget, row.ArmyType, row.BeginSpeed) = (7, kind, speed)), Army(Dummy), Skill(1), Hit(1));

    [Theory]
    [InlineData(SpriteSummonTypeEnum.Life, true, true)]
    [InlineData(SpriteSummonTypeEnum.Fixed, false, true)]
    [InlineData(SpriteSummonTypeEnum.Magic, false, false)]
    public void A_summon_acts_as_its_kind_allows_until_its_time_is_over(SpriteSummonTypeEnum kind, bool walks, bool isFound) =>
        Battlefield.Run(field =>
    {
        var summon = field.Place<TSummon>(CAMP_SELF, Striker, 0);
        var dummy = field.Foe(Dummy, 6);
        var start = summon.Place;
        summon.InitCfg(new CSummon { Type = (int)kind, SurvivalTime = 3 }, dummy);
        field.Start(summon);
        Stage.Pass(2.5f);
        Assert.Equal((walks, isFound), (summon.Place != start, SpriteManager.I.FindOtherCampNearSprite(dummy) == summon));

        Stage.Pass(.7f);
        Assert.True(summon.Data.IsDie);
    }, Army(Striker), Army(Dummy), Skill(1), Hit(1));

    [Fact]
    public void A_unit_parked_twice_is_reused_once_and_has_one_model() => Battlefield.Run(field =>
    {
        var old = field.Foe(Archer, 0);
        field.EndFight();
        field.EndFight();
        var (reused, fresh) = (field.Foe(Archer + 11, 0), field.Foe(Archer, 1));
        Stage.Step();

        Assert.Same(old, reused);
        Assert.NotSame(old, fresh);
        Assert.Equal("archer3", Assert.Single(reused.sceneObject.Children).Name);
        Assert.Same(reused.sceneObject.FindBelow<LevelStand>()!.Stands[11], reused.LoadComp.GoChar.Get<SpriteRenderer>("Shadow").Picture);
    });

    [Fact]
    public void A_unit_that_is_reused_just_after_it_fell_stays_on_the_field() => Battlefield.Run(field =>
    {
        var foe = field.Foe(Shield, 0);
        field.Start();
        foe.FightComp.Hurt(99999, null);
        Stage.Pass(1);
        foe.Reset(foe.Place, SOLIDER_AREA_1);
        Stage.Pass(3);

        Assert.Equal(1, Battlefield.Standing(CAMP_ENEMY));
    });

    [Fact]
    public void Rows_with_missing_references_are_logged_once_and_the_fight_still_ends() => Battlefield.Run(field =>
    {
        field.Army(CAMP_SELF, 4, Striker);
        field.Army(CAMP_ENEMY, 3, Dummy);
        field.Start();
        Battlefield.Until(() => field.IsOver);

        Assert.All(SpriteManager.I[CAMP_SELF].Active, unit => Assert.True(unit.IsInitDone));
        Assert.Contains(SpriteManager.I[CAMP_SELF].Active, unit => unit.Lost > 0);
        Assert.Collection(Stage.TakeErrors(),
            error => Assert.Contains("Models/nobody", error),
            error => Assert.Contains("skillId=404", error),
            error => Assert.Contains("Effects/no_bullet", error),
            error => Assert.Contains("Effects/no_box", error));
    }, Army(Striker, row => row.SelfTemplate = "Models/nobody.template"), Army(Dummy, row => row.Common = 404),
    Skill(1, row => (row.EffectBox, row.ShootType, row.Bullet, row.BulletTime) = ([0], 1, [1], [0])),
    new CBullet { Id = 1, Style = 2, Parma1 = 5, BulletEffect = "Effects/no_bullet.template", EffectBox = [1] },
    Hit(1, change: box => box.BoxEffect = "Effects/no_box.template"));
}
