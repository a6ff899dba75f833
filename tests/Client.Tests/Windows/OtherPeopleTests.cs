namespace Client.Tests;

public class OtherPeopleTests
{
    [Fact]
    public void Tour_of_the_head_menu() => WindowStage.Picture("head-menu", stage => stage.OpenDialog<UIPlayerHeadPop>(Menu(chat: true)));

    [Fact]
    public void Tour_of_a_visit() =>
        WindowStage.Picture("visit", stage => stage.OpenPanel<UIPlayerVisit>(new UIPlayerVisitData { playerTargetID = 5 }));

    [Fact]
    public void Tour_of_the_older_details() => WindowStage.Picture("older-details", stage =>
    {
        stage.OpenPanel<UIOtherPlayerInfo>(new UIOtherPlayerInfoData { PlayerID = 5 });
        EventMgr.FireEvent(TEventType.PlayerTargetPlayerBase, new UnifyPlayerInfo
        {
            ID = 5,
            head = new UnifyPlayerHead { name = "Marigold", avatarCfgID = 3 },
            nationalFlag = 3,
            biography = "I keep cattle, and I keep my word. Ask me about shieldbearers.",
            powers = [new Power { val = 1200 }, new Power { val = 900 }],
            killNum = 412,
        });
        EventMgr.FireEvent(
            TEventType.LiveFeedProfile, new GetProfileAck { profile = new Profile { playerID = 5, likeCount = 148, followerCount = 37 } });
        EventMgr.FireEvent(TEventType.OtherStatsInfo, new PlayerCounterAck { playerID = 5 });
        stage.Frames(2);

        Assert.Equal("2100", stage.Text("Power/NumTxt"));
    });

    [Fact]
    public void The_menu_offers_no_friendship_in_a_chat_and_only_the_profile_of_a_stranger_in_a_list() => WindowStage.Run(stage =>
    {
        foreach (var (isChat, hasOwnPicture, rows) in new[] { (true, true, 3), (true, false, 2), (false, true, 1) })
        {
            var menu = stage.OpenDialog<UIPlayerHeadPop>(Menu(isChat, hasOwnPicture));
            Assert.Equal(rows, menu.SceneObject.Get<UIGrid>("chatMenu/menu/bg").MList.Count);
            menu.Close();
            stage.Settle();
        }
    });

    static UIPlayerHeadPopData Menu(bool chat, bool hasOwnPicture = true) => new()
    {
        chat = chat,
        playerData = new UIChat.PrivateChatData
        {
            ID = 5,
            head = new UnifyPlayerHead { name = "Marigold", avatarCfgID = 3, useCustomHead = hasOwnPicture },
        },
    };
}
