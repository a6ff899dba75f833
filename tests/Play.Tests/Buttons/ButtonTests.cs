using static UI.MainMenuConst;

namespace Testing;

/// <summary>
/// Checks that every button reacts. Each day, another walk presses some of them. <c>WALKS="3 17" ./test Play Each_button</c> runs these two
/// walks to the end, and <c>WALKS=all ./test</c> runs all.
/// </summary>
public sealed class ButtonTests
{
    /// <summary>Walks that begin on the road. They differ in stage, window size, alliance, tab and the buttons they press first.</summary>
    const int WalksFromRoad = 30;

    static readonly int countOfWalks = WalksFromRoad + WalkStart.All.Length;

    const int PressesOfADay = 250;

    static readonly string? chosen = Environment.GetEnvironmentVariable("WALKS");

    /// <summary>A walk selected with WALKS runs to its end, or stops after PRESSES=250.</summary>
    static readonly int most = int.TryParse(Environment.GetEnvironmentVariable("PRESSES"), out int given) ? given
        : chosen == null ? PressesOfADay
        : int.MaxValue;

    /// <summary>Buttons that don't react or are covered on purpose.</summary>
    static readonly (string Button, string Reason)[] onPurpose =
    [
        ("UIObjectFly ", "A reward on its way."),
        ("UIDefendGate Root/MenuRoot/Menu/Btn", "The page that is open, while the other is locked."),
        ("/skeletalclick", "A hero who is speaking already."),
        ("/HeroSkeletal", "A hero who is speaking already."),
        ("HeroClick", "A hero who is speaking already."),
        ("UIDragon Root/dragonClick", "The dragon stirs, and so it always does."),
        ("UiMain on Hero content/MenuRoot/Menu/Hero", "The tab that is open."),
        ("UIEra Root/MenuRoot/", "In a wide window all its pages are in sight."),
        ("UIEra Root/up/TopScroll/", "The era that is in the middle already."),
        ("Mask ", "A click beside a letter doesn't throw it away."),
        ("ui1301Mail content/centre_other/content/canvas_list/scroll_view/Viewport/Content/item “",
            "In a wide window the letter is open beside the list."),
        ("UIShopSkin Root/ScrollView1/", "The skin that is chosen."),
        ("UISetLanguagePanel Root/Grid/", "The language that is on."),
        ("UiLoginRoleSwitch ", "The character who is playing."),
        ("UISet Root/BG/Buttom1/FullScreen/Switch", "A test's window has no screen to fill."),
        ("ui4109Widgets #/PlayerAvatar/Root", "It leads to the own city, which is in sight."),
        ("UIHeroUpgradeV2 Root/BG", "Closes what has unfolded over it."),
        ("Item1/Left/Item", "What a pass has to give is claimed by a click on it."),
        ("Item1/Right/Item", "What a pass has to give is claimed by a click on it."),
        ("ui1305Mail content/centre_other/sp_name_di/lab_name", "The chosen receivers lie over the field."),
        ("uiUnionMail content/centre_other/", "The choice of receivers has unfolded over it."),
        ("UIHeroEquipCompoundMain Root/Content/ListBG/", "The recipe that is chosen."),
        ("UIChangeHero Root/Teams/", "The lock of a line-up says what opens it."),
        ("UIRank Root/Content/Personal/Buttom/", "It leads to the own place, which is in sight."),
        ("/TalksBeside/", "The talk that is open."),
        ("/SelectHero/BG", "The choice of heroes has unfolded over it."),
        ("/Input4/Close", "The choice of who may join has unfolded over it."),
        ("(Clone)/CentreOther/Animation/UpgradePanel/Input4/Other/", "The same."),
        ("/IntegrationList/", "A menu has unfolded over it."),
        ("mojiList", "The smileys have unfolded over it."),
        ("/msgMenu/", "The menu of a message has unfolded over it."),
        ("/ContentDetail/Info/", "The sheet about the band has unfolded over it."),
        ("/GoOnBettle/Buttom/SelectedItem", "The chosen hero has unfolded over it."),
        ("/worldLineUp/", "Whoever chooses who marches has the rest of the map's buttons behind that."),
        ("/cont_right_head/", "The own head in the chat only closes a menu."),
        ("/RoomSetting", "The room's settings have unfolded over it."),
        ("MapUnitPlayerTroop ally", "It is marked already. One gives no orders to an ally who rests."),
        ("/cont_input/btn_send says “Write something first”", "What stood there has been sent."),
        ("/UIActivityKingRoadBanner/Tip", "What the chest holds has unfolded over it."),
        ("/SoldierTip", "The next press anywhere takes the tip away."),
        ("/objTipsBG", "A click beside the tips closes them."),
        ("/MainBtns/btns/BG/single", "It makes the arrow over it larger."),
        ("Root/BtnFill “Fill” is refused, but the server grants its LineupQuickEditSoldiers", "Where nobody has room it changes nothing."),
        ("Root/BtnFill “补满” is refused, but the server grants its LineupQuickEditSoldiers", "The same in Chinese."),
        ("/OneKeyTakeOffEquipBtn “Unequip all” is refused, but the server grants its HeroEquipWearQuickly",
            "Who wears nothing has nothing to take off."),
        ("/OneKeyTakeOffEquipBtn “一键卸下” is refused, but the server grants its HeroEquipWearQuickly", "The same in Chinese."),
        ("/OneKeyPutOnEquipBtn “Equip best” is refused, but the server grants its HeroEquipWearQuickly",
            "Who wears the best has nothing to change."),
        ("/OneKeyPutOnEquipBtn “一键装备” is refused, but the server grants its HeroEquipWearQuickly", "The same in Chinese."),
        ("btn_send “Send” is refused, but the server grants its Dealings", "The profile that lies over the letter asks for that."),
        ("UIMainWorldSkinPop Root/Button “In use” is refused, but the server grants its ChangeSkin", "It is worn already."),
        (
            "UIIdleReward Root/Button “Claim” is refused, but the server grants its AutoCollectGet",
            "A moment later something has come together."),
        ("BG/Buttongreen “Use” is refused, but the server grants its UseItem", "The bag lets it be used, too."),
        ("is refused, but the server grants its LineupBuildHero", "One that recovers gets a new leader only in its own window."),
        ("is refused, but the server grants its UnionMemberKickOutSettingInfo", "It only asks what the leader has set."),
        ("cont_input/btn_send is refused, but the server grants its CreateChatRoom", "A room may be opened before anything is said in it."),
        ("cont_input/btn_send_world is refused, but the server grants its CrossChat", "The bottle is paid first, and waits for the words."),
        ("opens ui4105Search(Clone) when UIRoot/UiMain", "The tab is open already, and its second click searches the land."),
        ("opens UILevel when UIRoot/UiMain", "The tab is open already, and its second click leads to the next stage."),
        ("opens UILevel UIGuid when UIRoot/UiMain", "The same, with a guide."),
        ("leads who has left to UIWinRewardGrid", "It shows what he has got."),
        ("leads who has left to UIMarquee", "News come by themselves."),
        ("leads who has left to UIUnionMoveCityTips", "Its bubble waits until the map is in sight."),
        ("opens UISpecialSettlement when", "The fight has ended meanwhile."),
        ("UIMassAutomatic Root/Type/Grid/Item", "Each press chooses anew."),
        ("/Add/ShareBtn says", "The alliance has been called already."),
        ("/HangUp “Auto-play off” says", "It is a switch, and the second press turns it back."),
        ("/AddBtn “Level up” asks again for HeroLvlUpReq", "Each click is another level."),
        ("asks again for WildMapViewReq", "The map only tells where the player looks."),
        ("asks again for HeroShowReq", "It only reads."),
        ("asks again for UnionReq", "It only reads."),
        ("asks again for UnionWarReq", "It only reads."),
        ("asks again for UnionGiftInfoReq", "It only reads."),
        ("asks again for UnifyPlayerInfosReq", "It only reads."),
        ("says “The server isn't answering right now.", "Who waits for eight seconds reads that, whatever he presses."),
        ("asks again for PullCommentsReq", "The second answer isn't taken."),
        ("asks again for RankListReq", "It only reads."),
        ("asks again for DepotOpenReq", "It only reads."),
        ("asks again for MakeRewardReq", "It only reads what a chest would hold."),
        ("its MakeRewardAck brings", "The same: nobody gets that yet."),
    ];

    static readonly int[] stages = [3, 12, 25, 45, 60];
    static readonly string[] tabs = [TRAIN, CITY, HERO, WORLD, ALLIANCE];

    public static TheoryData<int> Walks => chosen switch
    {
        null => [(int)(DateTime.UtcNow - DateTime.UnixEpoch).TotalDays % countOfWalks],
        "all" => [.. Enumerable.Range(0, countOfWalks)],
        _ => [.. chosen.Split(' ').Select(int.Parse)],
    };

    [Theory, Trait("Long", "yes")]
    [MemberData(nameof(Walks))]
    public void Each_button_answers(int number)
    {
        var output = TestContext.Current.TestOutputHelper!;
        var start = WalkStart.All.ElementAtOrDefault(number - WalksFromRoad);
        Play.AtStage(start?.Stage ?? stages[number % stages.Length], game =>
        {
            if (number % 2 == 0) game.Resize(1920, 1080);
            game.SkipGuides();
            game.CloseOffers();
            Fill(game);
            var role = start?.Role ?? (AllianceRole)(number % 3);
            if (game.Player.KnowsAlliances && role != AllianceRole.None)
                Join(game, leads: role == AllianceRole.Leader);
            start?.Prepare(game);
            if (start == null) MainTabs.Switch(tabs[number / 6]);
            game.Seconds(1);

            var walk = new ButtonWalk(game, number, start);
            walk.Go(most);

            output.WriteLine($"{walk.Answers.Count} presses in {walk.Windows.Count} windows: artifacts/buttons-{number}.txt");
            File.WriteAllLines(Path.Combine(Repo.Artifacts, $"buttons-{number}.txt"), walk.Answers);
            var faults = walk.Faults.FindAll(fault => !onPurpose.Any(known => fault.Contains(known.Button, StringComparison.Ordinal)));
            Assert.True(faults is [], $"To press them again: WALKS={number} ./test Play Each_button\n{string.Join('\n', faults)}");
        }, window: true, life: Life.New);
    }

    /// <summary>Gives the player assets to spend and some friends.</summary>
    static void Fill(PlayDriver game)
    {
        var player = game.Player;
        var items = player.Tables.All<CItem>().Select(item => Amount.Item(item.Id, 5));
        game.Feature<AssetFeature>().Grant(player, [Amount.Gold(1_000_000), Amount.Diamonds(20_000), .. items]);
        for (int i = 0; i < 3; i++) player.Friendships.Friends[NeighbourFeature.FirstId + i] = new();
    }

    static void Join(PlayDriver game, bool leads)
    {
        game.JoinAlliance();
        if (leads) game.LeadAlliance();
    }
}
