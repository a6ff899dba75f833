namespace Client.Tests;

public class BattleRecordTests
{
    [Fact]
    public void Ongoing_attacks_on_players_and_on_areas_look_alike() => WindowStage.Run(stage =>
    {
        stage.OpenLayer<UIRallyList>();
        MessageMgr.Notify(typeof(PvpInfoAck), new PvpInfoAck
        {
            pi = [new() { isAtk = true, timestamp = 2000 }],
            di = [new() { isAtk = true, timestamp = 1000, draNestCfgId = 3 }],
        });
        stage.Click("Root/Tab/tabs/tab2");
        stage.Settle();

        Assert.Equal(2, stage.All("winBG").Count(victory => victory.IsActiveInScene));
    });

    /// <summary>The client has no map data of the area, and the record of a rally only contains the name key of its target.</summary>
    [Fact]
    public void Areas_and_monsters_have_their_names_and_pictures_beside_the_outcome() => WindowStage.Run(stage =>
    {
        AllianceWarRecordGameData.I.PvdRecordList.Add(new() { status = PvpStatusFinish, timestamp = 3000, draNestCfgId = 3 });
        stage.OpenPanel<UIRallyListBattleRecordPanel>();
        MessageMgr.Notify(typeof(RallyHistoryAck), new RallyHistoryAck
        {
            historyEntities =
            [
                new() { timestamp = 2000, isWin = true, hostileHead = new() { name = "Monster_golem_name" } },
                new() { timestamp = 1000, hostileHead = new() { name = "Monster_iron_boar_name" } },
            ],
        });
        stage.Settle();

        Assert.Equal(["Lv.2 Salt Steps", "Thunder golem", "Iron boar"], stage.All("name_defender").Select(name => name.Get<Text>().Value));
        Assert.Equal(["Defeat", "Victory", "Defeat"], stage.All("Outcome").Select(outcome => outcome.Get<Text>().Value));
        Assert.Equal(3, stage.All("rightDragonNestIcon").Select(picture => picture.Get<Image>().Picture).Distinct().Count());
    });
}
