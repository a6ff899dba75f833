using Game.Config;

namespace LocalServer.Tests;

public class PeopleTests
{
    const long Neighbour = NeighbourFeature.FirstId + 120;

    [Fact]
    public void Every_request_for_player_data_is_answered_for_players_and_neighbours()
    {
        var player = TestPlayer.New();
        var other = player.Another().LogIn();
        other.Player.Head.name = "Marigold";

        foreach (long id in new[] { other.Id, Neighbour })
        {
            var record = Assert.Single(player.Ask(new UnifyPlayerInfosReq { targetIDs = [id, 77] }).infos);
            Assert.Equal(id, record.ID);
            Assert.True(record is { cityLevel: > 0, adventureLevel: > 0, powers: [_, _, _] }, record.head.name);

            string name = record.head.name;
            Assert.Equal(id, player.Ask(new UnifyPlayerInfoReq { targetID = id }).info.ID);
            Assert.Equal(name, player.Ask(new GetPlayerHeadInfoReq { targetID = [id, 77] }).heads[id].head.name);
            Assert.Equal(record.powers.Sum(power => power.val), player.Ask(new PlayerQueryReq { targetId = id }).summary.power);
            Assert.Equal(id, player.Ask(new QueryPlayerReq { name = name.ToUpper() }).result.ID);
            Assert.Equal(id, player.Ask(new QueryPlayerByNameReq { name = name[1..] }).result[0].ID);
        }

        Assert.Equal(ErrCodePlayerNotFound, player.Ask(new PlayerQueryReq { targetId = 77 }).err);
    }

    [Fact]
    public void Only_the_players_own_record_lists_the_total_power_besides_its_parts()
    {
        var player = TestPlayer.New();
        long total = player.Ask(new PlayerInfoReq()).info.unifyInfo.powers.Single(power => power.cfgID == PowerConst.TOTAL_POWER).val;

        var seen = player.Another().LogIn().Ask(new UnifyPlayerInfoReq { targetID = player.Id }).info;

        Assert.True(total > 0);
        Assert.Equal(total, seen.powers.Sum(power => power.val));
    }

    [Fact]
    public void The_name_of_a_neighbour_is_taken()
    {
        var player = TestPlayer.New();
        string name = player.Feature<PeopleFeature>().FindPerson(Neighbour)!.Name;

        player.AssertRefused(new ChangeNameReq { name = name.ToUpper() }, ErrCodePlayerNameAlreadyExist);

        var other = player.Another();
        var auth = other.Ask(new AuthReq { userType = AuthFeature.Anonymous, userName = "other device" });
        var create = new CharacterCreateReq { accountID = auth.accountID, accessToken = auth.accessToken, serverID = 1, name = name };
        Assert.Equal(ErrCodePlayerNameAlreadyExist, other.Ask<LoginAck>(create).errCode);
    }

    [Fact]
    public void Stage_fights_count_in_the_players_record()
    {
        var player = TestPlayer.New();
        Fight(pass: true);
        Fight(pass: false);

        var record = player.Ask(new UnifyPlayerInfoReq { targetID = player.Id }).info;

        Assert.Equal(1, record.winNum);
        Assert.InRange(record.killNum, player.World.Tables.EnemiesBefore(2) + 1, player.World.Tables.EnemiesBefore(3));

        void Fight(bool pass) => player.Send(new AdventureStageFinishReq
        {
            process = new AdventureProcess { pass = pass, curStage = player.Player.Progress.Stage, killNum = { [1] = int.MaxValue } },
        });
    }
}
