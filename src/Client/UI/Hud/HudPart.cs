namespace UI;

/// <summary>A part of the main screen, with further hooks for its tabs.</summary>
public abstract class HudPart(SceneObject? root) : WindowPart<UIMainPopup>(root)
{
    /// <inheritdoc cref="WindowPart{TWindow}.Window"/>
    protected UIMainPopup Hud => Window;

    /// <summary>The current tab, one of <see cref="MainMenuConst"/>.</summary>
    protected string Tab => Hud.CurrentTabKey;

    protected static bool IsTutorialDone => GuideMgr.I.IsGuideDone;

    protected static int CurrentLevel => LevelGameData.I.CurrGameLevel;

    /// <summary>
    /// Updates the part to the player's progress. Called each time the screen is shown, when a window that has filled the screen closes,
    /// and when the server has sent the player's stage.
    /// </summary>
    public virtual void Refresh() { }

    /// <summary>Called when another tab has opened, while <see cref="Tab"/> is still the old one.</summary>
    public virtual void OnTabLeft(string tab, string next) { }

    /// <summary>
    /// Called when the player has come to a tab or has clicked the current one again, and when a window that has filled the screen closes.
    /// </summary>
    public virtual void OnTabSelected() { }

    /// <summary>Called when everything except the menu is hidden for a full-screen window, and when it is shown again.</summary>
    public virtual void OnContentToggled(bool isShown) { }

    /// <summary>Runs once a second while the screen is shown. <see cref="UIWidgetBase.OnUpdate"/> runs every frame.</summary>
    public virtual void OnSecond() { }

    protected static bool IsOpen(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey);

    protected static bool CheckIsOpen(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey, isShowFalseTips: true);

    protected static bool IsAnnouncementPending(string unlockKey) => UnLockGameData.I.IsNews(unlockKey);

    /// <summary>Shows a red dot with a number, but only if it is above 0.</summary>
    protected static void ShowCount(Text number, int count) => ShowCount(number.SceneObject.Parent!, number, count);

    protected static void ShowCount(SceneObject dot, Text number, int count)
    {
        dot.Active = count > 0;
        number.Value = $"{count}";
    }

    protected void LeaveMenuAndGuide()
    {
        Hud.CloseMenu();
        EventMgr.FireEvent(TEventType.HideTriggerGuide, "");
    }
}
