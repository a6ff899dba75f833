namespace Client.Tests;

public sealed class RallyLevelTests
{
    /// <summary>The sixth chapter of the chronicle unlocks level 3. The first servers have all levels from the start.</summary>
    [Theory]
    [InlineData(9, 5, 1)]
    [InlineData(9, 6, 3)]
    [InlineData(2, 1, 5)]
    public void The_chronicle_unlocks_the_levels_of_rallies(int server, int chapters, int level) => WindowStage.Run(_ =>
    {
        LoginMgr.I.loginData.serverid = server;
        WorldSituationMgr.I.InitData();
        var begun = Enumerable.Range(1, chapters).Select(id => new ServerHistory { ServerHistotyCfgId = id, ServerHistoryStatus = 1 });
        TestClient.Hear(new GetServerHistoryAck { infos = [.. begun] });

        Assert.Equal(level, WorldSituationMgr.I.GetCurMaxBossLv());
    });
}
