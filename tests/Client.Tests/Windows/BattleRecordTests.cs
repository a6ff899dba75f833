namespace Client.Tests;

public class BattleRecordTests
{
    /// <summary>The map hasn't told anything of the area, and a rally's record has only the name of its target.</summary>
    [Fact]
    public void Areas_and_monsters_have_their_names_and_pictures() => WindowStage.Run(stage =>
    {
        AllianceWarRecordGameData.I.PvdRecordList.Add(new() { status = PvpStatusFinish, timestamp = 3000, draNestCfgId = 3 });
        stage.OpenPanel<UIRallyListBattleRecordPanel>();
        MessageMgr.Notify(typeof(RallyHistoryAck), new RallyHistoryAck
        {
            historyEntities =
            [
                new() { timestamp = 2000, hostileHead = new() { name = "Monster_golem_name" } },
                new() { timestamp = 1000, hostileHead = new() { name = "Monster_iron_boar_name" } },
            ],
        });
        stage.Settle();

        Assert.Equal(["Lv.2 Salt Steps", "Thunder golem", "Iron boar"], stage.All("name_defender").Select(name => name.Get<Text>().Value));
        Assert.Equal(3, stage.All("rightDragonNestIcon").Select(picture => picture.Get<Image>().Picture).Distinct().Count());
    });
}
