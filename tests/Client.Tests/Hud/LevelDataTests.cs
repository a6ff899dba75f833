using UI.UnlockTips;

namespace Client.Tests;

public sealed class LevelDataTests
{
    [Theory]
    [InlineData(0, false, 0)]
    [InlineData(4, true, 3)]
    [InlineData(10, false, 10)]
    [InlineData(11, false, 10)]
    public void A_loss_never_leads_back_to_a_beaten_boss(int stage, bool isBoss, int afterLoss)
    {
        var level = new LevelGameData { CurrGameLevel = stage };

        Assert.Equal((isBoss, afterLoss), (level.IsBossGameLevel, level.PreGameLevel));
    }

    [Fact]
    public void Only_a_change_of_stage_is_announced()
    {
        var level = new LevelGameData();
        List<(int, int)> heard = [];
        level.OnCurLevelChanged += (old, now) => heard.Add((old, now));

        level.CurrGameLevel = 7;
        level.CurrGameLevel = 7;
        level.CurrGameLevel = 8;

        Assert.Equal([(0, 7), (7, 8)], heard);
    }

    [Fact]
    public void The_random_draws_of_a_stage_depend_only_on_its_number() => Stage.Run(() =>
    {
        var random = new RandomGameData();
        var all = TableSet.Current.RandomInts;

        random.ResetSeeds(10_007);

        Assert.Equal([all[all[7] % 10_000], all[(all[7] + 1) % 10_000]], [random.GetBuySoldierRandom(), random.GetBuySoldierRandom()]);
    });

    [Theory]
    [InlineData(200, 210)]
    [InlineData(-20, 0)]
    public void Server_gold_is_adjusted_by_the_running_stage_except_for_flying_coins(long fromServer, long shown) => Stage.Run(() =>
    {
        var adventure = new LAdventure();
        CurrencyGameData.I.FlyingCoin = 0;
        adventure.Process.OnKill(1000, 1, 30);
        adventure.Process.OnSellSoldier(10001, 1, 50);
        adventure.Process.OnBuySoldier(10001, 1, 40);

        adventure.UpdateGold(fromServer);

        Assert.Equal(shown, CurrencyGameData.I.TotalGold);
    });

    [Fact]
    public void Towers_are_locked_and_unlocked_individually() => Stage.Run(() =>
    {
        SceneObject[] towers = [Tower(), Tower(), Tower()];
        var lands = new MapGameData();
        lands.MapTowerInfo.TowerList.AddRange(
            towers.Select((tower, id) => new MapLandInfo(MapLandType.LAND_TOWER, id, tower.Transform)));

        lands.MapTowerInfo.SetTowerUnlockData([0, 0, 0], useAnim: false);
        lands.MapTowerInfo.SetTowerUnlockData([1, 0, 2], useAnim: true);

        var states = lands.MapTowerInfo.TowerList.Select(land => land.landStatusType);
        Assert.Equal([MapLandStatusType.OPEN, MapLandStatusType.LOCK, MapLandStatusType.LOCK], states);
        Assert.Equal([true, false, false], towers.Select(tower => tower.Child("Open").Active));
        Assert.Equal(MapLandType.LAND_TOWER, lands.GetMapType(towers[1]));
        Assert.Equal(MapLandType.LAND_DESTORY, lands.GetMapType(Tower()));

        static SceneObject Tower()
        {
            var tower = new SceneObject("Tower");
            _ = (new SceneObject("Open", tower), new SceneObject("Locked", tower));
            return tower;
        }
    });

    [Theory]
    [InlineData(10, 90)]
    [InlineData(540, 0)]
    [InlineData(1050, -70)]
    [InlineData(1300, -200)]
    public void The_bubble_of_a_locked_land_stays_on_the_screen(float x, float shift) =>
        Assert.Equal(shift, UnLockTipsInfo.ShiftAt(x, 100, 1080));
}
