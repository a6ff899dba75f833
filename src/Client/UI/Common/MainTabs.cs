using Dizi.UI;
using Game.Level;
using Skeln.Map;

namespace UI;

/// <summary>The tabs of the main screen, for whoever asks which one the player is on, or leads him to another.</summary>
public static class MainTabs
{
    /// <summary>One of <see cref="MainMenuConst"/>; empty outside of play.</summary>
    public static string Current => UIMainPopup.I?.CurrentTabKey ?? "";

    /// <summary>The battle's tab, and not the map over it.</summary>
    public static bool IsAtBoard => Current == TRAIN && !WorldSwitchMgr.I.IsMapShown;

    /// <summary>The player looks at the map, with no window over it, and isn't choosing who marches.</summary>
    public static bool IsAtMap =>
        Current == WORLD && WorldSwitchMgr.I.IsMapShown && !PopupManager.I.AnyPopup && UIMainPopup.I?.LineUp.IsChoosing != true;

    /// <summary>
    /// Remembers where the player is, for what leads him elsewhere only when the server has answered. The result says whether he is still
    /// there, or has gone to another tab, to a fight or to another window.
    /// </summary>
    /// <param name="asker">A window that has no use for the answer once it is closed. Others close themselves when they have asked.</param>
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

    /// <summary>Asks for nothing and closes nothing. Chosen a second time, the battle's tab opens the battle.</summary>
    public static void Switch(string tab, UIData? data = null) => UIMainPopup.I?.TrySwitch(tab, data);

    /// <summary>Leads to the battle's tab, unless the player is there: chosen a second time, it would start a fight.</summary>
    public static void ReturnToRoad()
    {
        if (Current != TRAIN) Switch(TRAIN);
    }

    /// <summary>Leads from a page over the tabs to what lies under it: the map or the road.</summary>
    public static void Return() => Switch(WorldSwitchMgr.I.IsMapShown ? WORLD : TRAIN);

    /// <summary>
    /// Called by what has covered the battle's tab and hands it back. A player who has gone to another tab meanwhile stays there.
    /// </summary>
    public static void ShowRoad()
    {
        if (UIMainPopup.I is { } screen)
        {
            if (screen.CurrentTabKey != TRAIN) return;

            screen.ShowContent(TRAIN);
        }

        WndMgr.Show<UIGameChapter>();
    }

    /// <summary>Closes all that lies over the tabs. A visit to the field that goes on keeps its health bars and numbers.</summary>
    public static void CloseWindows()
    {
        if (!FieldVisit.I.IsOn) WndMgr.HideAll(typeof(UIMainPopup));
        PopupManager.I.ClearAllDeepUI();
    }

    /// <summary>Leads to a tab and goes on there. Whoever visits the field is asked first, and nothing happens if he stays.</summary>
    /// <param name="leaving">Closes what would lie over the tab.</param>
    public static void GoTo(string tab, Action? then = null, Action? leaving = null) => FieldVisit.I.LeaveFirst(() =>
    {
        leaving?.Invoke();
        Switch(tab);
        then?.Invoke();
    });

    /// <summary>Leads to a place on the world map.</summary>
    /// <param name="leaving">Closes what would lie over the map.</param>
    public static void GoToPlace(float x, float z, Action? leaving = null)
    {
        GoTo(WORLD, MoveCamera, leaving);

        void MoveCamera() => MapCameraMgr.MoveCameraToTarget(
            x, z, "city_world", moveDuration: .5f, zoomDuration: .8f, onReach: null, forceMoving: true, clampToBorder: true);
    }

    public static void ShowAlliance() => ShowChat(ChatTabs.Alliance);

    /// <summary>Opens a page of the chat, which leads back to the tab of now.</summary>
    public static void ShowChat(ChatTabs page) => Switch(ALLIANCE, new UIChatData { CurrChatTab = page, CurrentTabKey = Current });
}
