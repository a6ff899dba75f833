using Game.Level;
using Game.Sprite.Fight;
using static Game.Data.GMGameData;
using Facing = Dizi.Game.Sprite.SpriteDirectionEnum;

namespace Client.Tests;

public sealed class FieldTests
{
    /// <summary>At stage 19. Waiting soldiers are listed left of the bar, those on towers right of it.</summary>
    [Theory]
    [InlineData("bow1 bow1 | ", "0 > 1", " bow2 | ")]
    [InlineData("bow1 fire1 | ", "0 > 1", "fire1 bow1 | ")]
    [InlineData("bow1 | ", "0 > 3", "   bow1 | ")]
    [InlineData("bow2 | ", "0 > tower 1", " |  bow2")]
    [InlineData("bow2 |  bow2", "0 > tower 1", " |  bow3")]
    [InlineData("bow2 |  fire1", "0 > tower 1", "fire1 |  bow2")]
    [InlineData("bow10 bow10 | ", "0 > 1", "bow10 bow10 | ")]
    [InlineData("bow1 | ", "0 > 11", "bow1 | ")]
    [InlineData("bow1 | ", "0 > tower 5", "bow1 | ")]
    [InlineData("bow1 | ", "0 > outside", "bow1 | ")]
    [InlineData("bow1 fire1 | ", "0 > market", " fire1 | ")]
    public void Dropping_a_soldier_moves_swaps_merges_or_sells_them_depending_on_the_land(
        string before, string move, string after) => FieldStage.Run(field =>
    {
        LineUp(before);
        string[] ends = move.Split(" > ");
        if (ends[1] == "outside")
            FieldStage.Drag(LandOf(ends[0]), new Vector2(2, 2));
        else
            FieldStage.Drag(LandOf(ends[0]), LandOf(ends[1]));

        Assert.Equal(after, Describe());
        int price = (int)(FieldStage.Soldiers.Opensheet!.TrainMoney * MetaConfig.Seller_Soldier_Money);
        Assert.Equal(ends[1] == "market" ? -price : 0, field.Spent);
    });

    /// <summary>The player sells the soldier while the guide's hand is still showing how to.</summary>
    [Fact]
    public void The_hint_to_sell_isnt_shown_again_after_a_soldier_was_sold() => FieldStage.Run(_ =>
    {
        foreach (var (level, land) in FieldStage.Waiting.Where(land => land.landStatusType != MapLandStatusType.LOCK).Index())
            FieldStage.Place(1, level + 1, land);
        FieldStage.Soldiers.CreateSoldier();
        Stage.Pass(.5f);
        Assert.True(UIGuid.HaveWakeGuid());

        FieldStage.Drag(LandOf("0"), LandOf("market"));
        Assert.False(LandOf("0").IsHaveSoldier());
        Assert.False(UIGuid.HaveWakeGuid());

        FieldStage.Place(1, 1, LandOf("0"));
        FieldStage.Soldiers.CreateSoldier();
        Stage.Pass(.5f);
        Assert.False(UIGuid.HaveWakeGuid());
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_egg_reacts_only_if_the_finger_is_lifted_over_it(bool slidesOff) => FieldStage.Run(_ =>
    {
        var egg = Game.Config.GameInstance.Home!.SceneObject.Get<Game.Map.MapHomeDragon>().whole.Transform;
        var finger = new GameDriver();

        finger.Press(FieldStage.PositionOf(egg.Position + new Vector3(0, .4f, 0)));
        Stage.Pass(.1f);
        Assert.Equal(1, egg.LocalScale.X);
        if (slidesOff) finger.MoveTo(new(2, 2));
        finger.Release();
        Stage.Pass(.1f);

        Assert.Equal(!slidesOff, egg.LocalScale.X > 1);
    });

    [Fact]
    public void A_soldier_can_be_made_to_look_at_the_mouse() => FieldStage.Run(_ =>
    {
        MapLandInfo[] lands = [.. FieldStage.Waiting];
        var soldier = FieldStage.Place(1, 1, lands[2]);
        Game.Sprite.SoldierDebug.Switch();
        Assert.Equal((Facing.E, Facing.W), (FacingAt(lands[4]), FacingAt(lands[0])));

        Game.Sprite.SoldierDebug.Switch();
        Assert.Equal(Facing.W, FacingAt(lands[4]));

        Facing FacingAt(MapLandInfo land)
        {
            FieldStage.Tap(land);
            Stage.Step();
            return soldier.AnimComp.AnimDirection;
        }
    });

    [Theory]
    [InlineData(20310, 1, 1)]
    [InlineData(20410, 0, 3)]
    [InlineData(20610, 5, 5)]
    public void The_castskill_command_casts_any_skill_repeatedly(int skill, int bullets, int hitBoxes) => FieldStage.Run(_ =>
    {
        GameSimulation.Cast(skill);
        Assert.Equal(0, HitBoxMgr.I.Count);

        FieldStage.LineUp(1005001);
        RunLine($"castskill {skill}");
        Stage.Pass(.4f);
        Testing.Tour.Add($"try-skill-{skill}");
        Assert.Equal((bullets, hitBoxes), (BulletMgr.I.Count, HitBoxMgr.I.Count));

        Stage.Pass(3);
        Assert.Equal(0, BulletMgr.I.Count + HitBoxMgr.I.Count);
        new GameDriver().Type(" ");
        Stage.Pass(.4f);
        Assert.Equal((bullets, hitBoxes), (BulletMgr.I.Count, HitBoxMgr.I.Count));
    }, window: true);

    [Fact]
    public void The_mark_stays_on_the_last_land_while_a_soldier_is_held_over_the_market() => FieldStage.Run(_ =>
    {
        var finger = new GameDriver();
        FieldStage.Place(1, 1, LandOf("0"));
        FieldStage.Hold(LandOf("0"));
        finger.MoveTo(FieldStage.PositionOf(LandOf("1")));
        var mark = Effects().Single(effect => effect.Name.StartsWith("field_chosen"));

        // The path there crosses other lands.
        finger.MoveTo(FieldStage.PositionOf(LandOf("market")));
        Assert.True(mark.IsActiveInScene);
        Assert.Contains(FieldStage.Waiting, land => land.GetLandPos() == mark.Transform.Position);
        Assert.True(Game.Config.GameInstance.DestroyEnterEffect!.Active);

        finger.MoveTo(new(2, 2));
        Assert.False(mark.IsActiveInScene);
        FieldStage.LetGo();
    });

    [Fact]
    public void Automatic_merging_ignores_the_soldier_being_dragged() => FieldStage.Run(_ =>
    {
        LineUp("bow1 bow1 bow1 | ");
        FieldStage.Hold(LandOf("0"));
        AutoMergeGameData.I.Begin();
        Stage.Pass(2);
        Assert.Equal(2, FieldStage.Soldiers.All.Count);

        FieldStage.LetGo();
        Stage.Pass(2);
        Assert.Contains("bow1", Describe());
    });

    [Fact]
    public void With_a_month_card_the_best_waiting_soldier_of_the_same_kind_moves_to_the_tower() => FieldStage.Run(_ =>
    {
        LineUp("bow2 fire9 bow5 bow3 |  bow1");
        MonthCardMgr.I.InitData();
        TestClient.Hear(new MonthCardNtf { cards = [new() { id = 1, invalidTime = GameTime.Time / 1000 + 60 }] });
        AutoMergeGameData.I.Begin();
        Stage.Until(() => !Describe().EndsWith("bow1"));
        Assert.Equal("bow2 fire9 bow1 bow3 |  bow5", Describe());
    });

    [Fact]
    public void A_soldier_being_dragged_doesnt_shoot() => FieldStage.Run(_ =>
    {
        var archer = FieldStage.Place(1, 1, FieldStage.Towers[1]);
        var target = FieldStage.Place(1, 1, FieldStage.Towers[3]);
        Shoot(archer, target);
        FieldStage.Hold(FieldStage.Towers[1]);
        for (int frame = 0; frame < 30; frame++)
        {
            Stage.Step();
            Assert.Empty(Shots());
        }

        FieldStage.LetGo();
        Shoot(archer, target);
        Stage.Until(() => Shots().Any());
    });

    /// <summary>The next visit reuses the sprites of the last one.</summary>
    [Fact]
    public void A_soldier_being_dragged_when_a_visit_ended_shoots_in_the_next_one() => FieldStage.Run(_ =>
    {
        FieldStage.Place(1, 1, LandOf("0"));
        FieldStage.Hold(LandOf("0"));
        FieldVisit.I.End();
        FieldStage.LetGo();
        FieldVisit.I.Begin();

        FieldStage.Place(1, 1, LandOf("0"));
        FieldStage.Tap(FieldStage.Towers[1]);
        Assert.True(FieldStage.Towers[1].IsHaveSoldier());
        Battlefield.Until(() => Shots().Any(), 20);
    });

    [Fact]
    public void Picking_up_a_soldier_removes_their_buffs() => FieldStage.Run(_ =>
    {
        const int Haste = 507;
        var archer = FieldStage.Place(1, 1, FieldStage.Towers[1]);
        archer.FightComp.BuffData.AddBuff(Haste, default, null);
        Stage.Pass(.5f);
        Assert.Equal(1, archer.FightComp.BuffData.Count);

        FieldStage.Hold(FieldStage.Towers[1]);
        Stage.Step();
        Assert.Equal(0, archer.FightComp.BuffData.Count);
        FieldStage.LetGo();
    });

    /// <summary>Offset from the soldier's feet, as seen on the screen: 1 is right or above, -1 is left.</summary>
    [Theory]
    [InlineData(Facing.N, 0, 1)]
    [InlineData(Facing.NE, 1, 1)]
    [InlineData(Facing.E, 1, 1)]
    [InlineData(Facing.SE, 1, 0)]
    [InlineData(Facing.S, 0, 0)]
    [InlineData(Facing.SW, -1, 0)]
    [InlineData(Facing.W, -1, 1)]
    public void A_shot_starts_at_the_soldiers_weapon(Facing facing, int right, int up) => Stage.Run(() =>
    {
        var slowArrow = new CR8Effects { Id = 1301, EffectsStr = "Effects/bullet_arrow.template", EffectsSpeed = .001f, EffectsTime = 2 };
        using var field = new FieldStage(rows: slowArrow);
        var soldier = FieldStage.Place(1, 1, FieldStage.Towers[1]);
        soldier.AnimComp.AnimDirection = facing;
        Shoot(soldier, FieldStage.Place(1, 1, FieldStage.Towers[3]));
        Stage.Until(() => Shots().Any());

        var view = Game.Config.GameInstance.MainCameraTran!;
        var way = Shots().First().Transform.Position - soldier.WorldPos;
        Assert.Equal((right, up), (Side(Vector3.Dot(way, view.Right)), Side(Vector3.Dot(way, view.Up))));

        static int Side(float distance) => Math.Abs(distance) < .15f ? 0 : Math.Sign(distance);
    });

    [Fact]
    public void The_same_seed_produces_the_same_visit()
    {
        string first = Play();
        Assert.StartsWith("30 won, 31 won, 32 won, 33 won", first);
        Assert.Equal(first, Play());

        static string Play()
        {
            string result = "";
            FieldStage.Run(_ =>
            {
                var player = new FieldPlayer(seed: 7);
                player.PlayVisit();
                result = $"{string.Join(", ", player.Fights.Select(fight => $"{fight.Level} {(fight.IsWon ? "won" : "lost")}"))}"
                    + $" after {Clock.Time} s, {CurrencyGameData.I.TotalGold} gold";
            }, stage: 30);
            return result;
        }
    }

    [Fact]
    public void Later_visits_reuse_the_objects_of_the_first_ones() => FieldStage.Run(_ =>
    {
        var made = new List<int>();
        for (int i = 0; i < 40; i++)
        {
            FieldVisit.I.Begin();
            new FieldPlayer(seed: 7).PlayVisit();
            FieldVisit.I.End();
            Stage.Pass(5);
            var sprites = Game.Sprite.SpriteManager.I.Counts;
            var effects = Game.Effect.EffectManager.I.Counts;
            Assert.Equal(0, sprites.Active);
            made.Add(sprites.Idle + effects.Active + effects.Idle);
        }

        // Sprites and effects are pooled, so their number depends on the busiest moment of all visits so far.
        Assert.InRange(made[^1], 1, made[0] * 1.5);
    }, stage: 30);

    [Fact]
    public void Every_level_sends_monsters_that_can_walk_and_carry_gold() => FieldStage.Run(_ =>
    {
        List<string> broken = [];
        for (int level = 0; level < 200; level++)
        {
            GameLevelManager.I.ResetAllSprite(level);
            var monsters = Game.Sprite.SpriteManager.I.Active.OfType<Game.Sprite.TMonster>().ToList();
            if (monsters is [] || !monsters.TrueForAll(IsIntact)) broken.Add($"{level}");
        }

        Assert.Empty(broken);

        static bool IsIntact(Game.Sprite.TMonster monster)
        {
            monster.StartMove();
            return monster.MoveComp is { IsCanMove: true, Speed: > 0 } && monster.HpRatio == 1 && monster.Figure != null
                && monster.Data.GetAttribute(Game.Sprite.SpriteConfig.SPRITE_CURR_HP) > 0
                && monster.Data.GetAttribute(Game.Sprite.SpriteConfig.SPRITE_MONSTER_MONEY) > 0;
        }
    });

    /// <summary>The death effect of a monster outlasts the level, while its sprite is already reused in the next one.</summary>
    [Fact]
    public void Fallen_monsters_remove_no_monster_of_the_next_level() => FieldStage.Run(_ =>
    {
        FightManager.I.StartLevelFight();
        Stage.Pass(4);
        foreach (var monster in Monsters()) monster.StateComp.Die(false);
        Stage.Pass(1);

        GameLevelManager.I.ResetAllSprite(FieldStage.Levels.FieldLevel);
        int sent = Monsters().Count;
        Stage.Pass(3);
        Assert.Equal((10, 10), (sent, Monsters().Count));

        static List<Game.Sprite.TMonster> Monsters() => [.. Game.Sprite.SpriteManager.I.Active.OfType<Game.Sprite.TMonster>()];
    });

    /// <summary>The sprite of the last monster is reused in the next level within the same frame.</summary>
    [Fact]
    public void Each_monster_leaves_its_gold_where_it_falls() => FieldStage.Run(_ =>
    {
        FightManager.I.StartLevelFight();
        Stage.Pass(4);
        List<(Vector3 Place, int Gold)> fallen = [], flown = [];
        EventMgr.RegisterEvent(TEventType.Gold_Fly, (Vector3 place, int gold) => flown.Add((place, gold)), fallen);
        foreach (var monster in Game.Sprite.SpriteManager.I.Active.OfType<Game.Sprite.TMonster>().ToList())
        {
            fallen.Add((monster.HitPoint, monster.Data.GetAttribute(Game.Sprite.SpriteConfig.SPRITE_MONSTER_MONEY)));
            monster.FightComp.Seckill();
        }

        EventMgr.UnregisterEvent(fallen);
        Assert.True(FightManager.I.IsFightEnd);
        Assert.Equal(fallen, flown);
    });

    /// <inheritdoc cref="Each_monster_leaves_its_gold_where_it_falls"/>
    [Fact]
    public void No_arrow_follows_a_fallen_monster_into_the_next_level() => FieldStage.Run(_ =>
    {
        foreach (var tower in FieldStage.Towers.Take(5)) FieldStage.Place(1, 1, tower);
        FightManager.I.StartLevelFight();
        Stage.Until(() => Shots().Count() > 1);

        // The next arrow that hits ends the level.
        var monsters = Game.Sprite.SpriteManager.I.Active.OfType<Game.Sprite.TMonster>().ToList();
        var last = Game.Sprite.SpriteManager.I.FindAllEnemies()[0];
        last.Data.SetAttribute(Game.Sprite.SpriteConfig.SPRITE_CURR_HP, 1);
        foreach (var monster in monsters.Where(monster => monster != last)) monster.FightComp.Seckill();
        var place = last.WorldPos;
        Stage.Until(() =>
        {
            if (!FightManager.I.IsFightEnd) place = last.WorldPos;
            return FightManager.I.IsFightEnd;
        });

        Assert.Empty(Shots());
        var hit = Effects().First(effect => effect.Name.Contains("box_hit"));
        Assert.InRange(Vector3.Distance(place, hit.Transform.Position), 0, 1.5f);
    });

    [Fact]
    public void The_level_is_lost_if_the_last_monster_to_get_through_is_an_advert_guest() => FieldStage.Run(_ =>
    {
        int level = FieldStage.Levels.FieldLevel;
        FightManager.I.StartLevelFight();
        AdEventGameData.I.Cfg = TableSet.Current.Get<CEvents>(102001);
        AdEventGameMgr.I.SummonCoinEnemy(1);
        var monsters = Game.Sprite.SpriteManager.I.Active.OfType<Game.Sprite.TMonster>().ToList();
        foreach (var monster in monsters.Where(monster => !monster.Data.IsAdEventMonster))
            monster.FightComp.Seckill();

        FightManager.I.MonsterArrivedLevelEnd(monsters.Find(monster => monster.Data.IsAdEventMonster)!);
        Assert.True(FightManager.I.IsFightEnd);
        Assert.Equal(level, FieldStage.Levels.FieldLevel);
    });

    [Fact]
    public void A_locked_land_says_when_it_opens() => FieldStage.Run(_ =>
    {
        FieldStage.Tap(LandOf("tower 5"));
        var panel = WndMgr.Get<UnLockTipsPanel>()!;
        Stage.Until(() => panel.IsShow);
        Assert.Contains(
            $"{Game.Config.MetaConfig.TowerIDUnlockLevel[^1] - 1}", panel.sceneObject.Get<Text>("Root/Active/TowerTips/Sheet/Text").Value);
        Testing.Tour.Add("merge-field-locked");
    }, window: true);

    [Fact]
    public void The_field_uses_the_skin_the_player_has_chosen() => FieldStage.Run(_ =>
    {
        foreach (var (skin, land) in new[] { (1061, 5), (401, 9), (301, 11) })
        {
            ShopSkinMgr.I.SetInternerSkin(skin);
            Assert.Equal(land, Game.Map.MapManager.I.MapInfo_!.scenery.ShownLand);
            Stage.Pass(.2f);
            Testing.Tour.Add($"merge-field-{land}");
        }
    }, window: true);

    [Fact]
    public void A_skin_can_replace_the_pictures_of_lands_and_towers() => Stage.Run(() =>
    {
        const int Plain = 201, Dressed = 1061;
        using var field = new FieldStage(rows: new CR8Sence { Id = Dressed, Mark = -1, Show = 1, Zone2 = 1711022, Zone4 = 1711023 });
        string own = Pictures();
        ShopSkinMgr.I.SetInternerSkin(Dressed);
        string dressed = Pictures();
        ShopSkinMgr.I.SetInternerSkin(Plain);

        Assert.Equal(own, Pictures());
        Assert.NotEqual(dressed, own);

        static string Pictures() => string.Join(' ', new[] { FieldStage.Waiting.First(), FieldStage.Towers[0] }.Select(land =>
        {
            var picture = land.landTran!.SceneObject.Children[0].FindBelow<SpriteRenderer>()!.Picture!;
            Assert.NotEqual(Picture.Missing, picture);
            return picture.GetHashCode();
        }));
    });

    [Fact]
    public void Tour() => FieldStage.Run(_ =>
    {
        foreach (int kind in new[] { 1, 2, 1, 1, 2 })
            FieldStage.Place(kind, 1, FieldStage.Waiting.First(land => !land.IsHaveSoldier()));
        FieldStage.Place(1, 3, FieldStage.Towers[1]);
        FieldStage.Place(2, 2, FieldStage.Towers[3]);
        FightManager.I.StartLevelFight();
        Stage.Pass(12);
        Testing.Tour.Add("merge-field-fight");
    }, window: true);

    static IEnumerable<SceneObject> Effects() =>
        Game.Config.GameInstance.EffectRootTran.SceneObject.Children.Where(effect => effect.IsActiveInScene);

    static IEnumerable<SceneObject> Shots() =>
        Effects().Where(effect => effect.Find<Game.Effect.TSEffect1>() is { IsFly: true, Enabled: true });

    static void Shoot(Game.Sprite.TSoldier archer, Game.Sprite.TActor target)
    {
        var skills = archer.FightComp.SkillData;
        skills.UseSkill(skills.PlainAttack, target);
    }

    static void LineUp(string rows)
    {
        string[] halves = rows.Split(" | ");
        Place(halves[0], [.. FieldStage.Waiting]);
        Place(halves[1], [.. FieldStage.Towers]);

        static void Place(string row, MapLandInfo[] lands)
        {
            foreach (var (word, land) in row.Split(' ').Zip(lands))
            {
                if (word != "")
                    FieldStage.Place(word[0] == 'b' ? 1 : 2, int.Parse(word.TrimStart([.. "bowfire"])), land);
            }
        }
    }

    static string Describe()
    {
        return $"{Row(FieldStage.Waiting)} | {Row(FieldStage.Towers)}";

        static string Row(IEnumerable<MapLandInfo> lands) =>
            string.Join(' ', lands.Select(land =>
                land.landSoldierData is { } data ? $"{(data.SpriteSubType == 1 ? "bow" : "fire")}{data.Level}" : "")).TrimEnd();
    }

    static MapLandInfo LandOf(string name) =>
        name == "market" ? MapGameData.I.SharkLandInfo
        : name.StartsWith("tower") ? FieldStage.Towers[int.Parse(name[6..])]
        : FieldStage.Waiting.ElementAt(int.Parse(name));
}
