namespace Client.Tests;

public sealed class UnlockRuleTests
{
    [Theory]
    [InlineData(10, 0, 10, 0, false, false)]
    [InlineData(10, 0, 11, 0, false, true)]
    [InlineData(10, 0, 11, 0, true, true)]
    [InlineData(10, 0, 12, 0, true, false)]
    [InlineData(99, 3, 1, 3, false, true)] // an era replaces the other conditions
    [InlineData(0, 3, 50, 2, false, false)]
    [InlineData(0, 3, 50, 4, true, false)]
    public void Stage_and_era_open_a_feature(int askedStage, int askedEra, int stage, int era, bool isFirst, bool isOpen) => Stage.Run(() =>
    {
        Stand(stage, era);
        var row = new CUnlockConfig { Constant = "Well", Level = askedStage, ChapterId = askedEra };

        Assert.Equal(isOpen, MenuOepnUtils.CheckFuncCfgOpenState(row, false, isFirst));
    });

    [Theory]
    [InlineData("Well", 7, 5, 2, 0, "Opens in 1h")]
    [InlineData("Well", 7, 5, 1, 0, "Opens at castle level 5")]
    [InlineData("Well", 7, 1, 1, 0, "Opens after stage 7")]
    [InlineData("Unlock_build_Queue3", 0, 0, 0, 4, "Opens at VIP 4")]
    [InlineData("Draw_ExtraModeOpen", 0, 0, 0, 30, "Opens after 30 draws with gold")]
    [InlineData("union_special_gift_need", 0, 0, 0, 50, null)]
    public void The_first_unmet_unlock_condition_is_explained(string key, int askedStage, int city, int days, int special, string? tip) =>
        WindowStage.Run(stage =>
    {
        Stand(3, 0);
        LPlayer.I.ServFirstOpenTime = GameTime.Time - 47 * TimeSpan.MillisecondsPerHour;
        var row = new CUnlockConfig { Constant = key, Level = askedStage, Hq = city, Servicedays = days, Val = special };

        bool isOpen = MenuOepnUtils.CheckFuncCfgOpenState(row, isShowFalseTips: true, isFirst: false);

        stage.Frames(2);
        Assert.Equal((tip == null, tip), (isOpen, stage.Toast));
    });

    [Fact]
    public void A_feature_without_a_row_is_locked_and_logged() => Stage.Run(() =>
    {
        Assert.False(MenuOepnUtils.CheckFuncOpenState("Well"));
        Assert.Contains("CheckFuncOpenState : Well", Assert.Single(Stage.TakeErrors()));
    });

    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(4, 2, 5)]
    [InlineData(8, 4, 0)]
    public void Eras_unlock_hero_slots(int era, int places, int nextEra) => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Of(new CR8Config { Id = 535, Array = [1, 3, 5, 8] });
        Stand(1, era);

        Assert.Equal((places, nextEra), (MenuOepnUtils.GetFormationUnlockHeroCountAndOutLevel(out int next), next));
    });

    static void Stand(int stage, int era)
    {
        LevelGameData.I.CurrGameLevel = stage;
        TaskGameData.I.EraTaskData = new EraInfo { curID = era };
    }
}
