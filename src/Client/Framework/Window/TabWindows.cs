using System.Reflection;

namespace UI;

/// <summary>What may close a tab's window ahead of the player's leaving the tab.</summary>
[Flags]
public enum Until
{
    TabLeft = 0,

    /// <summary>A window that fills the screen takes the tab's place.</summary>
    TabCovered = 1,

    /// <summary>The player clicks the tab again.</summary>
    TabClicked = 2,
}

/// <summary>The window lies over these main tabs, and closes when the player leaves one of them.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OverTabAttribute(params string[] tabs) : Attribute
{
    public IReadOnlyList<string> Tabs => tabs;

    public Until Until { get; set; }

    /// <summary>On the way to one of these the window stays open.</summary>
    public string[] StaysFor { get; set; } = [];
}

/// <summary>Closes the windows that belong to a main tab, as each declares by <see cref="OverTabAttribute"/>.</summary>
public static class TabWindows
{
    public static void Leave(string tab, string next) => Close(window => window.Tabs.Contains(tab) && !window.StaysFor.Contains(next));

    /// <param name="next">The tab for which the covering window stands, if any.</param>
    public static void Cover(string tab, string next = "") =>
        Close(window => window.Until.HasFlag(Until.TabCovered) && window.Tabs.Contains(tab) && !window.StaysFor.Contains(next));

    public static void ClickAgain(string tab) => Close(window => window.Until.HasFlag(Until.TabClicked) && window.Tabs.Contains(tab));

    /// <summary>Closes the tab's popups after a click beside them. Older windows hear of such clicks by themselves.</summary>
    /// <returns>Whether one has closed.</returns>
    public static bool ClickBeside(string tab)
    {
        bool hasClosed = false;
        PopupManager.I.CloseTops(window =>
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
        WndMgr.HideAll(IsMeant);
        PopupManager.I.CloseTops(IsMeant);

        bool IsMeant(Type window) => window.GetCustomAttribute<OverTabAttribute>() is { } declared && isMeant(declared);
    }
}
