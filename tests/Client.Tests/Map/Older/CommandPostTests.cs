namespace Client.Tests;

/// <summary>The list of rallies in the command post.</summary>
public sealed class CommandPostTests
{
    static Rally Of(long id, RallyState state, int members, long left = 90_000) => new()
    {
        rallyTroopID = id,
        rallyState = state,
        rallyMaxNum = 900,
        unionNickName = "OAK",
        rallyBeginTS = GameTime.Time - 60_000,
        rallyStateEndTS = GameTime.Time + left,
        rallyCoord = new() { X = 10_000, Z = 20_000 },
        playerCity =
            new() { name = "Comfrey", unionNickName = "SALT", cityLevel = 7, avatarCfgID = 1, coord = new() { X = 40_500, Z = 50_900 } },
        troops =
        [
            .. Enumerable.Range(0, members).Select(place => new RallyTroopDetail
            {
                troopID = id * 10 + place, ownerID = place + 1, name = place == 0 ? "Marigold" : "Tamsin", cityLevel = 5, avatarCfgID = 1,
                soldiers = new() { [10001] = 120, [20002] = 80 }, marchingBeginTs = GameTime.Time - 30_000,
                marchingEndTS = GameTime.Time + place * 30_000,
            }),
        ],
    };

    static void Tell(params List<Rally> rallies) => MessageMgr.Notify(typeof(RallyListAck), new RallyListAck { rally = rallies });

    [Fact]
    public void The_list_grows_and_shrinks_with_the_rallies() => WindowStage.Run(stage =>
    {
        RallyGameData.I.Init();
        var window = stage.OpenWindow<UIAllianceCommandPost>(new UIAllianceCommandPost.MenuData());
        Assert.True(stage.IsShown("Main/NoRallyTips"));

        Tell(Of(1, RallyStateReady, 1), Of(2, RallyStateWaiting, 2), Of(3, RallyStateReady, 5));
        stage.Settle();
        Assert.False(stage.IsShown("Main/NoRallyTips"));

        // A rally that waits for its last members can't be joined, nor can a full one.
        Assert.Equal([true, false, false], RowsOf(window).Select(row => row.Child("Header/Buttons/BtnJoin").Active));
        Assert.Equal(
            ["[OAK] Marigold", "[SALT] Comfrey", "X:40 Y:50"], Texts(stage, "HeadIcon1/Name", "HeadIcon2/Name", "HeadIcon2/ButtonPos"));

        Tell(Of(3, RallyStateMarching, 5, left: -1));
        stage.Settle();
        Assert.Equal([LocalizationMgr.Get("UNION_status_fighting")], Texts(stage, "ProgressBar/Txt"));
        Assert.Single(RowsOf(window));
    });

    [Fact]
    public void Tour_of_the_command_post() => WindowStage.Picture("command-post", stage =>
    {
        RallyGameData.I.Init();
        Tell(Of(1, RallyStateReady, 2), Of(2, RallyStateWaiting, 1));
        stage.OpenWindow<UIAllianceCommandPost>(new UIAllianceCommandPost.MenuData());
    });

    static IEnumerable<SceneObject> RowsOf(UIAllianceCommandPost window) =>
        window.sceneObject.Child("CentreOther/Animation/Main/ScrollRect/Container").Children.Where(row => row.Active);

    static List<string> Texts(WindowStage stage, params string[] paths) =>
        [.. paths.Select(path => stage.All("Header")[0].Get<Text>(path).Value)];
}
