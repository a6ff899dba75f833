using System.Reflection;

namespace UI;

/// <summary>What closes a window that belongs to a tab, besides the player leaving the tab.</summary>
[Flags]
public enum CloseTriggers
{
    TabLeft = 0,

    /// <summary>A full-screen window covers the tab.</summary>
    TabCovered = 1,

    /// <summary>The player clicks the tab again.</summary>
    TabClicked = 2,
}

/// <summary>The window lies over these main tabs, and closes when the player leaves one of them.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OverTabAttribute(params string[] tabs) : Attribute
{
    public IReadOnlyList<string> Tabs => tabs;

    public CloseTriggers ClosesOn { get; set; }

    /// <summary>The window stays open if the player switches to one of these tabs.</summary>
    public string[] KeepOpenFor { get; set; } = [];
}

/// <summary>Closes the windows that belong to a main tab according to their <see cref="OverTabAttribute"/>.</summary>
public static class TabWindows
{
    public static void Leave(string tab, string next) => Close(window => window.Tabs.Contains(tab) && !window.KeepOpenFor.Contains(next));

    /// <param name="next">The tab that the covering window represents, if any.</param>
    public static void Cover(string tab, string next = "") =>
        Close(window => window.ClosesOn.HasFlag(CloseTriggers.TabCovered) && window.Tabs.Contains(tab)
            && !window.KeepOpenFor.Contains(next));

    public static void CloseOnTabClick(string tab) =>
        Close(window => window.ClosesOn.HasFlag(CloseTriggers.TabClicked) && window.Tabs.Contains(tab));

    /// <summary>Closes the tab's popups after a click outside them. UIBase windows handle such clicks themselves.</summary>
    /// <returns>Whether a popup was closed.</returns>
    public static bool CloseOnOutsideClick(string tab)
    {
        bool hasClosed = false;
        PopupManager.I.CloseTopWhile(window =>
        {
            bool isMeant = window.GetCustomAttribute<OverTabAttribute>()?.Tabs.Contains(tab) == true;
            hasClosed |= isMeant;
            return isMeant;
        });
        return hasClosed;
    }

    public static bool IsOverTab(Type window) => window.IsDefined(typeof(OverTabAttribute));

    static void Close(Predicate<OverTabAttribute> isMeant)
    {
        WndMgr.HideAll(Matches);
        PopupManager.I.CloseTopWhile(Matches);

        bool Matches(Type window) => window.GetCustomAttribute<OverTabAttribute>() is { } declared && isMeant(declared);
    }
}
