using Game.Fight.Buff;
using Game.Level;
using Game.Sprite;
using Game.Sprite.Fight;
using static Game.Sprite.SpriteConfig;
using SpriteAnimStateEnum = Dizi.Game.Sprite.SpriteAnimStateEnum;

namespace Client.Tests;

public sealed class FieldHeroTests
{
    const int StageNumber = 30, Ferrywoman = 1005007, Lamplighter = 1005001, Fowler = 1005002, Quarryman = 1005003, Drover = 1005006;
    const int Ice = 516, IcyBlow = 102;

    public static TheoryData<string, int> Heroes => new()
    {
        { "ferrywoman", Ferrywoman }, { "lamplighter", Lamplighter }, { "fowler", Fowler }, { "quarryman", Quarryman },
        { "bellfounder", 1005004 }, { "saltmaker", 1005005 }, { "drover", Drover }, { "clockmaker", 1005008 },
        { "gravedigger", 1005009 }, { "herbwife", 1005010 }, { "pilot", 1005011 }, { "stargazer", 1005012 },
        { "understudy", 1005021 }, { "puppeteer", 1005022 },
    };

    [Fact]
    public void Tour() => Play(_ =>
    {
        FieldStage.LineUp(Ferrywoman, Lamplighter, Fowler, Quarryman);
        FieldStage.Place(1, 3, FieldStage.Towers[1]);
        FieldStage.Place(2, 2, FieldStage.Towers[3]);
        FightManager.I.StartLevelFight();
        Stage.Pass(14);
        Testing.Tour.Add("field-heroes-fight");
        Freeze(FieldStage.Towers[1]);
        Stage.Pass(.3f);
        Testing.Tour.Add("field-heroes-ice");
    }, window: true);

    /// <summary>Skills hit monsters, summon helpers or strengthen the hero.</summary>
    [Theory]
    [MemberData(nameof(Heroes))]
    public void Each_hero_skill_is_visible_and_has_an_effect(string name, int row) => Play(_ =>
    {
        FieldStage.LineUp(row);
        WaitForWave();
        var hero = FieldStage.HeroOf(row);
        Meet(hero);
        int before = Health();

        hero.UseActiveSkill(Game.Map.MapManager.I.MapInfo_!.MapBattleCenter.Position);
        Stage.Pass(.75f);
        Testing.Tour.Add($"field-skill-{name}");
        Stage.Pass(2);

        bool hasHelp = GameLevelManager.I.Summon!.GetSummonList().Count > 0 || hero.FightComp.BuffData.AttackSpeedBuffVal > 0;
        Assert.True(hasHelp || Health() < before);
    }, window: true);

    [Fact]
    public void The_skill_log_tells_what_a_skill_does() => Play(_ =>
    {
        FieldStage.LineUp(Ferrywoman);
        WaitForWave();
        var hero = FieldStage.HeroOf(Ferrywoman);
        Meet(hero);
        Assert.Empty(Told());

        Game.Fight.Skill.SkillLog.IsOn = true;
        hero.UseActiveSkill(default);
        Stage.Pass(3);
        Assert.Matches(@"^THero \d+ uses skill \d+ \(Active\)( on TMonster \d+)?$", Told()[0]);
        Assert.Contains(Told(), line => line.Contains(" from TMonster "));

        string[] Told() => [.. Stage.Logged.Select(line => line.Text).Where(text => text.Contains("kill "))];
    });

    [Fact]
    public void Summoned_helpers_stand_still_while_there_is_no_enemy() => Play(_ =>
    {
        FieldStage.LineUp(Drover);
        WaitForWave();
        FieldStage.HeroOf(Drover).UseActiveSkill(default);
        Stage.Pass(1);
        var called = GameLevelManager.I.Summon!.GetSummonList();
        Assert.All(called, helper => Assert.Equal(SpriteAnimStateEnum.ANIM_MOVE, helper.AnimComp.AnimState));

        GameLevelManager.I.GetLevel()!.Dispose();
        Stage.Pass(.1f);
        var places = called.Select(helper => helper.WorldPos).ToList();
        Stage.Pass(.5f);

        Assert.All(called, helper => Assert.Equal(SpriteAnimStateEnum.ANIM_STAND, helper.AnimComp.AnimState));
        Assert.Equal(places, called.Select(helper => helper.WorldPos));
    });

    [Fact]
    public void A_hero_walks_to_a_monster_anywhere_and_waits_there_for_the_next() => Play(_ =>
    {
        const float near = 1.2f;
        FieldStage.LineUp(Quarryman);
        WaitForWave();
        var hero = FieldStage.HeroOf(Quarryman);
        Assert.All(Wave(), monster => Assert.True(Vector3.Distance(hero.WorldPos, monster.WorldPos) > 3 * near));

        Battlefield.Until(() => Wave().Any(monster => Vector3.Distance(hero.WorldPos, monster.WorldPos) < near), 15);
        GameLevelManager.I.GetLevel()!.Dispose();
        Stage.Pass(.3f);
        var place = hero.WorldPos;
        Stage.Pass(1);

        Assert.Equal(place, hero.WorldPos);
    });

    [Fact]
    public void A_heros_damage_doesnt_depend_on_how_often_the_last_stage_was_won() => FieldStage.Run(_ =>
    {
        FieldStage.LineUp(Quarryman);
        var hero = FieldStage.HeroOf(Quarryman);
        hero.Data.SetAttribute(SPRITE_ATK, TableSet.Current.Get<CR8HeroLv>(50).Atk[1]);
        int blow = FightManager.GetHeroHurt(hero);

        FieldStage.Levels.CurrGameLevel = 180;

        Assert.Equal(blow, FightManager.GetHeroHurt(hero));
    }, stage: 61);

    [Fact]
    public void A_hero_dropped_in_front_of_a_monster_blocks_it() => Play(_ =>
    {
        FieldStage.LineUp(Quarryman);
        WaitForWave();
        var hero = FieldStage.HeroOf(Quarryman);
        var first = Wave().First();
        var driver = new GameDriver();
        var way = new Vector3(.6f, 0, 0);

        driver.Drag(FieldStage.PositionOf(hero.WorldPos + new Vector3(0, .45f, 0)), FieldStage.PositionOf(first.WorldPos + way));
        Assert.InRange(Vector3.Distance(hero.WorldPos, first.WorldPos), 0, 1.2f);
        Stage.Pass(1.5f);
        var place = first.WorldPos;
        Stage.Pass(1);
        Assert.Equal(place, first.WorldPos);

        // Dragged away, the hero releases the monster.
        driver.Drag(
            FieldStage.PositionOf(hero.WorldPos + new Vector3(0, .45f, 0)), FieldStage.PositionOf(hero.Home with { Z = hero.Home.Z - 5 }));
        Stage.Pass(1);
        Assert.NotEqual(place, first.WorldPos);
    });

    /// <summary>The next visit reuses the sprites of the last one.</summary>
    [Fact]
    public void A_hero_being_dragged_when_a_visit_ended_fights_in_the_next_one() => Play(_ =>
    {
        FieldStage.LineUp(Quarryman);
        var finger = new GameDriver();
        finger.Press(FieldStage.PositionOf(FieldStage.HeroOf(Quarryman).WorldPos + new Vector3(0, .45f, 0)));
        Assert.True(FieldStage.HeroOf(Quarryman).IsDragged);
        FieldVisit.I.End();
        finger.Release();
        FieldVisit.I.Begin();

        WaitForWave();
        Battlefield.Until(() => FieldStage.HeroOf(Quarryman).IsHunting, 2);
    });

    /// <summary>The field is far from the origin of the world.</summary>
    [Fact]
    public void A_bullet_with_a_random_target_lands_inside_the_field() => Stage.Run(() =>
    {
        using var field = new FieldStage(StageNumber, rows: new CR8BulltGroup
        {
            Id = 100, GroupId = 1, BulletType = (int)BulletType.Duration, CastEffects = 1348, Time = 2,
            BornType = 1, PositionOffset = [1, 1],
        });
        FieldStage.LineUp(Fowler);
        WaitForWave();
        FieldStage.HeroOf(Fowler).UseActiveSkill(default);
        Stage.Pass(.2f);

        var effects = Game.Config.GameInstance.EffectRootTran.SceneObject.Children;
        var bullet = Assert.Single(effects, effect => effect.IsActiveInScene && effect.Name.StartsWith("field_arrow"));
        var middle = Game.Map.MapManager.I.MapInfo_!.MapBattleCenter.Position;
        Assert.InRange(Vector3.Distance(middle, bullet.Transform.Position), 0, 1.5f);
    });

    [Fact]
    public void A_fallen_hero_is_back_in_place_for_the_next_level() => Play(_ =>
    {
        FieldStage.LineUp(Ferrywoman);
        WaitForWave();
        var hero = FieldStage.HeroOf(Ferrywoman);
        hero.TakeDamage(int.MaxValue, 1, isCrit: false, shown: 0);
        Stage.Pass(2);
        Assert.True(hero.Data.IsDie);
        Assert.Equal(hero.Home, hero.WorldPos);

        GameLevelManager.I.ResetAllSprite(StageNumber + 1);
        Assert.False(hero.Data.IsDie);
    });

    [Fact]
    public void The_line_up_decides_which_heroes_are_in_the_field() => Play(_ =>
    {
        FieldStage.LineUp(Ferrywoman, Lamplighter);
        FieldStage.LineUp(Lamplighter, Fowler);
        Assert.Equal([Lamplighter, Fowler], Standing());

        // A temporary hero belongs to no player, and leaves when their time is over.
        GameLevelManager.I.Hero!.CreatTemporaryHero(Quarryman, true);
        FieldStage.LineUp(Fowler);
        Assert.Equal([Fowler, Quarryman], Standing());
        Assert.DoesNotContain(HeroGameData.I.GetHaveHeroList(), hero => hero.ModelId == Quarryman);
        GameLevelManager.I.Hero.CreatTemporaryHero(Quarryman, false);
        Assert.Equal([Fowler], Standing());

        // The player's own hero of the same kind stays when the temporary one leaves.
        GameLevelManager.I.Hero.CreatTemporaryHero(Quarryman, true);
        FieldStage.LineUp(Fowler, Quarryman);
        GameLevelManager.I.Hero.CreatTemporaryHero(Quarryman, false);
        Assert.Equal([Fowler, Quarryman], Standing());

        static IEnumerable<int> Standing() => GameLevelManager.I.Hero!.GetHeroList().Select(hero => hero.Data.SpriteId);
    });

    [Fact]
    public void Taps_and_heroes_break_the_ice_that_holds_a_soldier() => Play(_ =>
    {
        var tower = FieldStage.Towers[1];
        var soldier = FieldStage.Place(1, 1, tower);
        Freeze(tower);
        int taps = 0;
        for (; soldier.FightComp.BuffData.IsFrozen; taps++) FieldStage.Tap(tower);
        Assert.Equal(MetaConfig.FreezeMax / MetaConfig.FreezeManualDmg, taps);
        Assert.Equal(soldier.Data, tower.landSoldierData);

        FieldStage.LineUp(Quarryman);
        FightManager.I.StartLevelFight();
        Freeze(tower);
        Battlefield.Until(() => !soldier.FightComp.BuffData.IsFrozen, 7);
    });

    [Fact]
    public void A_single_finger_hint_shows_how_to_break_ice_at_the_first_frozen_soldier() => Play(_ =>
    {
        int[] towers = [1, 3, 4];
        foreach (int tower in towers)
        {
            FieldStage.Place(1, 1, FieldStage.Towers[tower]);
            Freeze(FieldStage.Towers[tower]);
        }

        Assert.Equal([1], TowersWithFinger());

        FieldStage.Tap(FieldStage.Towers[1]);
        Assert.Empty(TowersWithFinger());
        Break(1);
        Assert.Equal([3], TowersWithFinger());
        Break(4);
        Assert.Equal([3], TowersWithFinger());

        IEnumerable<int> TowersWithFinger() => towers.Where(tower =>
            SoldierOn(tower).sceneObject.FindBelow<IceBlock>() is { finger.IsActiveInScene: true });

        static void Break(int tower)
        {
            var buffs = SoldierOn(tower).FightComp.BuffData;
            buffs.RemoveBuff(buffs.FindBuff(Ice)!);
        }

        static TSoldier SoldierOn(int tower) => FieldStage.Soldiers.GetSoldierDataByID(FieldStage.Towers[tower].landSoldierData!.Id)!;
    });

    [Fact]
    public void A_soldier_who_leaves_the_tower_in_time_isnt_frozen() => Play(_ =>
    {
        WaitForWave();
        var skills = Wave().First().FightComp.SkillData;
        skills.UpdateSkillInfo(IcyBlow);
        var icyBlow = skills.GetSkills(Game.Fight.Skill.SkillTriggerModeEnum.NONE)![1];
        var quick = FieldStage.Place(1, 1, FieldStage.Towers[1]);
        var slow = FieldStage.Place(1, 1, FieldStage.Towers[3]);
        skills.UseSkill(icyBlow, quick);
        FieldStage.Drag(FieldStage.Towers[1], FieldStage.Waiting.First());
        Stage.Pass(.5f);
        skills.UseSkill(icyBlow, slow);
        Stage.Pass(.5f);
        Assert.False(quick.FightComp.BuffData.IsFrozen);
        Assert.True(slow.FightComp.BuffData.IsFrozen);
    });

    [Fact]
    public void Field_visits_leave_no_objects_behind()
    {
        int[] rows = [.. Heroes.Select(row => row.Data.Item2)];
        Play(_ =>
        {
            FieldVisit.I.End();
            Stage.Step();
            List<string> left = [];
            for (int visit = 0; visit < 100; visit++)
            {
                FieldVisit.I.Begin();
                FieldStage.LineUp([.. Enumerable.Range(0, 4).Select(place => rows[(visit * 4 + place) % rows.Length])]);
                WaitForWave();
                foreach (var hero in GameLevelManager.I.Hero!.GetHeroList()) hero.UseActiveSkill(default);
                Stage.Pass(1.5f);
                FieldVisit.I.End();
                Stage.Pass(2.5f);
                left.Add(
                    $"{SpriteManager.I.Counts.Active} actors, {Game.Effect.EffectManager.I.Counts.Active} effects, "
                    + $"{NTimer.Count} timers, {BuffManager.I.Counts.Places} buffs");
            }

            Assert.Single(left.Skip(5).Distinct());
        });
    }

    static void Play(Action<FieldStage> test, bool window = false) => Stage.Run(() =>
    {
        // The monsters are hard to kill, so that none dies by chance while the test checks something else.
        using var field = new FieldStage(StageNumber, rows: new CR8Stage
        {
            Id = 301, Refresh = StageNumber, MonsterID = 1000001, MonsterNum = 5, MonsterHP = 1_000_000, MonsteAtk = 1,
        });
        test(field);
    }, window);

    static void WaitForWave()
    {
        FightManager.I.StartLevelFight();
        Battlefield.Until(() => Wave().Any(), 20);
    }

    static IEnumerable<TMonster> Wave() => SpriteManager.I.Active.OfType<TMonster>().Where(SpriteManager.CanBeHit);

    static int Health() => SpriteManager.I.Active.OfType<TMonster>().Sum(monster => monster.Data.GetAttribute(SPRITE_CURR_HP));

    /// <summary>Moves the wave to the hero rather than the hero to the wave.</summary>
    static void Meet(THero hero)
    {
        foreach (var (place, monster) in Wave().Index())
            monster.MoveComp.Warp(hero.Home + new Vector3(1 + .5f * place, 0, .2f));
        Stage.Pass(.2f);
    }

    static void Freeze(MapLandInfo tower) =>
        FieldStage.Soldiers.GetSoldierDataByID(tower.landSoldierData!.Id)!.FightComp.BuffData.AddBuff(Ice, default, null);
}
