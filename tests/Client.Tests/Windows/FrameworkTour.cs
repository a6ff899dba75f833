namespace Client.Tests;

public class FrameworkTour
{
    static readonly Dictionary<string, Action<WindowStage>> Stops = new()
    {
        ["message-box"] = stage =>
        {
            UIMsgBox.Push(EMsgBoxType.two, "Skip the wait", "Spend 120 diamonds to skip the wait?",
                isOpenSecondBtn: true, OpenSecondEnum.Gold, new("Cancel"), new("Confirm"));
            stage.WaitFor<UIMsgBox>();
        },
        ["purchase-box"] = stage => stage.OpenPanel<UIMsgPop>(
            new UIMsgPopData
            {
                Title = "More stamina",
                Content = "Spend 50 diamonds on 100 stamina?",
                BtnData = new(ConfigID.VM_Diamond, 50),
            }),
        ["reward-box"] = stage => stage.OpenDialog<UIMsgRewardBox>(new UIMsgRewardBoxData
        {
            tittle = "Welcome back",
            content = "Your city has kept this for you.",
            rewards = [new() { typ = "vm", ID = ConfigID.VM_Gold, val = 1500 }, new() { typ = "vm", ID = ConfigID.VM_Diamond, val = 20 }],
        }),
        ["hint"] = stage => stage.OpenDialog<UIHint>(new UIHintData
        {
            title = "Leave the battle", description = "Your soldiers go home and the stage stays as it was.",
            buttonData = [new("Leave"), new("Stay")],
        }),
        ["gold-lack"] = stage => stage.OpenPanel<UIGoldLack>(),
        ["disconnected"] = stage =>
        {
            UIMsgBox.PushNetDisconnectBox();
            stage.WaitFor<BoxNetDisconnect>();
        },
        ["notice"] = stage => stage.OpenWindow<UINotice>(new UINoticeData { words = "The gate is open." }),
        ["animator"] = stage => stage.OpenPanel<TransitionTests.Curtain>(),
        ["blur"] = stage =>
        {
            stage.OpenTemplate("Samples/Scenery");
            stage.OpenPanel<TransitionTests.Blurring>().GetComponent<Text>("Root/Words")!.Value = "The harvest is in.";
            stage.Frames();
        },
        ["bars"] = stage =>
        {
            SampleBars.Open(stage);
            stage.Click("Tabs/Heroes");
            stage.Settle();
        },
        ["recipes"] = stage =>
        {
            RecipeTests.StartAll(stage);
            stage.Frames(3);
        },
        ["input-box"] = stage => stage.OpenDialog<UIPopInput>(
            new UIPopInputData { title = "Name your alliance", showText = "Name", showText2 = "Tag", isAllianceName = true }),
        ["dialogue"] = stage => stage.OpenPanel<UIDialog>(new UIDialogData
        {
            DialogRoleID = 1, tittle = "HUD_city", content = "Guide_first_hello", posOffset = new(0, -350, 0),
        }),
        ["narration"] = stage => stage.OpenPanel<UIDialog>(new UIDialogData { tittle = "Quest_title", content = "Guide_era_tasks" }),
        ["toast-icon"] = stage => Toast(stage, FloatTips.TipsType.Icon),
        ["toast-shadow"] = stage => Toast(stage, FloatTips.TipsType.Shadow),
        ["toast-power"] = stage => Toast(stage, FloatTips.TipsType.Power),
        ["toasts"] = stage =>
        {
            stage.OpenDialog<UIWaiting>();
            FloatTips.FloatMsg("Bring your line-ups home first");
            BuffActiveSuccTips.I.FloatMsg("Masonry has taken effect");
            PowerFloatTips.I.FloatPower(12_000, 12_480);
            stage.Seconds(.5f);
        },
        ["long-list"] = stage => stage.OpenPanel<UIRoster>(new UIRosterData { names = ListTests.Names(100) }),
        ["controls"] = stage =>
        {
            WidgetSheet.Open(stage);
            stage.Type(
                "Growing/Field", "A field that grows with what is typed into it, one line after the other, for as long as it takes.");
            stage.Click("Choice");
        },
        ["folding"] = stage =>
        {
            WidgetSheet.Open(stage);
            stage.Click("tabs/3");
            stage.Click("Gifts");
        },
        ["looks"] = stage =>
        {
            var root = stage.OpenTemplate("Samples/Looks").Child("Root");
            stage.Type("Name", "Marigold");
            stage.Click("Second");
            root.Get<UICapture>("Capture").CaptureScreenUI(new(0, 0, 0, 0), out _);
            stage.Frames();
        },
        ["lists"] = stage => WidgetSheet.OpenLists(stage),
        ["scrolling"] = stage => ScrollingSheet.Open(stage),
        ["letters"] = stage => LetterBox.Open(stage),
    };

    public static TheoryData<string> Names => [.. Stops.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Picture(string name) => WindowStage.Picture($"toolkit-{name}", Stops[name]);

    static void Toast(WindowStage stage, FloatTips.TipsType look)
    {
        stage.OpenTemplate("Samples/Scenery");
        FloatTips.FloatMsg("Bring your line-ups home first", look);
        stage.Settle();
    }
}
