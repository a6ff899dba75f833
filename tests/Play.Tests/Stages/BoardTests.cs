using Dizi;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using static Testing.Field;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Testing;

public sealed class BoardTests
{
    const int Bowmen = 102001, Shields = 101001;

    [Theory]
    [InlineData(1, 2, new long[] { 0, Bowmen + 1, Shields, 0 })] // merges
    [InlineData(1, 3, new long[] { Shields, Bowmen, Bowmen, 0 })] // swaps
    [InlineData(1, 4, new long[] { 0, Bowmen, Shields, Bowmen })] // moves
    [InlineData(1, 8, new long[] { Bowmen, Bowmen, Shields, 0 })] // a locked cell
    [InlineData(4, 1, new long[] { Bowmen, Bowmen, Shields, 0 })] // no soldier to lift
    public void A_drag_changes_the_board_in_the_same_way_on_client_and_server(int from, int to, long[] expected) => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open();
        field.Place((1, Bowmen), (2, Bowmen), (3, Shields));

        field.Drag(from, to);

        Assert.Equal(expected, ClientCamp.GetFormation()[1..5].Select(cell => cell.id));
        Assert.Equal(expected, game.Player.Camp.Cells[1..5]);
        Assert.Equal(expected, ClientCamp.CurrDefaultPos![1..5]);
        foreach (var cell in ClientCamp.GetFormation().Where(cell => cell.armyId != 0))
        {
            Assert.True(cell.formationSceneObject!.IsActiveInScene);
            Assert.All(
                cell.GetMatrixActors(), unit => Assert.InRange(Vector3.Distance(cell.CenterPosition, unit.MoveComp.WorldPos), 0, .5));
        }
    });

    [Theory]
    [InlineData(102010, true)] // needs a later era
    [InlineData(102015, true)]
    [InlineData(Bowmen, false)]
    public void A_merge_that_is_not_allowed_is_not_sent(int armyId, bool screenAllows) => Play.AsNewPlayer(game =>
    {
        var field = new Field(game) { AllowsMerges = screenAllows }.Open();
        field.Place((1, armyId), (2, armyId));

        field.Drag(1, 2);

        Assert.Equal([armyId, armyId], ClientCamp.GetFormation()[1..3].Select(cell => cell.armyId));
        Assert.False(TerrainMgr.I.GetPhalanx(1)!.highlight.Active);
    });

    [Fact]
    public void A_merge_refused_by_the_server_is_undone_by_its_lists() => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open(stage: 4);
        game.Player.Progress.Stage = 1;
        game.Player.Camp.Cells[1] = 0;

        field.Drag(1, 2);

        Assert.Equal([0, Bowmen, Bowmen], ClientCamp.GetFormation()[1..4].Select(cell => cell.armyId));
        Assert.Equal(6, Level.playerArmy.AliveSpriteCount);
    });

    [Fact]
    public void Cards_can_be_moved_between_board_and_bag_and_the_last_unit_stays() => Play.AsNewPlayer(game =>
    {
        new Field(game).Open();
        List<long> returned = [];
        ClientCamp.OnFormationDismiss += (_, unit) => returned.Add(unit);

        Assert.Equal([true, true, false], new[] { 1, 2, 3 }.Select(ClientCamp.FormationToBag).ToArray());
        game.Frames(3);
        Assert.Equal([Bowmen, Bowmen], returned);
        Assert.True(ClientCamp.CanMergeAuto(out _, out _));

        ClientCamp.BagToFormation(Bowmen, 3);
        HeroGameData.I.RandomSoliderReq(1);
        game.Frames(3);
        Assert.Equal((Bowmen + 1, 2, 1), (
            ClientCamp.GetFormation()[3].armyId, ClientCamp.GetFormationCount(), ClientCamp.GetFormationBagSoldierCount()));
        Assert.Equal((1, 20), (HeroGameData.I.GoldNumCha, CurrencyGameData.I.ResGold));
    });

    [Theory]
    [InlineData(0, new[] { Bowmen, Bowmen })] // on the panel itself
    [InlineData(Bowmen, new[] { Bowmen + 1 })]
    [InlineData(Shields, new[] { Bowmen, Bowmen })] // on a card of another kind
    public void A_soldier_dropped_on_the_bag_goes_into_it_and_merges_with_a_matching_one(
        int card, int[] expected) => Play.AsNewPlayer(game =>
    {
        new Field(game).Open();
        ClientCamp.FormationToBag(3);
        Dizi.InputMgr.I.SynthesisCtrl.OperateBag = new Bag(card);

        game.Drag(PositionOf(1), new Vector2(Screen.Width / 2, 20));
        game.Frames(3);

        Assert.Equal(expected, game.Player.Camp.Cards.SelectMany(cards => Enumerable.Repeat(cards.Key, cards.Value)));
        Assert.Equal(0, ClientCamp.GetFormation()[1].armyId);
        Assert.True(TerrainMgr.I.GetPhalanx(1)!.add.Active);
    });

    [Fact]
    public void An_edit_of_the_defence_can_be_undone_and_leaves_the_attack_alone() => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open();
        field.Drag(1, 2);
        ClientCamp.ContextType = BattleformationTp.BftDefense;
        ClientCamp.NeedUndoLocalEdit = true;
        Level.playerArmy.SwitchPlayerArmy(ClientCamp.ContextType);
        game.Frames(3);
        Assert.False(ClientCamp.NeedUndoLocalEdit);

        field.Drag(2, 4);
        Assert.True(ClientCamp.NeedUndoLocalEdit);
        ClientCamp.UndoDefenseFormationEdit();
        game.Frames(3);
        Assert.Equal([0, Bowmen + 1, Bowmen, 0], game.Player.Camp.DefenseCells[1..5]);

        Level.playerArmy.SwitchPlayerArmy(ClientCamp.ContextType = BattleformationTp.BftDefault);
        Assert.Equal([0, Bowmen + 1, Bowmen, 0], ClientCamp.GetFormation()[1..5].Select(cell => cell.armyId));
    });

    [Fact]
    public void A_drag_beside_the_soldiers_tilts_the_camera_up_to_the_view_from_above() => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open();
        var view = FightingCamController.I;
        var camera = GameInstance.MainCameraTran!;

        field.Drag(3, 4);
        Assert.Equal(view.MaxTiltPosition, camera.LocalPosition);

        game.Drag(new Vector2(Screen.Width - 5, 50), new Vector2(5, 50));
        Assert.Equal(view.MaxHeadUpPosition, camera.LocalPosition);
    });

    [Fact]
    public void In_a_wide_window_the_camera_keeps_its_tilt_while_the_player_continues() => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open();
        game.Frames(3);
        game.Resize(1920, 1080);
        game.Seconds(.5f);
        var view = FightingCamController.I;
        var camera = GameInstance.MainCameraTran!;

        game.Drag(new Vector2(900, 50), new Vector2(850, 50));
        game.Seconds(.5f);
        Assert.NotEqual(view.MaxTiltPosition, camera.LocalPosition);

        game.Drag(new Vector2(900, 50), new Vector2(100, 50));
        game.Seconds(.5f);
        Assert.Equal(view.MaxHeadUpPosition, camera.LocalPosition);

        field.Drag(3, 4);
        Assert.Equal(view.MaxHeadUpPosition, camera.LocalPosition);
        Assert.Equal(0, ClientCamp.GetFormation()[3].armyId);
    });

    [Theory]
    [InlineData(3, 24)] // only moves
    [InlineData(3, 1)] // merges at the side
    public void The_first_stage_is_won_and_paid_and_the_next_army_uses_its_own_data(int from, int to) => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open();
        field.Drag(from, to);
        Assert.Equal(BattlePhase.None, Battle.Phase);

        field.StartFight();
        field.FinishFight();

        Assert.True(SceneBattleManager.IsWin);
        Assert.Equal((2, 40 + 3 * 26), (game.Player.Progress.Stage, CurrencyGameData.I.ResGold));

        field.Open(stage: 61);
        var expected = Dizi.Game.Utils.GameLevelUtils.LoadGameLevelFormation(60)!.SelectMany(row => row).Where(id => id > 0);
        Assert.Equal(
            expected.Select(id => GameLevel.GetArmyCfgFromId(id)!.Id), Level.gameLevel.actorList.Select(unit => unit.Data.ArmyTable.Id));
        Assert.All(Level.gameLevel.actorList, unit => Assert.Equal(unit.Data.ArmyTable.EnemyTemplate, unit.LoadComp.currShowModelPath));
        Assert.True(CurrencyGameData.I.PerSoldierRewardGold > 26);
    });

    [Fact]
    public void The_formation_grids_show_both_armies_and_the_enemies_positions() => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open(stage: 12);
        FormationGrids.Switch();
        game.Seconds(3);
        Tour.Add("formation-grids");

        var marks = Scenes.Find("SpriteRoot/Formation grids")!.Get<MeshRenderer>().Mesh!;
        Assert.Equal(PositionsOf(Level.gameLevel.actorList.Select(unit => unit.MoveComp.WorldPos)), PositionsOf(Soldiers()));

        // Each stage has different enemies.
        field.Open(stage: 30);
        game.Frames(2);
        Assert.Equal(PositionsOf(Level.gameLevel.actorList.Select(unit => unit.MoveComp.WorldPos)), PositionsOf(Soldiers()));

        FormationGrids.Switch();
        game.Frames();
        Assert.Null(Scenes.Find("SpriteRoot/Formation grids"));

        IEnumerable<Vector3> Soldiers()
        {
            var corners = marks.Vertices.ToArray();
            var colors = marks.Colors.ToArray();
            return corners.Chunk(8).Where((_, box) => colors[8 * box] == Color.White).Select(box => (box[0] + box[7]) / 2);
        }

        static IEnumerable<string> PositionsOf(IEnumerable<Vector3> places) =>
            places.Select(place => $"{place.X:0.0} {place.Z:0.0}").Order();
    }, window: true);

    [Fact]
    public void The_home_regains_health_for_an_absence_and_then_over_time() => Play.AsNewPlayer(game =>
    {
        var home = HomeGameData.I;

        home.CalculateHomeHp(new GetEggAck { blood = 2, time = Logic.GameTime.Time - 899_000 });

        Assert.Equal(4, home.HomeHp);
        game.Within(2.1f, () => home.HomeHp == 5);
    });

    [Fact]
    public void After_a_night_with_the_laptop_asleep_the_home_is_at_full_health() => Play.AsNewPlayer(game =>
    {
        var home = HomeGameData.I;
        home.CalculateHomeHp(new GetEggAck { blood = 1, time = Logic.GameTime.Time });

        Host.SetDate(Clock.UtcNow.AddHours(8));
        game.Seconds(2);

        Assert.Equal(5, home.HomeHp);
    });

    [Fact]
    public void The_first_point_lost_after_a_long_time_takes_its_full_time_to_regenerate() => Play.AsNewPlayer(game =>
    {
        var home = HomeGameData.I;
        home.CalculateHomeHp(new GetEggAck { blood = 5, time = Logic.GameTime.Time });
        home.RecoverTime -= 3_600_000;

        home.HomeHp--;
        game.Seconds(1.5f);
        Assert.Equal(4, home.HomeHp);
    });

    [Fact]
    public void An_arena_army_faces_the_board_and_leaves_no_objects_behind() => Play.AsNewPlayer(game =>
    {
        new Field(game).Open();
        var army = new PlayerImageArmy();

        army.InitTestPlayerArmy();

        Assert.Equal(9, army.AliveSpriteCount);
        Assert.All(SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active, unit =>
            Assert.True(GameConfig.ValidateBattleAreaPos(unit.MoveComp.WorldPos)));
        Assert.Equal(ClientCamp.GetFormation()[3].CenterPosition.Z, army.armyFormation[3].CenterPosition.Z, .01);
        army.Dispose();
        game.Frames();
        Assert.Empty(GameInstance.ImageSpriteRootTran.SceneObject.Children);
    });

    [Fact]
    public void A_thousand_merges_and_a_hundred_fights_leave_nothing_behind() => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open();
        PlayRounds(10);
        var counts = Census.Take();
        long memory = Census.Memory();

        PlayRounds(90);

        Assert.Equal(counts, Census.Take());
        Assert.InRange(Census.Memory() - memory, long.MinValue, 2_000_000);

        void PlayRounds(int fights)
        {
            for (int fight = 0; fight < fights; fight++)
            {
                for (int merge = 0; merge < 10; merge++)
                {
                    field.Place((2, 102008), (3, 102008));
                    ClientCamp.SynthesisMatrix(2, 3);
                    TerrainMgr.I.ShowMergeAnim(3, 102008, 102009);
                    game.Frames(2);
                }

                field.StartFight();
                Level.playerArmy.SetSpawnFlag(true);
                Level.playerArmy.SpawnRuntimeSolider(Shields);
                field.FinishFight();
                field.Open();
            }

            game.Seconds(10);
            game.Recorder.Clear();
        }
    });

    [Theory]
    [InlineData(4, "meadow")]
    [InlineData(30, "badlands")]
    [InlineData(55, "embers")]
    public void Tour_of_the_field(int stage, string land) => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open(stage);
        game.Grant(Amount.Hero(1005007));
        long hero = game.Player.Heroes.All.Single().heroId;
        int[] kinds = stage < 5 ? [101, 102] : [101, 101, 107, 102, 105, 111, 106];
        var open = ClientCamp.GetFormation().Where(cell => cell.isUnLock && cell.posId % 5 != 4);
        field.Place([.. open.Select(cell => (cell.posId, kinds[cell.posId / 7 % kinds.Length] * 1000L + 1 + stage / 5 + cell.posId % 3))]);
        field.Change((1, Bowmen + stage / 8), (2, Bowmen + stage / 8), (17, hero));
        game.Seconds(4);
        Tour.Add($"field-{land}-board");

        Look(GameConfig.MAIN_CAMERA_FORMATION_POS, GameConfig.MAIN_CAMERA_FORMATION_EULER);
        game.Drag(PositionOf(1), PositionOf(2));
        game.Seconds(.28f);
        Tour.Add($"field-{land}-merge");

        field.StartFight();
        game.Seconds(6);
        Tour.Add($"field-{land}-fight");
    }, window: true);

    /// <summary>A bag that covers everything outside the board, with the given card under the pointer.</summary>
    sealed class Bag(int card) : IFormationOperateBag
    {
        public void OnHovered(TBaseArmyFormation? army) { }
        public void OnBeginCatch(TBaseArmyFormation army) { }
        public bool OnCatching(TBaseArmyFormation army, int lastPos, int curPos) => curPos < 0;
        public void OnCatchCanceled() { }
        public bool AcceptsFreeCells => false;
        public void OnFreeCellClicked() { }

        public void OnPutDown(TBaseArmyFormation army, out bool putBag, out bool recycle, out int armyId, out long id)
        {
            putBag = true;
            recycle = false;
            armyId = card;
            id = card;
        }
    }
}
