namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content")] public HudContent Content;

    public Transform GetContentTrans() => Content.rootObj.Transform;

    /// <inheritdoc cref="HudContent.EnterPanel"/>
    public void EnterPanel(string key) => Content.EnterPanel(key);

    public void HideContent(string key) => Content.HideContent(key);

    /// <inheritdoc cref="HudContent.ShowContent"/>
    public void ShowContent(string key) => Content.ShowContent(key);

    /// <inheritdoc cref="HudContent.SetChildrenActiveFalseToPlayAni"/>
    public void SetChildrenActiveFalseToPlayAni() => Content.SetChildrenActiveFalseToPlayAni();

    /// <inheritdoc cref="HudContent.SetMainMenuActive"/>
    public void SetMainMenuActive(bool active) => Content.SetMainMenuActive(active);
}

/// <summary>Everything around the menu. It is hidden while a tab or the battle fills the screen, and then restored.</summary>
public sealed class HudContent(SceneObject root) : HudPart(root)
{
    [PopupField("Right_Top")] SceneObject rightTopBtnCont;
    [PopupField("Left_Top")] SceneObject leftTopBtnCont;

    /// <summary>The nodes that were active when the content was hidden, and are activated again with it.</summary>
    readonly HashSet<SceneObject> childrenActiveSnapshot = [];

    Animation[] buttonAnimations = [];

    public bool IsShown { get; private set; } = true;

    /// <summary>False while the map is zoomed out far, when the corner buttons are hidden.</summary>
    public bool ShowsCornerButtons => Hud.isCity || !Hud.paperMap;

    /// <summary>Shows what belongs around the menu on that tab, or on a window that represents it.</summary>
    public void EnterPanel(string key)
    {
        if (key != Tab) TabWindows.Cover(Tab, key);
        Hud.Parchment.ShowWarButtons(key);
        SetChildrenActive(key is not (HERO or ALLIANCE));
        if (key is not (CITY or WORLD)) return;

        leftTopBtnCont.Active = ShowsCornerButtons;
        rightTopBtnCont.Active = ShowsCornerButtons;
        Hud.OnPlayerCityEnterLeaveViewport();
    }

    public void HideContent(string key)
    {
        if (key == TRAIN)
        {
            Hud.TrainTab.ShowSparks(false);
            Hud.AllianceInvitations.SetSuspended(isSuspended: true);
        }

        Hud.Parchment.ShowWarButtons(key);
        SetChildrenActive(false);
    }

    /// <summary>Called when a window that has filled the screen closes.</summary>
    public void ShowContent(string key)
    {
        if (key == TRAIN)
        {
            Hud.TrainTab.ShowSparks(true);
            Hud.AllianceInvitations.SetSuspended(isSuspended: false);
            childrenActiveSnapshot.ExceptWith(Hud.Map.Nodes);
        }

        Hud.Parchment.ShowWarButtons(key);
        SetChildrenActive(true);

        // The window may have opened while the player was switching tabs, and now reveals the content of the previous one.
        foreach (var part in Hud.Parts) part.OnTabSelected();
        Hud.UpdateMainUIInfo(IsFromAdventureAck: false);
    }

    /// <summary>Makes the next <see cref="EnterPanel"/> show the content with its opening animation.</summary>
    public void SetChildrenActiveFalseToPlayAni() => IsShown = false;

    /// <summary>
    /// Shows or hides the corner buttons, the chat and the list of troops, which are hidden while the map is zoomed out far.
    /// </summary>
    public void SetMainMenuActive(bool active)
    {
        SceneObject[] corners = [rightTopBtnCont, leftTopBtnCont, Hud.Map.Favorites];
        if (IsShown)
        {
            foreach (var corner in corners) corner.Active = active;
            Hud.Chat.SetVisable(active);
        }
        else
        {
            // The camera may still be moving behind a full-screen tab. Remember the right state for when the player leaves the tab.
            childrenActiveSnapshot.ExceptWith(corners);
            if (active) childrenActiveSnapshot.UnionWith(corners);
        }

        Hud.Troops.ShowList(active);
    }

    protected override void OnLoad()
    {
        buttonAnimations = [.. Hud.sceneObject.AllBelow<Animation>(inactive: true).Where(IsPopIn)];

        static bool IsPopIn(Animation animation) => !animation.PlayOnEnable && animation.Clips is [{ Name: "UI_Common_Popup" }, ..];
    }

    /// <summary>Hides or restores everything except flying objects and the menu, which the template marks with a tag.</summary>
    void SetChildrenActive(bool value)
    {
        if (value == IsShown)
        {
            SetButtonPopIn(false);
            return;
        }

        IsShown = value;
        if (value)
            SetButtonPopIn(true);
        else
            CaptureShownChildren();

        foreach (var node in childrenActiveSnapshot) node.Alive?.Active = value;
        foreach (var part in Hud.Parts) part.OnContentToggled(value);
    }

    void CaptureShownChildren()
    {
        childrenActiveSnapshot.Clear();
        childrenActiveSnapshot.UnionWith(
            rootObj.Children.Where(child => child.Active && child.Tag == "Untagged" && child.Name != "FlyRoot"));
    }

    void SetButtonPopIn(bool popIn)
    {
        Hud.Troops.SetMarListAnimationAutoPlay(popIn);
        foreach (var animation in buttonAnimations) animation.PlayOnEnable = popIn;
    }
}
