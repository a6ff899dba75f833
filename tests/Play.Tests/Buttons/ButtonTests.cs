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

    static readonly int walkCount = WalksFromRoad + WalkStart.All.Length;

    const int PressesPerDay = 250;

    static readonly string? chosen = Environment.GetEnvironmentVariable("WALKS");

    /// <summary>A walk selected with WALKS runs to its end, or stops after PRESSES=250.</summary>
    static readonly int most = int.TryParse(Environment.GetEnvironmentVariable("PRESSES"), out int given) ? given
        : chosen == null ? PressesPerDay
        : int.MaxValue;

    /// <summary>Parts of reports that describe no fault, with the reason. Most contain the path of a button.</summary>
    static readonly (string Button, string Reason)[] intentional =
    [
        ("UIObjectFly ", "A reward in flight."),
        ("UIDefendGate Root/MenuRoot/Menu/Btn", "The current page, while the other is locked."),
        ("/skeletalclick", "The hero is already speaking."),
        ("/HeroSkeletal", "The hero is already speaking."),
        ("HeroClick", "The hero is already speaking."),
        ("UIDragon Root/dragonClick", "The dragon moves, as it always does."),
        ("UiMain on Hero content/MenuRoot/Menu/Hero", "The current tab."),
        ("UIEra Root/MenuRoot/", "All its pages are visible in a wide window."),
        ("UIEra Root/up/TopScroll/", "The era that is already in the middle."),
        ("Mask ", "A click outside a letter doesn't discard it."),
        ("ui1301Mail content/centre_other/content/canvas_list/scroll_view/Viewport/Content/item “",
            "In a wide window, the letter is open next to the list."),
        ("UIShopSkin Root/ScrollView1/", "The selected skin."),
        ("UISetLanguagePanel Root/Grid/", "The current language."),
        ("UiLoginRoleSwitch ", "The current character."),
        ("UISet Root/BG/Buttom1/FullScreen/Switch", "A test's window can't go full screen."),
        ("ui4109Widgets #/PlayerAvatar/Root", "It leads to the player's city, which is already in view."),
        ("UIHeroUpgradeV2 Root/BG", "Closes the panel above it."),
        ("Item1/Left/Item", "Clicking a pass's reward claims it."),
        ("Item1/Right/Item", "Clicking a pass's reward claims it."),
        ("ui1305Mail content/centre_other/sp_name_di/lab_name", "The selected recipients cover the field."),
        ("uiUnionMail content/centre_other/", "Covered by the choice of recipients."),
        ("UIHeroEquipCompoundMain Root/Content/ListBG/", "The selected recipe."),
        ("UIChangeHero Root/Teams/", "The lock of a line-up says what unlocks it."),
        ("UIRank Root/Content/Personal/Buttom/", "It leads to the player's rank, which is already in view."),
        ("/TalksBeside/", "The current conversation."),
        ("/SelectHero/BG", "Covered by the choice of heroes."),
        ("/Input4/Close", "Covered by the choice of who can join."),
        ("(Clone)/CentreOther/Animation/UpgradePanel/Input4/Other/", "The same."),
        ("/IntegrationList/", "Covered by a menu."),
        ("mojiList", "Covered by the emojis."),
        ("/msgMenu/", "Covered by the menu of a message."),
        ("/ContentDetail/Info/", "Covered by the details of the troop."),
        ("/GoOnBettle/Buttom/SelectedItem", "Covered by the selected hero."),
        ("/worldLineUp/", "The choice of line-ups covers the map's other buttons."),
        ("/cont_right_head/", "The player's own avatar in the chat only closes a menu."),
        ("/RoomSetting", "Covered by the room's settings."),
        ("MapUnitPlayerTroop ally", "It is already selected, and an ally's resting troop takes no orders."),
        ("/cont_input/btn_send says “Write something first”", "The text has been sent."),
        ("/UIActivityKingRoadBanner/Tip", "Covered by the contents of the chest."),
        ("/SoldierTip", "The next press anywhere closes the tip."),
        ("/objTipsBG", "A click outside the tips closes them."),
        ("/MainBtns/btns/BG/single", "It enlarges the arrow above it."),
        ("Root/BtnFill “Fill” is refused, but the server grants its LineupQuickEditSoldiers", "It changes nothing if all are full."),
        ("Root/BtnFill “补满” is refused, but the server grants its LineupQuickEditSoldiers", "The same in Chinese."),
        ("/OneKeyTakeOffEquipBtn “Unequip all” is refused, but the server grants its HeroEquipWearQuickly",
            "The hero wears no equipment."),
        ("/OneKeyTakeOffEquipBtn “一键卸下” is refused, but the server grants its HeroEquipWearQuickly", "The same in Chinese."),
        ("/OneKeyPutOnEquipBtn “Equip best” is refused, but the server grants its HeroEquipWearQuickly",
            "The hero already wears the best equipment."),
        ("/OneKeyPutOnEquipBtn “一键装备” is refused, but the server grants its HeroEquipWearQuickly", "The same in Chinese."),
        ("btn_send “Send” is refused, but the server grants its Dealings", "The request comes from the profile above the letter."),
        ("UIMainWorldSkinPop Root/Button “In use” is refused, but the server grants its ChangeSkin", "It is already in use."),
        (
            "UIIdleReward Root/Button “Claim” is refused, but the server grants its AutoCollectGet",
            "There is something to claim a moment later."),
        ("BG/Buttongreen “Use” is refused, but the server grants its UseItem", "It can also be used from the bag."),
        ("is refused, but the server grants its LineupBuildHero", "A recovering line-up only gets a new leader in its own window."),
        ("is refused, but the server grants its UnionMemberKickOutSettingInfo", "It only requests the leader's settings."),
        ("cont_input/btn_send is refused, but the server grants its CreateChatRoom", "A room can be created before anyone writes."),
        ("cont_input/btn_send_world is refused, but the server grants its CrossChat", "The bottle is paid for before the message."),
        ("opens ui4105Search(Clone) when UIRoot/UiMain", "The tab is already open, and its second click opens the search."),
        ("opens UILevel when UIRoot/UiMain", "The tab is already open, and its second click leads to the next stage."),
        ("opens UILevel UIGuid when UIRoot/UiMain", "The same, with a tutorial."),
        ("takes a player who has left to UIWinRewardGrid", "It shows the player's rewards."),
        ("takes a player who has left to UIMarquee", "News appears by itself."),
        ("takes a player who has left to UIUnionMoveCityTips", "Its bubble waits until the map is visible."),
        ("opens UISpecialSettlement when", "The fight has ended in the meantime."),
        ("UIMassAutomatic Root/Type/Grid/Item", "Each press changes the selection."),
        ("/Add/ShareBtn says", "The alliance has already been notified."),
        ("/HangUp “Auto-play off” says", "It is a switch, so the second press turns it off again."),
        ("/AddBtn “Level up” repeats HeroLvlUpReq", "Each click is another level."),
        ("repeats WildMapViewReq", "The map only reports where the player is looking."),
        ("repeats HeroShowReq", "It changes nothing."),
        ("repeats UnionReq", "It changes nothing."),
        ("repeats UnionWarReq", "It changes nothing."),
        ("repeats UnionGiftInfoReq", "It changes nothing."),
        ("repeats UnifyPlayerInfosReq", "It changes nothing."),
        ("says “The server isn't answering right now.", "Shown after eight seconds of waiting, whatever the player presses."),
        ("repeats PullCommentsReq", "The second answer is ignored."),
        ("repeats RankListReq", "It changes nothing."),
        ("repeats DepotOpenReq", "It changes nothing."),
        ("repeats MakeRewardReq", "It only requests the possible contents of a chest."),
        ("its MakeRewardAck brings", "The same: these rewards haven't been granted yet."),
    ];

    static readonly int[] stages = [3, 12, 25, 45, 60];
    static readonly string[] tabs = [TRAIN, CITY, HERO, WORLD, ALLIANCE];

    public static TheoryData<int> Walks => chosen switch
    {
        null => [(int)(DateTime.UtcNow - DateTime.UnixEpoch).TotalDays % walkCount],
        "all" => [.. Enumerable.Range(0, walkCount)],
        _ => [.. chosen.Split(' ').Select(int.Parse)],
    };

    [Theory, Trait("Long", "yes")]
    [MemberData(nameof(Walks))]
    public void Each_button_reacts(int number)
    {
        var output = TestContext.Current.TestOutputHelper!;
        output.WriteLine($"To reproduce: WALKS={number} ./test Play Each_button");
        var start = WalkStart.All.ElementAtOrDefault(number - WalksFromRoad);
        Play.AtStage(start?.Stage ?? stages[number % stages.Length], game =>
        {
            if (number % 2 == 0) game.Resize(1920, 1080);
            game.SkipGuides();
            game.CloseOffers();
            Fill(game);
            var role = start?.Role ?? (AllianceRole)(number % 3);
            if (game.Player.HasUnlockedAlliances && role != AllianceRole.None)
                Join(game, leads: role == AllianceRole.Leader);
            start?.Prepare(game);
            if (start == null) MainTabs.Switch(tabs[number / 6]);
            game.Seconds(1);

            var walk = new ButtonWalk(game, number, start);
            walk.Go(most);

            output.WriteLine($"{walk.Answers.Count} presses in {walk.Windows.Count} windows, see artifacts/buttons-{number}.txt");
            File.WriteAllLines(Path.Combine(Repo.Artifacts, $"buttons-{number}.txt"), walk.Answers);
            var faults = walk.Faults.FindAll(fault => !intentional.Any(known => fault.Contains(known.Button, StringComparison.Ordinal)));
            Assert.True(faults is [], string.Join('\n', faults));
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
