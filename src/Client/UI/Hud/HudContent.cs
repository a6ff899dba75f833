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

/// <summary>What stands around the menu. It makes way for the tabs that fill the screen, and comes back as it was.</summary>
public sealed class HudContent(SceneObject root) : HudPart(root)
{
    [PopupField("Right_Top")] SceneObject rightTopBtnCont;
    [PopupField("Left_Top")] SceneObject leftTopBtnCont;

    /// <summary>What hiding the content has turned off, and showing it turns on again.</summary>
    readonly HashSet<SceneObject> childrenActiveSnapshot = [];

    Animation[] buttonAnimations = [];

    public bool IsShown { get; private set; } = true;

    /// <summary>False while the map is seen from far above, which the corner buttons make room for.</summary>
    public bool HasCorners => Hud.isCity || !Hud.paperMap;

    /// <summary>Shows what belongs around the menu on that tab, or under a window that stands for it.</summary>
    public void EnterPanel(string key)
    {
        if (key != Tab) TabWindows.Cover(Tab, key);
        Hud.Parchment.ShowWarButtons(key);
        SetChildrenActive(key is not (HERO or ALLIANCE));
        if (key is not (CITY or WORLD)) return;

        leftTopBtnCont.Active = HasCorners;
        rightTopBtnCont.Active = HasCorners;
        Hud.OnPlayerCityEnterLeaveViewport();
    }

    public void HideContent(string key)
    {
        if (key == TRAIN)
        {
            Hud.TrainTab.ShowSparks(false);
            Hud.AllianceInvitations.MakeRoom(isNeeded: true);
        }

        Hud.Parchment.ShowWarButtons(key);
        SetChildrenActive(false);
    }

    /// <summary>Called by a window that has filled the screen and hands it back.</summary>
    public void ShowContent(string key)
    {
        if (key == TRAIN)
        {
            Hud.TrainTab.ShowSparks(true);
            Hud.AllianceInvitations.MakeRoom(isNeeded: false);
            childrenActiveSnapshot.ExceptWith(Hud.Map.Nodes);
        }

        Hud.Parchment.ShowWarButtons(key);
        SetChildrenActive(true);

        // The window may have opened on the way from another tab, and comes back to what stood there.
        foreach (var part in Hud.Parts) part.OnTab();
        Hud.UpdateMainUIInfo(IsFromAdventureAck: false);
    }

    /// <summary>Makes the next <see cref="EnterPanel"/> show the content with its opening motion.</summary>
    public void SetChildrenActiveFalseToPlayAni() => IsShown = false;

    /// <summary>Shows or hides the corner buttons, which make room while the map is seen from far above.</summary>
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
            // The camera still moves under a tab that fills the screen: they are as they should be when it is left.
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

    /// <summary>Hides or restores everything but the menu, which the template marks with a tag, and what is flying.</summary>
    void SetChildrenActive(bool value)
    {
        if (value == IsShown)
        {
            LetButtonsPopIn(false);
            return;
        }

        IsShown = value;
        if (value)
            LetButtonsPopIn(true);
        else
            RememberWhatIsShown();

        foreach (var node in childrenActiveSnapshot) node.Alive?.Active = value;
        foreach (var part in Hud.Parts) part.OnContent(value);
    }

    void RememberWhatIsShown()
    {
        childrenActiveSnapshot.Clear();
        childrenActiveSnapshot.UnionWith(
            rootObj.Children.Where(child => child.Active && child.Tag == "Untagged" && child.Name != "FlyRoot"));
    }

    void LetButtonsPopIn(bool popIn)
    {
        Hud.Troops.SetMarListAnimationAutoPlay(popIn);
        foreach (var animation in buttonAnimations) animation.PlayOnEnable = popIn;
    }
}
