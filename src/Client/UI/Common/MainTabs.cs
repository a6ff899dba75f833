using Dizi.UI;
using Game.Level;
using Skeln.Map;

namespace UI;

/// <summary>The tabs of the main screen: which one the player is on, and how to get to another.</summary>
public static class MainTabs
{
    /// <summary>One of <see cref="MainMenuConst"/>; empty without a main screen.</summary>
    public static string Current => UIMainPopup.I?.CurrentTabKey ?? "";

    /// <summary>Whether the battle's tab is shown without the map on top.</summary>
    public static bool IsAtBoard => Current == TRAIN && !WorldSwitchMgr.I.IsMapShown;

    /// <summary>Whether the player sees the map, with no popup on top, and isn't choosing a line-up for a march.</summary>
    public static bool IsAtMap =>
        Current == WORLD && WorldSwitchMgr.I.IsMapShown && !PopupManager.I.AnyPopup && UIMainPopup.I?.LineUp.IsSelecting != true;

    /// <summary>
    /// For actions that only take the player elsewhere when the server has answered. Call the result to find out if the player is still in
    /// the same place. It returns false if they have switched to another tab, opened the battle or opened another popup.
    /// </summary>
    /// <param name="asker">A popup that doesn't need the answer once it is closed. Null for popups that close after sending the
    /// request.</param>
    public static Func<bool> Watch(Context? asker = null)
    {
        string tab = Current;
        bool wasAtBoard = WndMgr.IsUIShow<UILevel>();
        HashSet<Context> open = [.. PopupManager.I.Requests];
        return IsStillThere;

        bool IsStillThere()
        {
            if (Current != tab) return false;
            if (!wasAtBoard && WndMgr.IsUIShow<UILevel>()) return false;
            if (asker != null && !PopupManager.I.Requests.Contains(asker)) return false;

            return open.IsSupersetOf(PopupManager.I.Requests);
        }
    }

    /// <summary>
    /// Switches to a tab. Players who are visiting the field are asked before the city or the map is shown. If the player is already on the
    /// battle's tab, selecting it again opens the battle.
    /// </summary>
    public static void Switch(string tab, UIData? data = null) => UIMainPopup.I?.TrySwitch(tab, data);

    /// <summary>Switches to the battle's tab, unless the player is already there, since selecting it again would open the battle.</summary>
    public static void ReturnToBattleTab()
    {
        if (Current != TRAIN) Switch(TRAIN);
    }

    /// <summary>Returns from a tab that fills the screen to what is below it: the map or the road.</summary>
    public static void Return() => Switch(WorldSwitchMgr.I.IsMapShown ? WORLD : TRAIN);

    /// <summary>
    /// Called when something that covered the battle's tab closes. Does nothing if the player has switched to another tab in the meantime.
    /// </summary>
    public static void ShowBattleTab()
    {
        if (UIMainPopup.I is { } screen)
        {
            if (screen.CurrentTabKey != TRAIN) return;

            screen.ShowContent(TRAIN);
        }

        WndMgr.Show<UIGameChapter>();
    }

    /// <summary>
    /// Closes popups and windows, including those of the tabs themselves. During a visit to the field, only closes popups, since its health
    /// bars and damage numbers are windows, too.
    /// </summary>
    public static void CloseWindows()
    {
        if (!FieldVisit.I.IsOn) WndMgr.HideAll(typeof(UIMainPopup));
        PopupManager.I.ClearAllDeepUI();
    }

    /// <summary>
    /// Switches to a tab, then runs an action. Players who are visiting the field are asked first. If they stay, nothing happens.
    /// </summary>
    /// <param name="leaving">Closes anything that would cover the tab.</param>
    public static void GoTo(string tab, Action? then = null, Action? leaving = null) => FieldVisit.I.RunAfterLeaving(() =>
    {
        leaving?.Invoke();
        Switch(tab);
        then?.Invoke();
    });

    /// <summary>Goes to a place on the world map.</summary>
    /// <param name="leaving">Closes anything that would cover the map.</param>
    public static void GoToPosition(float x, float z, Action? leaving = null)
    {
        GoTo(WORLD, MoveCamera, leaving);

        void MoveCamera() => MapCameraMgr.MoveCameraToTarget(
            x, z, "city_world", moveDuration: .5f, zoomDuration: .8f, onReach: null, forceMoving: true, clampToBorder: true);
    }

    public static void ShowAlliance() => ShowChat(ChatTabs.Alliance);

    public static void ShowChat(ChatTabs page) => Switch(ALLIANCE, new UIChatData { CurrChatTab = page, CurrentTabKey = Current });
}
