namespace UI.Utils;

// Opens windows by their row in the switch table, and leads the player to what unlocks a feature.
public static partial class MenuOepnUtils
{
    /// <summary>Shows the player where to make progress towards a feature: the next era, or the stages.</summary>
    public static void GoToUnlock(int id)
    {
        if (CH<CUnlockConfig>.I(id) is { ChapterId: > 0 })
            TaskUtils.JumpToEra();
        else
            TaskUtils.ShowChapter();
    }

    /// <summary>Opens the window that the switch table names for an item, a feature or a level.</summary>
    public static void SwitchUI(int type, string name, int val)
    {
        var target = CH<CR8UISwitch>.RawList().FirstOrDefault(row => row.Type == type && row.Param == name);
        if (target != null)
            SwitchUI(target, val);
        else
            D.Error($"Can not find data with param in UISwitch table: {name}");
    }

    public static void SwitchUI(int id, int val)
    {
        if (CH<CR8UISwitch>.I(id) is { } row) SwitchUI(row, val);
    }

    /// <param name="val">A row of the technology to show. Only used for levels with the parameter "1".</param>
    public static void SwitchUI(CR8UISwitch data, int val)
    {
        var type = (UISwitchType)data.Type;
        if (type == UISwitchType.ST_Level && data.Param == "1")
        {
            if (CH<CR8Tech>.I(val) is not { } tech) return;

            ShowPopup(typeof(UIBuildingTechMain), tech.Type);
            ShowPopup(WindowClass(data.UI), tech.Type);
        }
        else if (type is UISwitchType.ST_Item or UISwitchType.ST_Function or UISwitchType.ST_Level)
        {
            ShowPopup(WindowClass(data.UI), data.UIParam);
        }
    }

    internal static Type? WindowClass(string name) => typeof(MenuOepnUtils).Assembly.GetType($"UI.{name}");

    static void ShowPopup(Type? window, int argument) => PopupManager.I.Show(window, null, Priority.High, null, argument);
}

public enum UISwitchType { ST_Null, ST_Item, ST_Function, ST_Level }
