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
    /// Brings the part up to what the player has reached. It runs at each show and whenever a window hands the screen back.
    /// </summary>
    public virtual void Refresh() { }

    /// <summary>Called on the way to another tab, while everything still stands as the old one has left it.</summary>
    public virtual void OnTabLeft(string tab, string next) { }

    /// <summary>Called when the player has come to a tab, or has clicked the current one again.</summary>
    public virtual void OnTab() { }

    /// <summary>Called when all but the menu makes way for a full screen, and when it comes back.</summary>
    public virtual void OnContent(bool isShown) { }

    /// <summary>Runs once a second while the screen is shown. <see cref="UIWidgetBase.OnUpdate"/> runs every frame.</summary>
    public virtual void OnSecond() { }

    protected static bool IsOpen(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey);

    protected static bool IsOpenOrSayWhy(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey, isShowFalseTips: true);

    /// <summary>Whether the feature has just opened, and the panel that announces it is still to come.</summary>
    protected static bool IsBeingAnnounced(string unlockKey) => UnLockGameData.I.IsNews(unlockKey);

    /// <summary>Shows a dot with a number, but only above 0.</summary>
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
