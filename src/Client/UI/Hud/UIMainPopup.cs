namespace UI;

/// <summary>The main screen.</summary>
[Later("Hud")]
public sealed class UIMainPopup : SpecialSortingUI
{
    public static UIMainPopup? I => WndMgr.GetProxy<UIMainPopup>();

    public override string assetPath => "MainCity/UiMain";

    /// <summary>The key of the current tab, such as "Train" or "World".</summary>
    public string GetMainUICurrState() => "";

    /// <summary>Shows or hides the groups of buttons that a bit mask names.</summary>
    public void SetGVActivity(int mask, bool active) { }
    public bool showSingle;
    public SceneObject WorldBtn => sceneObject.Child("content/MenuRoot/Menu/World");
    public void RefreshBtns() { }
    public void InitMainMap() { }
    public void TrySwitch(string key, UIData? data = null) { }
    public void ShowBuildBtn() { }
    public void MoveNodesToLeft() { }
    public void RefreshSomeNodeVis() { }

    public Vector3 TreasurePos => default;

    public SceneObject? unlockHeroIcon => null;

    public void Switch(string key, bool isNeedCheckTime, UIData? data, bool animBreak) { }

    public void ShowRssNumAdd() { }

    public void ShowRssHitEffect(int index) { }

    public void SetVMIconAnimationStatus(GameCurrencyEnum currency, bool playing) { }
}
