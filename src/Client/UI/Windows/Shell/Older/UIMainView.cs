using Dizi.Game.Tutorial;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

/// <summary>
/// The stages' own home screen, with the field in the background, ten stages, the idle chests and a button for the battle.
/// </summary>
public sealed class UIMainView : UIBase
{
    const int showLevelCount = 10;

    static readonly string[] greetingKeys = ["dialog_tutorail_001", "dialog_tutorail_002", "dialog_tutorail_003"];

    [PopupField("Root/Middle/Battle")] SceneObject battleBtn;
    [PopupField("Root/Top/Set")] SceneObject setBtn;
    [PopupField("Root/Top/Task")] SceneObject taskBtn;
    [PopupField("Root/IdleReward")] SceneObject idleRewardBtn;
    [PopupField("Root/Top/Gold/Text")] Text goldText;
    [PopupField("Root/Top/Stone/Text")] Text stoneText;
    [PopupField("Root/Middle/Level")] SceneObject levelGrid;
    [PopupField("Root/FakeWar")] RawImage backdrop;

    CameraView? view;

    public override string assetPath => "MainView/UIMainView";
    public override bool SyncLoad => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    static TutorialMgr Tutorial => TutorialMgr.I;

    protected override void OnLoad()
    {
        AddListenerObj();

        var mainBottom = UIMainBottom.Creat(sceneObject.Child("Root").Transform);
        mainBottom.Show(0, nameof(UIMainView));
        mainBottom.SetClickCallBack(CloseSelf);
        Tutorial.RegisterStepTrigger(TutorStep.STEP_START_DIALOGUE, DoTutorStartDialogue);
        Tutorial.RegisterStepTrigger(TutorStep.STEP_BATTLE_BTN, DoTutorBattleBtn);
    }

    protected override void OnShown()
    {
        SetGameLevelData();
        ShowCurrencies();
        GameLevelMgr.I.ActiveLevelObj();
        if (GameInstance.FakeWarCamera.Alive is { } camera)
            view ??= new(camera, backdrop, new(Screen.Width, Screen.Height));
        Tutorial.Trigger(TutorStep.STEP_START_DIALOGUE, TutorStep.STEP_BATTLE_BTN);
    }

    protected override void OnHidden(bool isClearAll)
    {
        // The level screen uses the same camera.
        view?.Dispose();
        view = null;
        UITutorialDialogue.Close();
    }

    void AddListenerObj()
    {
        battleBtn.OnClick(GoToBattle);
        setBtn.OnClick(() => ShellWindows.Open<UIGameSetting>());
        taskBtn.OnClick(UIHelper.UnopenTips);
        idleRewardBtn.OnClick(() => ShellWindows.Open<UIFakeWarReward>(new UIFakeWarRewardPopData()));
    }

    void DoTutorBattleBtn() => UITutorialHand.CreateOnUI(battleBtn, CanvasOrder + 1);

    static void DoTutorStartDialogue() => Greet(line: 0);

    static void Greet(int line)
    {
        if (line < greetingKeys.Length)
        {
            UITutorialDialogue.Show(new() { dialogue = LocalizationMgr.Get(greetingKeys[line]), action = () => Greet(line + 1) });
            return;
        }

        UITutorialDialogue.Close();
        Tutorial.FinishStep(TutorStep.STEP_START_DIALOGUE);
        Tutorial.Trigger(TutorStep.STEP_BATTLE_BTN);
    }

    void SetGameLevelData()
    {
        int current = LevelGameData.I.CurrGameLevel;
        int first = current - (current - 1) % showLevelCount;
        for (int i = 0; i < showLevelCount; i++)
        {
            var item = levelGrid.Child($"Item{i + 1}");
            item.Get<Text>("Text").Value = $"{first + i}";
            Theme.Recolor(item.Get<Image>(), (first + i - current) switch { < 0 => "gold", 0 => "red", > 0 => "grey" });
        }
    }

    [PopupEvent(TEventType.RefreshVMAck)]
    void ShowCurrencies()
    {
        goldText.Value = PlayerAssetsMgr.I.GetShortVMCount(ConfigID.VM_Gold);
        stoneText.Value = PlayerAssetsMgr.I.GetShortVMCount(ConfigID.VM_Diamond);
    }

    void GoToBattle()
    {
        Tutorial.FinishStep(TutorStep.STEP_BATTLE_BTN);
        CloseSelf();
        WndMgr.Show<UILevel>();
    }
}
