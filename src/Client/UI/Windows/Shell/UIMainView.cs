using Dizi.Game.Data;
using Dizi.Game.Tutorial;

namespace Dizi.UI;

/// <summary>The formation game's own home screen: the field behind, ten stages, the idle chests and the way into battle.</summary>
public sealed class UIMainView : UIBase
{
    const int showLevelCount = 10;

    static readonly string[] Greeting = ["dialog_tutorail_001", "dialog_tutorail_002", "dialog_tutorail_003"];

    [PopupField("Root/Middle/Battle")] SceneObject battleButton;
    [PopupField("Root/FakeWar")] RawImage backdrop;

    CameraView? view;

    public override string assetPath => "MainView/UIMainView";
    public override bool SyncLoad => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    static TutorialMgr Tutorial => TutorialMgr.I;

    protected override void OnLoad()
    {
        battleButton.OnClick(GoToBattle);
        sceneObject.Child("Root/Top/Set").OnClick(() => Open<UIGameSetting>());
        sceneObject.Child("Root/Top/Task").OnClick(UIHelper.UnopenTips);
        sceneObject.Child("Root/IdleReward").OnClick(() => Open<UIFakeWarReward>(new UIFakeWarRewardPopData()));

        var bottom = UIMainBottom.Creat(sceneObject.Child("Root").Transform);
        bottom.Show(0, nameof(UIMainView));
        bottom.SetClickCallBack(CloseSelf);
        Tutorial.RegisterStepTrigger(TutorStep.STEP_START_DIALOGUE, () => Greet(0));
        Tutorial.RegisterStepTrigger(TutorStep.STEP_BATTLE_BTN, () => UITutorialHand.CreateOnUI(battleButton, CanvasOrder + 1));
    }

    protected override void RegisterEvent() => EventMgr.RegisterEvent(TEventType.RefreshVMAck, ShowPurse, this);

    protected override void OnShown()
    {
        base.OnShown();
        SetGameLevelData();
        ShowPurse();
        GameLevelMgr.I.ActiveLevelObj();
        if (GameInstance.FakeWarCamera.Alive is { } camera) view ??= new(camera, backdrop, new(Screen.Width, Screen.Height));
        Tutorial.Trigger(TutorStep.STEP_START_DIALOGUE, TutorStep.STEP_BATTLE_BTN);
    }

    protected override void OnHidden(bool isClearAll)
    {
        // The level screen looks through the same camera.
        view?.Dispose();
        view = null;
        UITutorialDialogue.Close();
        base.OnHidden(isClearAll);
    }

    static void Open<T>(UIData? data = null) where T : UIBase, new()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
        WndMgr.Show<T>(data);
    }

    static void Greet(int line)
    {
        if (line < Greeting.Length)
        {
            UITutorialDialogue.Show(new() { dialogue = LocalizationMgr.Get(Greeting[line]), action = () => Greet(line + 1) });
            return;
        }

        UITutorialDialogue.Close();
        Tutorial.FinishStep(TutorStep.STEP_START_DIALOGUE);
        Tutorial.Trigger(TutorStep.STEP_BATTLE_BTN);
    }

    void SetGameLevelData()
    {
        int current = GameData.LevelData.CurrGameLevel, first = current - (current - 1) % showLevelCount;
        for (int i = 0; i < showLevelCount; i++)
        {
            var item = sceneObject.Child($"Root/Middle/Level/Item{i + 1}");
            item.Get<Text>("Text").Value = $"{first + i}";
            Theme.Recolor(item.Get<Image>(), (first + i - current) switch { < 0 => "gold", 0 => "red", > 0 => "grey" });
        }
    }

    void ShowPurse()
    {
        sceneObject.Get<Text>("Root/Top/Gold/Text").Value = UIStringUtils.ExchangeValue(GameData.CurrencyData.ResGold);
        sceneObject.Get<Text>("Root/Top/Stone/Text").Value = UIStringUtils.ExchangeValue(GameData.CurrencyData.ResDiamond);
    }

    void GoToBattle()
    {
        Tutorial.FinishStep(TutorStep.STEP_BATTLE_BTN);
        CloseSelf();
        WndMgr.Show<UILevel>();
    }
}
