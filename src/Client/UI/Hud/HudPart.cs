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

    /// <summary>The player is on the way to another tab. Everything still stands as the old one has left it.</summary>
    public virtual void OnTabLeft(string tab, string next) { }

    /// <summary>The player has come to a tab, or has clicked the current one again.</summary>
    public virtual void OnTab() { }

    /// <summary>All but the menu makes way for a full screen, or comes back.</summary>
    public virtual void OnContent(bool isShown) { }

    /// <summary>Runs once a second while the screen is shown. <see cref="UIWidgetBase.OnUpdate"/> runs every frame.</summary>
    public virtual void OnSecond() { }

    protected static bool IsOpen(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey);

    protected static bool IsOpenOrSayWhy(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey, isShowFalseTips: true);

    /// <summary>A feature that has just opened waits for the panel that announces it.</summary>
    protected static bool IsBeingAnnounced(string unlockKey) => UnLockGameData.I.IsNews(unlockKey);

    /// <summary>A dot with a number, which shows only above 0.</summary>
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
