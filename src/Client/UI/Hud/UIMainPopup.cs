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
}
